/** One question of an inspection, as the patrol server describes it. */
export interface SimItem {
  /**
   * Key of the item within its form: answers are matched by it, and formulas refer to it.
   */
  nameEn: string
  name: string
  inputType: number
  canEdit: boolean
  value: string
  inputCnt: number
  /**
   * The choices of an item, joined by '&&'.
   */
  extraValue: string
  /**
   * Has effects beyond display: 'content' items belong to the repeatable part, and 'heatEnergy'
   * items are stored apart from the other answers.
   */
  group: string
  groupName: string
  subGroup: string
  formula?: string
  asIssue?: boolean
  issueValue?: number
}

/**
 * Since more is spread last, it can replace any default, canEdit and group included.
 */
export const item = (
  nameEn: string,
  name: string,
  inputType: number,
  more: Partial<SimItem> = {},
): SimItem => ({
  nameEn,
  name,
  inputType,
  canEdit: true,
  value: '',
  inputCnt: 1,
  extraValue: '',
  group: 'content',
  groupName: '巡检内容',
  subGroup: '',
  ...more,
})

const BASE = { group: 'base', groupName: '基本信息', canEdit: false }
const OTHER = { group: 'other', groupName: '其他' }

/** What every inspection begins and ends with. */
const framed = (...items: SimItem[]) => [
  item('deviceName', '设备名称', 0, BASE),
  item('operator', '巡检人', 0, BASE),
  item('operateTime', '巡检时间', 6, { canEdit: false }),
  item('location', '巡检位置', 10, BASE),
  ...items,
  item('remark', '备注', 2, OTHER),
  item('scenePhoto', '现场照片', 9, OTHER),
  item('turnEvent', '转事件', 8, OTHER),
]

/**
 * The item counts as an issue only if an issueValue is given: 'cover' with 3 gets asIssue true,
 * 'water' without one gets false.
 */
const state = (nameEn: string, name: string, issueValue?: number) =>
  item(nameEn, name, 3, { extraValue: '异常&&正常', asIssue: !!issueValue, issueValue })

const wellRound = framed(
  state('cover', '井盖', 3),
  state('water', '井内积水'),
  item('gasReading', '可燃气体浓度', 1, { inputCnt: 2 }),
  item('wellParts', '已检查部件', 7, { extraValue: '阀门&&法兰&&放散管&&爬梯' }),
)
const wellService = framed(
  state('valve', '阀门启闭', 1),
  item('grease', '注脂', 4, { extraValue: '已注脂&&无需注脂' }),
  item('serviceTime', '保养时间', 6),
)
const regulator = framed(
  state('box', '箱体外观', 3),
  item('pressureIn', '进口压力（MPa）', 0),
  item('pressureOut', '出口压力（kPa）', 0),
  item('noise', '运行声音', 4, { extraValue: '平稳&&有杂音' }),
)
/**
 * isHeat in records.ts looks for this very group name; with another one, the figures would be lost
 * at the next flat commit.
 */
const HEAT = { group: 'heatEnergy', groupName: '统计数据', subGroup: '1' }
const heat = framed(
  item('supply', '供水温度（℃）', 0),
  item('return', '回水温度（℃）', 0),
  state('pump', '循环泵', 1),
  item('heatTime', '抄表时间', 6, HEAT),
  item('flow', '流量（t/h）', 1, HEAT),
  item('power', '耗电量（kWh）', 1, HEAT),
)
/**
 * Built without the usual frame. The location takes over the read-only BASE, but its group is set
 * back to 'content' so that it is repeated along with the measurements.
 */
const testPost = [
  item('deviceName', '设备名称', 0, BASE),
  item('location', '测试桩位置', 11, { ...BASE, group: 'content' }),
  item('potential', '保护电位（V）', 0),
  item('parts', '已检查部件', 7, { extraValue: '桩体&&接线柱&&标识牌' }),
  state('post', '桩体外观', 3),
  item('scenePhoto', '现场照片', 9),
]
/** The part of a form that can be repeated. */
const repeated = (items: SimItem[]) =>
  items.map((entry) => (entry.group === 'content' ? { ...entry, subGroup: '1' } : entry))

const listening = framed(state('sound', '听音结果', 2), item('soundPlace', '疑似漏点', 0, { inputCnt: 1 }))
/**
 * The formula holds two expressions parted by a comma and names two items above it, so those keys
 * must not change alone. Dividing by 2000 turns a diameter in millimetres into a radius in metres:
 * 100 m of 200 mm pipe gives 100*3.14159*0.1^2, about 3.14, which is then multiplied by 3 or by
 * 1.03.
 */
const tieIn = framed(
  item('pipeLength', '管段长度（m）', 0),
  item('pipeDiameter', '管径（mm）', 0),
  item('pressureKind', '压力级别', 4, { extraValue: '中压&&低压' }),
  item('gasLoss', '损失气量（m³）', 0, {
    canEdit: false,
    formula: 'pipeLength*3.14159*(pipeDiameter/2000)^2*3,pipeLength*3.14159*(pipeDiameter/2000)^2*1.03',
  }),
)

const pipeRound = framed(state('cover', '管线上方'), item('depth', '埋深（m）', 0))

interface SimTemplate {
  id: string
  tempName: string
  /**
   * formOf searches by this key across templates and forms within them and takes the first match,
   * so it has to be unique.
   */
  tempNameEn: string
  /** 1 pipelines, 2 devices. */
  templateType: number
  status: number
  /** 0: one form. */
  overall: number
  dynamicAdd: number
  /**
   * JSON text of a flat list of items, or of a list holding one such list when overall is set.
   * Readers that need plain items call flat() after parsing.
   */
  content: string
}

/**
 * The content follows more.overall, which keeps the nesting and the flag in step.
 */
const template = (
  id: string,
  tempName: string,
  tempNameEn: string,
  items: SimItem[],
  more: Partial<SimTemplate> = {},
): SimTemplate => ({
  id,
  tempName,
  tempNameEn,
  templateType: 2,
  status: 0,
  overall: 0,
  dynamicAdd: 0,
  content: JSON.stringify(more.overall ? [repeated(items)] : items),
  ...more,
})

/**
 * T1 has no items, as its tasks are worked through by points.
 */
export const templates = [
  template('T1', '管线日常巡检', 'daily', [], { templateType: 1 }),
  template('T2', '调压箱巡查', 'check', regulator),
  template('T3', '阀井巡查', 'well', wellRound),
  template('T4', '热力巡检', 'heat', heat),
  template('T5', '测试桩巡检', 'testPost', testPost, { overall: 1, dynamicAdd: 1 }),
  template('T6', '听漏巡检', 'listening', listening, { overall: 1 }),
  template('T7', '中、低压碰口', 'tieIn', tieIn),
  template('T8', '管道巡查', 'pipe', pipeRound, { templateType: 1 }),
]

/** The forms within a template, by its id. */
export const subTemplates: Record<string, SimTemplate[]> = {
  T3: [
    template('T31', '阀井日常巡查', 'wellRound', wellRound),
    template('T32', '阀井保养', 'wellService', wellService),
  ],
}

/**
 * Despite the assertion, an unknown id gives undefined, which templateById relies on for its
 * failure. Forms within a template, such as T31, are not found here.
 */
export const templateOf = (id: string) => templates.find((known) => known.id === id)!

/** A form by its key, be it a template or one within it. */
export const formOf = (tempNameEn: string) =>
  [...templates, ...Object.values(subTemplates).flat()].find((known) => known.tempNameEn === tempNameEn)
