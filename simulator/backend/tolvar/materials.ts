/*
 * Keeps for each customer a list of materials bound by their QR code, and lets a technician scan,
 * bind, replace, release and check them. The stock is fixed and shared, while each binding is a
 * copy with its own id and check result. Every access goes through `of`, which gives a customer
 * the samples on first use.
 */
import { day, formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'

interface Material {
  materialQRCode: string
  supplierName: string
  materialName: string
  materialCode: string
  productionDate: string
  materialSerialCode: string
}

interface Bound extends Material {
  id: string
  operateUserName: string
  operateTime: string
  inspectionUserName?: string
  inspectionTime?: string
  /** 0 not checked, 1 found, 2 not found, 3 bound during a check. */
  inspectionResult: number
  inspectionRemark?: string
}

const NAMES = ['自闭阀', '不锈钢波纹管', '燃气报警器', '物联网表模块', '灶前阀']

/** The codes on the things in a technician's bag: QC1001 to QC1010. */
const stock: Material[] = Array.from({ length: 10 }, (_, at) => ({
  materialQRCode: `QC${1001 + at}`,
  supplierName: at % 2 ? '临江管业' : '远山阀门',
  materialName: NAMES[at % NAMES.length],
  materialCode: `WL-${210 + at}`,
  productionDate: day(-300 - at * 11),
  materialSerialCode: `2025${String(at * 37 + 11).padStart(6, '0')}`,
}))

const WORKER = '林小舟'
/**
 * Shared by all customers, so a binding id alone is enough to find an entry in any list.
 */
let number = 0
/**
 * Copies the material, so later changes to a binding leave the stock as it is. `more` comes last
 * and may replace the defaults.
 */
const bind = (material: Material, more: Partial<Bound> = {}): Bound => ({
  ...material,
  id: `B${++number}`,
  operateUserName: WORKER,
  operateTime: formatNow(),
  inspectionResult: 0,
  ...more,
})

/**
 * A function, so that each customer gets fresh objects; with shared ones, checking one customer's
 * valve would mark it for everybody.
 */
const samples = () => [
  bind(stock[0], { operateTime: `${day(-90)} 10:12:00` }),
  bind(stock[1], { operateTime: `${day(-90)} 10:15:00` }),
  bind(stock[2], {
    operateTime: `${day(-60)} 15:02:00`,
    inspectionResult: 2,
    inspectionRemark: '现场未找到该报警器',
    inspectionUserName: WORKER,
    inspectionTime: `${day(-3)} 09:30:00`,
  }),
]

/** Materials with a code of their own, and the customers whom they are bound to. */
export const server: SimServer = () => {
  const bound = new Map<string, Bound[]>()
  // A missing user number is kept under '', and the writers below use the same key.
  const of = (userNo = '') => {
    if (!bound.has(userNo)) bound.set(userNo, samples())
    return bound.get(userNo)!
  }
  return {
    '/tolvar/mobile/queryBindMaterialRecordList': ({ params }) => of(params.userNo),
    '/tolvar/mobile/queryUserMaterialList': ({ params }) => of(params.userNo),
    '/tolvar/mobile/scanMaterialQRCode': ({ params }) =>
      stock.find(({ materialQRCode }) => materialQRCode === params.materialQRCode) ?? {},
    '/tolvar/mobile/bindMaterial': ({ params }) => {
      const { userNo, materialQRCode, oldMaterialQRCode, inspectionResult } = params
      const material = stock.find((one) => one.materialQRCode === materialQRCode)
      if (!material) return failure('未查询到物料')
      const list = of(userNo)
      if (list.some((one) => one.materialQRCode === materialQRCode)) return failure('该物料已绑定')
      // Without a result this stays empty and the binding counts as unchecked, 0. With '3' it is
      // stored as the number 3, with worker and time.
      const checked = inspectionResult && {
        inspectionResult: Number(inspectionResult),
        inspectionUserName: WORKER,
        inspectionTime: formatNow(),
      }
      // Replacing drops the old code in the same step as the new one is added. Without an old code
      // nothing matches, so the list just grows.
      const rest = list.filter((one) => one.materialQRCode !== oldMaterialQRCode)
      bound.set(userNo ?? '', [bind(material, { ...checked }), ...rest])
      return null
    },
    '/tolvar/mobile/cancelBindMaterial': ({ params }) => {
      const list = of(params.userNo)
      // An unknown id filters nothing out, and the request still succeeds.
      bound.set(
        params.userNo ?? '',
        list.filter(({ id }) => id !== params.bindDetailId),
      )
      return null
    },
    '/tolvar/mobile/inspectAndSync': ({ params }) => {
      // Changes the entry in place, so the customer's list shows the result on the next query.
      const entry = [...bound.values()].flat().find(({ id }) => id === params.inspectDetailId)
      if (!entry) return failure('未查询到该物料')
      entry.inspectionResult = Number(params.inspectionResult)
      entry.inspectionRemark = params.inspectionRemark
      entry.inspectionUserName = WORKER
      entry.inspectionTime = formatNow()
      return null
    },
  }
}
