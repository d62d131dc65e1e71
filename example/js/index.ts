import type {} from '#framework'
import { byId, onClick, setAttribute, valueOf } from './dom'
import { sampleReceipt } from './receipt'
import { settings } from './settings'

type Answer = (answer?: any) => void

/** The registry that the shell's bridge has put on the page; without the shell there is none. */
const plugin = (name: string) => window.shellPlugins![name]

const textOf = (answer: unknown) =>
  typeof answer === 'object' ? JSON.stringify(answer) : String(answer ?? '')

const show: Answer = (answer) => alert(textOf(answer))
const told =
  (text: string): Answer =>
  (answer) =>
    alert(text + textOf(answer))
const logged =
  (text: string): Answer =>
  (answer) =>
    console.log(text, answer, 'type:', valueOf('type'))

const CANCELLED = ['Selection cancelled', 'Camera cancelled', 'no image selected']

const CONNECTIONS: Record<string, string> = {
  unknown: 'Unknown connection',
  ethernet: 'Ethernet connection',
  wifi: 'WiFi connection',
  '2g': 'Cell 2G connection',
  '3g': 'Cell 3G connection',
  '4g': 'Cell 4G connection',
  cellular: 'Cell generic connection',
  none: 'No network connection',
}

const execute = (sqlStr: string, what: string) =>
  plugin('database').execSql(told(`${what}成功，message = `), told(`${what}失败，message = `), { sqlStr })

/** Each method tries one operation of the phone shell; the button with its name runs it. */
const pageForm = {
  openPage() {
    try {
      plugin('open').nativePage(show, show, {
        url: valueOf('url'),
        title: 'homePage',
        showNavigation: '0',
        navigationBackgroundColor: '#4AB4F8',
      })
    } catch (error) {
      alert(error)
    }
  },
  pickPhoto() {
    const picked: Answer = ({ fileList }) => {
      const found: Answer = (info) => {
        const address = JSON.parse(info).localPath + fileList[0]
        setAttribute('photo', 'src', address)
        alert(`成功 imageUrl = ${address}`)
      }
      plugin('getphoneinfo').getPhoneInfo({}, found, show)
    }
    const failed: Answer = (message) =>
      alert(`${CANCELLED.includes(message) ? '' : '失败 '}message = ${message}`)
    try {
      plugin('pickerImage').pickerImage(picked, failed, {
        sourceType: 3,
        maxSelection: 3,
        fileName: settings.photoFolder,
        saveToPhotoAlbum: 1,
      })
    } catch (error) {
      alert(error)
    }
  },
  scanCode: () => plugin('barcodeScanner').scan(show, show, {}),
  writePicture: () => plugin('base64').base64({ baseImage: 'c2FtcGxl' }, show, show),
  uploadPicture: () =>
    plugin('uploadImage').uploadImage(show, show, {
      delFlag: true,
      params: '',
      uploadUrl: '',
      photoPath: '',
    }),
  printReceipt: () => plugin('hyprinter').printer(show, show, { contentList: sampleReceipt('hyprinter') }),
  putSamples: () =>
    plugin('nativecache').put(
      { key: ['name', 'age'], value: ['林小舟', '32'], type: '0', isMemory: '1' },
      show,
      show,
    ),
  getSamples: () =>
    plugin('nativecache').get({ key: ['name', 'age'], type: '0', isMemory: '1' }, told('data = '), show),
  findPicture: () =>
    plugin('imageutils').imageExist(
      { imagePath: settings.picture },
      ({ isExist, desc }: any) => alert(`判断成功 状态:${isExist}${desc}`),
      () => alert('判断失败'),
    ),
  uploadOldWay: () =>
    plugin('uploadimage').uploadImage(
      {
        delFlag: true,
        accountNo: '',
        accountType: '',
        photoKey: '',
        baseUrl: '',
        photoPath: '',
        systemType: '',
        otherData: '',
      },
      told('成功 message = '),
      told('失败，message = '),
    ),
  printOnPaper: () =>
    plugin('gprinter').gprinter(told('成功 message = '), told('失败，message = '), {
      timeOut: 3,
      contentList: sampleReceipt('gprinter'),
    }),

  startLocation: () =>
    plugin('geolocation_new').startLocation(show, told('开启定时定位任务失败，message = '), {
      locationInterval: 300,
      accountNo: settings.account,
      accountType: '2',
      baseUrl: settings.locationServer,
      locationType: 0,
    }),
  getLocation: () =>
    plugin('geolocation_new').getLocation(show, told('获取定位失败，message = '), {
      accountNo: settings.secondAccount,
      accountType: '2',
      baseUrl: settings.locationServer,
      locationInterval: 30,
      locationType: '2',
    }),
  endLocation: () =>
    plugin('geolocation_new').endLocation(
      () => alert('结束定时定位任务成功'),
      told('结束定时定位任务失败，message = '),
      {},
    ),

  createTable: () =>
    plugin('database').createTable(told('建表成功，message = '), told('建表失败，message = '), {
      tableName: 'testTable',
      params: 'usrId,name,address,tel',
    }),
  insertRow: () =>
    execute("insert into testTable (usrId, name, address) values ('1001', '许怀瑾', '青石巷12号')", '新增'),
  deleteRow: () => execute("delete from testTable where usrId = '1001'", '删除'),
  updateRow: () => execute("update testTable set name = '陈知微' where usrId = 1001", '更新'),
  queryRows: () =>
    plugin('database').querySql(told('查询成功，message = '), told('查询失败，message = '), {
      sqlStr: "select * from testTable where testTable.usrId = '1001'",
    }),

  deletePicture: () =>
    plugin('imageutils').delteImage(
      { picUrl: settings.picture },
      () => alert('图片删除成功'),
      told('图片删除失败，message = '),
    ),
  compressPicture: () =>
    plugin('imageutils').compressImage(
      { picUrl: settings.picture, scale: 0.5 },
      told('图片压缩成功 url = '),
      told('图片压缩失败，message = '),
    ),
  getNetType() {
    const { type } = (navigator as { connection?: { type?: string } }).connection ?? {}
    alert(`Connection type: ${CONNECTIONS[type ?? 'unknown']}`)
  },

  putCache() {
    const [key, value] = [valueOf('key'), valueOf('value')]
    alert(`putcache key:${key} value:${value}`)
    const request = { key: [key], value: [value], type: valueOf('type') }
    plugin('nativecache').put(request, logged('put成功'), logged('put失败'))
  },
  getCache: () =>
    plugin('nativecache').get(
      { key: [valueOf('key')], type: valueOf('type') },
      logged('get成功'),
      logged('get失败'),
    ),
  removeCache: () =>
    plugin('nativecache').remove(
      { key: valueOf('key'), type: valueOf('type') },
      logged('remove成功'),
      logged('remove失败'),
    ),
  clearCache: () =>
    plugin('nativecache').clear({ type: valueOf('type') }, logged('clear成功'), logged('clear失败')),

  sendRequest() {
    const answered: Answer = ({ status, data }) => {
      alert(status)
      try {
        alert(JSON.parse(data).url)
      } catch {
        alert('JSON parsing error')
      }
    }
    const failed: Answer = ({ status, error }) => alert(`${status}${error}`)
    const headers = { Authorization: settings.authorization }
    plugin('http').get(settings.echoService, { id: 12, message: 'test' }, headers, answered, failed)
  },
}

function init() {
  for (const [id, act] of Object.entries(pageForm)) onClick(id, act)
}

async function loadShell() {
  if (import.meta.env.DEV) return (await import('../../simulator/shell/bare')).offerPlugins()
  const bridge = document.createElement('script')
  bridge.src = settings.shellBridge
  byId('photo').after(bridge)
}

init()
loadShell()
