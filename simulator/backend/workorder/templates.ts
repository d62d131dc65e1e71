/** Kinds of fields, as the form templates number them. */
const Type = {
  number: 0,
  text: 1,
  picker: 2,
  checkbox: 3,
  radio: 4,
  textarea: 5,
  time: 6,
  photo: 8,
  multiPicker: 9,
  cascade: 10,
  search: 11,
  scan: 12,
  signature: 14,
  phone: 15,
}

/**
 * Settings that only some fields have, such as fieldLength or dataSourceList.
 */
type More = Record<string, unknown>

/**
 * Describes one form field, by default an optional text that can be edited when adding or
 * modifying but not when viewing, and is hidden in none of the three. The spread comes last, so
 * more can override any of these. enName is the key under which the value travels.
 */
const field = (enName: string, name: string, type = Type.text, more: More = {}) => ({
  enName,
  name,
  type,
  required: 0,
  addEdit: 1,
  modifyEdit: 1,
  viewEdit: 0,
  addHidden: 0,
  modifyHidden: 0,
  viewHidden: 0,
  ...more,
})

/**
 * A field to be read but not changed, whether adding or modifying.
 */
const fixed = (enName: string, name: string, more: More = {}) =>
  field(enName, name, Type.text, { addEdit: 0, modifyEdit: 0, ...more })

/**
 * Returns an object to be spread into the settings of a field. Values are positions from '1', so
 * options('通过', '驳回') gives '1' and '2', and the audit in flow.ts takes '1' as consent. Reordering
 * the names changes what the stored values mean.
 */
const options = (...names: string[]) => ({
  dataSourceList: names.map((label, at) => ({ label, value: String(at + 1) })),
})

const group = (title: string, templetDetailList: unknown[]) => ({ title, templetDetailList })

/**
 * Spread into the settings of a field that has to be filled in.
 */
const must = { required: 1 }

/**
 * Written out because options would number the second choice '2', while these flags are '1' or
 * '0'.
 */
const yesOrNo = [
  { label: '是', value: '1' },
  { label: '否', value: '0' },
]

/**
 * templetType is a key of the templates table: 'T1' leads to form 101 and 'T4' to 102. 'T3' has
 * none and so names no form of its own. Orders refer to these values in taskIds, as in 'T1|T4|T5'.
 */
export const taskTypes = [
  { label: '换表', value: 'T1', templetType: '101' },
  { label: '维修', value: 'T2', templetType: '110' },
  { label: '用气咨询', value: 'T3' },
  { label: '旧表更换', value: 'T4', templetType: '102' },
  { label: '核价', value: 'T5', templetType: '114' },
]

/**
 * The choices of the status field repeat the codes State.finished and State.finishToAudit as plain
 * text, so a change to those codes must be made here too. The pattern for the explanation names
 * the characters that are forbidden, as its message says.
 */
const execution = [
  group('用户信息', [
    fixed('userName', '户名'),
    fixed('userNo', '户号'),
    field('userPhone', '联系电话', Type.phone, must),
    fixed('userAddress', '地址'),
  ]),
  group('工单信息', [
    fixed('typeName', '工单类型'),
    fixed('description', '工单内容'),
    fixed('appointTime', '预约时间'),
  ]),
  group('任务执行', [
    field('taskIds', '实际工单类型', Type.multiPicker, { dataSourceList: taskTypes }),
    field('status', '结单类型', Type.picker, {
      ...must,
      dataSourceList: [
        { label: '处理完成', value: '300', ext: '1' },
        { label: '完成待审核', value: '290', ext: '2' },
      ],
    }),
    field('faultReason', '故障原因', Type.picker, options('电池电量不足', '阀门损坏', '管道漏气', '其他')),
    field('processingExplain', '处理说明', Type.textarea, {
      ...must,
      regexList: [{ regex: '[<>]', message: '处理说明不能包含尖括号' }],
    }),
    field('problemsChose', '隐患整改', Type.checkbox),
    field('processPhoto', '现场照片', Type.photo, { fieldLength: 6 }),
    field('signPhoto', '用户签名', Type.signature),
  ]),
]

/**
 * Used as it stands for form 101 and as the tail of form 102, so a change here reaches both.
 */
const meterFields = [
  field('meterNo', '表钢号', Type.scan, must),
  field('meterModelId', '表具型号', Type.picker, must),
  field('manuId', '厂家', Type.picker, options('栖川仪表', '临江表业', '远山计量')),
  field('lastNum', '表底数', Type.number, { decimalLength: 2 }),
  field('meterPhoto', '表具照片', Type.photo, { fieldLength: 3 }),
]

/**
 * The old meter comes first, under its own key, because meterNo already stands for the new one.
 */
const replacement = [field('oldMeterNo', '旧表钢号', Type.picker, must), ...meterFields]

/**
 * Every price option carries its unitPrice under the same name as the read-only field below,
 * '3.00' for 'P1' and '4.25' for 'P2'.
 */
const pricing = [
  field('meterNo', '表钢号', Type.scan, must),
  field('priceId', '价格', Type.picker, {
    ...must,
    dataSourceList: [
      { label: '居民气价', value: 'P1', unitPrice: '3.00' },
      { label: '商业气价', value: 'P2', unitPrice: '4.25' },
    ],
  }),
  fixed('unitPrice', '单价'),
]

/**
 * The choice '1' of repairKind, which is also its default, points to the key partSize. That is why
 * the size field has a key besides its enName; the two texts must stay equal.
 */
const repair = [
  field('repairPart', '维修部位', Type.picker, { ...must, ...options('灶具', '热水器', '阀门', '管道') }),
  field('repairKind', '维修方式', Type.radio, {
    ...options('检修', '更换'),
    defaultValue: '1',
    controlOthersHideTargetKeys: { 1: ['partSize'] },
  }),
  field('partSize', '更换规格', Type.text, { ...must, key: 'partSize', defaultValue: 'DN15' }),
  field('repairResult', '维修内容', Type.textarea, must),
]

/**
 * One field stands for two parameters, their names joined by a comma, as in 'startTime,endTime'.
 */
const between = (enNames: string, name: string) => field(enNames, name, Type.time, { timeType: 'date' })
/**
 * The same four keys that the task list searches by part of their text. Form 23 spreads them into
 * a new array to add its date range, which leaves the other search forms as they are.
 */
const search = [
  field('userName', '户名'),
  field('userNo', '户号'),
  field('userPhone', '电话'),
  field('userAddress', '地址'),
]

/**
 * The names assignFlag and tp_SuspendWoFlag are read by insertWorkorder in flow.ts. Both default
 * to '0', which sends a new order to the pool. The type options must follow the order of
 * orderTypes, since their positions become the typeId.
 */
const creation = [
  group('用户信息', [
    field('userNo', '户号'),
    field('userName', '户名', Type.search, must),
    field('userPhone', '联系电话', Type.phone, must),
    field('userAddress', '地址', Type.textarea, must),
    field('channelUserId', '渠道客户', Type.picker),
  ]),
  group('工单信息', [
    field('typeId', '工单类型', Type.picker, { ...must, ...options('维修', '换表', '通气', '隐患整改') }),
    field('priorityId', '紧急程度', Type.radio, {
      ...options('一般', '紧急', '特紧急'),
      defaultValue: '1',
    }),
    field('description', '工单内容', Type.textarea, must),
    field('photos', '现场照片', Type.photo, { fieldLength: 3 }),
    field('assignFlag', '派给自己', Type.radio, { dataSourceList: yesOrNo, defaultValue: '0' }),
    field('tp_SuspendWoFlag', '建单即挂起', Type.radio, { dataSourceList: yesOrNo, defaultValue: '0' }),
  ]),
]

/** Forms by `templetType`. */
export const templates: Record<string, unknown[]> = {
  4: creation,
  8: execution,
  11: execution,
  13: [
    group('', [
      fixed('meterNo', '表钢号'),
      field('buyQty', '购气量', Type.number, { ...must, defaultValue: '10' }),
    ]),
  ],
  14: [
    group('', [
      fixed('buyQty', '购气量'),
      fixed('orderFee', '金额'),
      field('makeDate', '制卡日期', Type.time),
    ]),
  ],
  17: creation,
  22: [group('', search)],
  23: [group('', [...search, between('startTime,endTime', '派单时间')])],
  24: [group('', search)],
  25: [group('', search)],
  29: [
    group('', [
      field('examineResult', '审核结果', Type.radio, { ...must, ...options('通过', '驳回') }),
      field('examineRemark', '审核意见', Type.textarea),
    ]),
  ],
  101: [group('表具信息', meterFields)],
  102: [group('表具信息', replacement)],
  114: [group('价格信息', pricing)],
  110: [group('维修信息', repair)],
  111: [
    group('表具信息', [
      field('meterNo', '表钢号'),
      field('meterDes', '表具描述'),
      field('gasDirection', '进气方向'),
      field('guardCard', '防盗卡'),
    ]),
  ],
}
