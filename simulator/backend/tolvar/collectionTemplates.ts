/** Kinds of input, as the templates number them. */
const Kind = {
  condition: 0,
  text: 1,
  choice: 2,
  choiceOrText: 3,
  choices: 4,
  month: 7,
  date: 8,
  scan: 9,
  number: 10,
}

const item = (
  collectionId: string,
  collectionName: string,
  editType: number,
  more: Record<string, unknown> = {},
) => ({ collectionId, collectionName, editType, ...more })

const choices = (...names: string[]) => ({
  subList: names.map((subName, at) => ({ subName, subId: String(at + 1) })),
})

const group = (
  collectionId: string,
  collectionName: string,
  childNodeList: unknown[],
  multiFlag = false,
) => ({
  collectionId,
  collectionName,
  multiFlag,
  childNodeList,
})

const devices = [
  item('C21', '器具类型', Kind.choice, {
    ...choices('灶具', '热水器', '壁挂炉', '未安装'),
    required: true,
    hiddenRelatedCollectIds: { 4: 'C22,C23,C24,C25' },
  }),
  item('C22', '品牌', Kind.choiceOrText, {
    ...choices('远山厨具', '临江电器', '栖川家电'),
    searchFlag: true,
  }),
  item('C23', '购买年月', Kind.month),
  item('C24', '熄火保护', Kind.condition, { photoFlag: true, photoNum: 1 }),
  item('C25', '条形码（机身侧面）', Kind.scan),
]

export const household = [
  group('C1', '住户信息', [
    item('C11', '居住情况', Kind.choice, { ...choices('自住', '出租', '空置'), spreadFlag: true }),
    item('C12', '家中常住', Kind.choices, { ...choices('老人', '儿童', '行动不便者'), spreadFlag: true }),
    item('C13', '常住人数', Kind.number),
    item('C14', '登记户名', Kind.text, { readOnly: true, defaultVal: '以产权证为准' }),
  ]),
  group('C2', '燃气器具', devices, true),
  group('C3', '报警器', [
    item('C31', '报警器状态', Kind.condition, { photoFlag: true }),
    item('C32', '到期日期', Kind.date),
    item('C33', '备注', Kind.text),
  ]),
]

export const business = [
  group('C4', '经营信息', [
    item('C41', '行业', Kind.choice, { ...choices('餐饮', '住宿', '工业', '其他'), required: true }),
    item('C42', '日用气量（m³）', Kind.number),
  ]),
  group('C2', '燃气器具', devices, true),
]
