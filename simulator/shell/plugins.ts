/*
 * Stands in for the native side of a phone: `plugins` maps plugin names to methods that do their
 * work in the browser and answer through callbacks. Plain operations are wrapped by `requestFirst`
 * or `callbacksFirst` and so pass through `run`, which delays them and sorts results from
 * failures. A few methods, such as those of `dialogs` and `http`, handle their callbacks
 * themselves. Operations that depend on `phone` read it when they are called, so a change made
 * there counts from the next call on, and some of them change it too.
 */
import { scaled, takePicture } from './camera'
import { database } from './database'
import { deleteFile, readFile, writeFile } from './files'
import { print } from './paper'
import { phone } from './phone'
import { play, stop, voiceNote } from './recorder'
import { openWebPage } from './webPage'

type Callback = (answer?: any) => void
type Operation = (request: any) => unknown
/**
 * The order of the arguments differs from plugin to plugin, so the type leaves them open.
 */
type Plugin = Record<string, (...args: any[]) => void>

/** Answers as the phone does: later. What an operation throws is the plugin's failure. */
function run(operation: Operation, request: unknown, ok?: Callback, fail?: Callback) {
  // The operation is called inside the chain, so an error thrown at once and a rejected promise
  // both reach `fail`. `ok` and `fail` are given to the same `then`: an error thrown by `ok`
  // itself does not lead to `fail` as well.
  new Promise((resolve) => setTimeout(resolve, 20))
    .then(() => operation(request))
    .then(ok, (reason) => fail?.(reason))
}

/**
 * Builds a plugin with the same method names, each operation turned by `adapt` into a function
 * that takes callbacks.
 */
const each = (
  operations: Record<string, Operation>,
  adapt: (operation: Operation) => Plugin[string],
): Plugin =>
  Object.fromEntries(Object.entries(operations).map(([name, operation]) => [name, adapt(operation)]))

/**
 * For plugins called as `(request, ok, fail)`. Choosing the wrong wrapper would hand a callback to
 * the operation as its request.
 */
const requestFirst = (operations: Record<string, Operation>) =>
  each(operations, (operation) => (request, ok, fail) => run(operation, request, ok, fail))
/**
 * For plugins called as `(ok, fail, request)`; the request may be left out when the operation does
 * not read it.
 */
const callbacksFirst = (operations: Record<string, Operation>) =>
  each(operations, (operation) => (ok, fail, request) => run(operation, request, ok, fail))

const json = JSON.stringify
/**
 * Serves as an operation that succeeds without a result, and in `send` as the handler that turns a
 * failed fetch into undefined.
 */
const nothing = () => undefined

/** Values of type "0" last; those of type "1" end with the browser's tab. */
const cacheOf = (type: string) => (type === '0' ? localStorage : sessionStorage)
/**
 * The prefix keeps the phone's entries apart from whatever else the page stores, which `clear`
 * relies on.
 */
const cacheKey = (key: string) => `phone:${key}`

const nativecache = requestFirst({
  // `key` and `value` are parallel lists: the name at place 1 gets the value at place 1.
  put: ({ key, value, type }) =>
    key.forEach((name: string, place: number) => cacheOf(type).setItem(cacheKey(name), value[place])),
  // Answers a JSON list in the order of the names, with empty text for a name that is not stored.
  // If only `a` is stored, as `1`, asking for `a` and `b` gives `["1",""]`.
  get: ({ key, type }) => json(key.map((name: string) => cacheOf(type).getItem(cacheKey(name)) ?? '')),
  // Takes a single name as well as a list of names.
  remove: ({ key, type }) => [key].flat().forEach((name) => cacheOf(type).removeItem(cacheKey(name))),
  clear({ type }) {
    // An empty key leaves just the prefix, so entries stored without it survive. The names are
    // gathered before the first one is removed.
    const names = Object.keys(cacheOf(type)).filter((name) => name.startsWith(cacheKey('')))
    names.forEach((name) => cacheOf(type).removeItem(name))
  },
})

async function pickImages(request: any) {
  // The smaller number wins: with `phone.photos` at 3 and a `maxSelection` of 2, two pictures are
  // taken. Zero on either side counts as a cancelled selection.
  const count = Math.min(phone.photos, request.maxSelection)
  if (!count) throw 'Selection cancelled'
  const pictures = await Promise.all(Array.from({ length: count }, () => takePicture(request)))
  const fileList = await Promise.all(pictures.map((picture) => writeFile(picture, 'jpg')))
  return { fileList, photoOrigin: request.sourceType === 1 ? 'album' : 'camera' }
}

async function toBase64(file: Blob) {
  const address = await new Promise<string>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.readAsDataURL(file)
  })
  // A data URL reads `data:<type>;base64,<data>`; just the part after the first comma is wanted.
  return address.slice(address.indexOf(',') + 1)
}

/** Posts a file as the native uploaders do; the answer is the server's envelope as text. */
async function send(file: Blob, address: string, params: Record<string, unknown>) {
  const form = new FormData()
  for (const [name, value] of Object.entries(params)) form.append(name, String(value))
  form.append('file', file)
  const response = await fetch(address, { method: 'POST', body: form }).catch(nothing)
  // A request that got no response and one with an HTTP error status end in the same failure,
  // given as JSON text like the server's own.
  if (!response?.ok) throw json({ message: '网络异常' })
  const text = await response.text()
  // The server can refuse with a good HTTP status, so the code in the envelope decides. A refused
  // envelope is thrown unchanged, which lets the caller read the server's message from it.
  if (JSON.parse(text).responseCode !== '100000') throw text
  return text
}

export const plugins: Record<string, Plugin> = {
  nativecache: { ...nativecache, clearAppCache: (ok) => ok('缓存已清除') },
  getphoneinfo: requestFirst({
    getPhoneInfo: () =>
      json({
        deviceName: '模拟手机',
        productName: 'Simulator',
        systemName: phone.system,
        systemVersion: '13',
        localPath: 'file:///storage/emulated/0/',
      }),
  }),
  checkversion: requestFirst({ getVersion: () => phone.version, checkVersion: nothing }),
  open: callbacksFirst({ nativePage: openWebPage, drawLine: nothing }),
  keepAlive: requestFirst({ keepAlive: nothing }),
  goback: { goBack: () => console.info('应用退到后台') },

  pickerImage: callbacksFirst({ pickerImage: pickImages }),
  imageutils: requestFirst({
    compressImage: async ({ picUrl, scale }) => writeFile(await scaled(await readFile(picUrl), scale), 'jpg'),
    delteImage: ({ picUrl }) => deleteFile(picUrl),
    imageExist: ({ imagePath }) =>
      readFile(imagePath).then(
        () => ({ isExist: true, desc: '图片存在' }),
        () => ({ isExist: false, desc: '图片不存在' }),
      ),
  }),
  base64: requestFirst({
    // Fetching a data URL lets the browser decode the base64 text into a blob.
    base64: async ({ baseImage }) =>
      writeFile(await (await fetch(`data:image/png;base64,${baseImage}`)).blob(), 'png'),
    image: async ({ imagePath }) => toBase64(await readFile(imagePath)),
  }),
  uploadImage: callbacksFirst({
    uploadImage: async ({ photoPath, uploadUrl, params }) =>
      send(await readFile(photoPath), uploadUrl, params),
  }),

  /** The uploader of earlier versions; only the shell's test page still calls it. */
  uploadimage: requestFirst({
    // Whatever the request holds besides the path and the address is sent along as form fields.
    uploadImage: async ({ photoPath, baseUrl, ...params }) =>
      send(await readFile(photoPath), baseUrl, params),
  }),

  geolocation: callbacksFirst({ getCurrentPosition: () => ({ coords: { ...phone.position } }) }),
  geolocation_new: callbacksFirst({
    startLocation: () => '定位任务已开启',
    getLocation: () => json(phone.position),
    endLocation: nothing,
    startLoopLocation: nothing,
    endLoopLocation: nothing,
  }),
  locationSettings: requestFirst({
    isAuthorized: () => phone.locationAllowed,
    isEnabled: () => phone.locationOn,
    status: () => (phone.locationAllowed ? 'GRANTED' : 'DENIED_ALWAYS'),
    // `void` keeps the assigned `true` from becoming the answer; callers learn of the change by
    // asking for the state again.
    requestAuthorization: () => void (phone.locationAllowed = true),
    openDeviceSettings: () => void (phone.locationOn = true),
    openAppSettings: () => void (phone.locationAllowed = true),
  }),
  dialogs: {
    // The browser's dialog blocks the page, so the answer comes before this call returns. It is
    // the number of the button: 2 for agreed, 1 for declined.
    confirm: (message, answer) => answer(window.confirm(message) ? 2 : 1),
  },
  barcodeScanner: callbacksFirst({
    scan: () => (phone.code ? { text: phone.code, cancelled: 0 } : { text: '', cancelled: 1 }),
  }),
  nfcScan: requestFirst({
    getInfo: () => json(phone.tag),
    // The written id becomes the tag's content, so a later `getInfo` reads it back.
    nfcWrite: ({ id }) => {
      phone.tag.result = String(id)
      return json({ message: '写入成功' })
    },
    nfcClose: nothing,
  }),
  readWrite: callbacksFirst({
    readCard: () => ({ message: '读卡成功' }),
    writeCard: () => ({ message: '写卡成功' }),
    makeCard: () => ({ message: '制卡成功' }),
  }),

  textToVoice: requestFirst({
    doTransform: ({ text }) =>
      new Promise<void>((resolve) => {
        const speech = new SpeechSynthesisUtterance(text)
        // A speech error also counts as the end, otherwise the caller would wait forever in a
        // browser that cannot speak.
        speech.onend = speech.onerror = () => resolve()
        speechSynthesis.speak(speech)
      }),
  }),
  voiceToText: requestFirst({ begin: nothing, end: () => json({ result: phone.speech }) }),
  recordAndPlayback: requestFirst({
    begin: nothing,
    // `url` is where the note goes; the other fields of the request travel with it as form fields.
    end: ({ url, ...params }) => send(voiceNote(), url, params),
    play: ({ audioUrl }) => play(audioUrl),
    stopPlay: stop,
  }),

  alipay: requestFirst({ payTask: () => json({ result: '9000' }) }),
  hyprinter: callbacksFirst({ printer: ({ contentList }) => print(contentList) }),
  gprinter: callbacksFirst({ gprinter: ({ contentList }) => print(contentList) }),
  printinfo: requestFirst({ doPrint: (document) => console.info('打印：', document) }),
  database: callbacksFirst(database),
  http: {
    // An HTTP error status still goes to `ok`, with its number; `fail` with -1 is for requests
    // that got no response or whose address could not be fetched.
    get: (address, params, headers, ok, fail) =>
      void fetch(`${address}?${new URLSearchParams(params)}`, { headers }).then(
        async (response) => ok({ status: response.status, data: await response.text() }),
        (error) => fail({ status: -1, error: error.message }),
      ),
  },
  appAvailability: {
    check: (_id, found, missing) => (phone.hasMapApp ? found() : missing()),
  },
  startApp: {
    set: (uri) => console.info('打开其他应用：', uri),
    start: (ok) => ok(),
  },
  fileTransfer: {
    // Has four arguments, which neither wrapper fits, so it calls `run` itself and takes `source`
    // and `target` from the closure instead of a request.
    download: (source, target, ok, fail) =>
      run(
        async () => {
          if (!(await fetch(source)).ok) throw { code: 3 }
          return { fullPath: target }
        },
        undefined,
        ok,
        fail,
      ),
  },
}
