/*
 * Builds sample form descriptors for the lab and the option data that goes with them. The field
 * helper makes one descriptor and choices makes an option list; the section arrays combine both
 * and are gathered in sections in display order. Fields refer to other data by text alone:
 * searchTemplateUrl and formTemplateUrl carry keys of templates, so a key renamed on one side must
 * be renamed on the other. All of it is built once, when the module loads, and shared by its
 * importers.
 */
import {
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateRow,
} from '../../../ulmic-mobile-ui/src/types.ts'

/**
 * Leaves out the three keys that field takes as arguments, so the extras, which are spread last,
 * cannot replace them.
 */
type More = Omit<Partial<TemplateField>, 'enName' | 'name' | 'type'>

const field = (enName: string, name: string, type: number, more: More = {}): TemplateField => ({
  enName,
  name,
  type,
  ...more,
})

/**
 * Object.entries turns keys into strings, so { 1: 'm³' } gives the value '1', and a defaultValue
 * must be a string too. Whole-number keys come out in ascending order whatever the order written:
 * { 1: '通气', 0: '停气' } lists 停气 first. Other keys, such as D11 or M1, keep their written order.
 */
const choices = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ label, value }))

/**
 * Needs the TemplateRow type because one entry is itself an array: reading and unit form one row,
 * with flex 3 and 2, or three fifths and two fifths of the shared width. Entries with display 0
 * stay in the list beside the others.
 */
const customer: TemplateRow[] = [
  field('customerQuery', '查找用户', Type.queryField, {
    placeholder: '按姓名或地址查找',
    searchUrl: '/lab/customers?state=1&customerName=',
    searchTemplateUrl: '/lab/template?searchTemplate=customerSearch&contentTemplate=customerCard&param=code',
  }),
  field('customerNo', '用户编号', Type.searchField, { searchUrl: '/lab/customer?customerNo', required: 1 }),
  field('customerName', '用户姓名', Type.textField, { required: 1, maxlength: 20, placeholder: '请输入' }),
  field('phone', '联系电话', Type.phoneField, { required: 1, otherData: { businessId: 'LAB1' } }),
  field('cardNo', '银行卡号', Type.numberField, { fieldLength: 19 }),
  field('barcode', '表具条码', Type.scanField),
  field('tag', '电子标签', Type.nfcField, { readType: 2 }),
  [
    field('reading', '表读数', Type.numberField, {
      required: 1,
      decimalLength: 2,
      fieldLength: 6,
      style: { flex: 3 },
    }),
    field('unit', '单位', Type.pickerField, {
      dataSourceList: choices({ 1: 'm³', 2: 'ft³' }),
      defaultValue: '1',
      style: { flex: 2 },
    }),
  ],
  field('visitTime', '上门时间', Type.timeField, {
    timeType: 'datetime',
    defaultValue: 'now',
    showToday: true,
  }),
  field('appointment', '预约日期', Type.timeField, { display: 0 }),
  field('note', '备注', Type.textareaField, {
    display: 0,
    autosize: true,
    maxlength: 200,
    voice: { on: true },
  }),
]

/**
 * The relations under result refer to other fields by enName: value '2' names dangers and
 * rectifyDate, '3' names reason, and '1' has no entry. Those names must match fields of this list.
 * In gasUse each option carries an extra monthlyUse, '15' or '300', under the same key as the
 * field named in controlOthersViewTargetKeys.
 */
const inspection = [
  field('gasState', '供气状态', Type.switchField, {
    dataSourceList: [
      { title: '通气', value: '1', color: '#1a8f57' },
      { title: '停气', value: '0', color: '#c96f06' },
    ],
  }),
  field('result', '检查结论', Type.radioField, {
    required: 1,
    dataSourceList: choices({ 1: '合格', 2: '有隐患', 3: '无法入户' }),
    relationList: [
      { relationValue: '2', enNameList: [{ relationEnName: 'dangers' }, { relationEnName: 'rectifyDate' }] },
      { relationValue: '3', enNameList: [{ relationEnName: 'reason' }] },
    ],
  }),
  field('dangers', '隐患', Type.multiPickerField, {
    required: 1,
    showSearchbar: true,
    showInputbar: true,
    dataSourceList: [
      { label: '燃气表', value: 'D1', children: choices({ D11: '表具锈蚀', D12: '表具漏气' }) },
      {
        label: '软管',
        value: 'D2',
        children: choices({ D21: '软管老化', D22: '软管超长', D23: '私接三通' }),
      },
    ],
  }),
  field('rectifyDate', '整改期限', Type.timeField, { required: 1 }),
  field('reason', '未入户原因', Type.textField, { required: 1 }),
  field('checked', '已检查', Type.checkboxField, {
    showInputbar: true,
    dataSourceList: choices({ 1: '表具', 2: '管道', 3: '灶具', 4: '热水器' }),
  }),
  field('gasUse', '用气类型', Type.pickerField, {
    dataSourceList: [
      { label: '居民', value: '1', monthlyUse: '15' },
      { label: '商业', value: '2', monthlyUse: '300' },
    ],
    controlOthersViewTargetKeys: ['monthlyUse'],
  }),
  field('monthlyUse', '月用气量', Type.numberField),
]

/**
 * The address of acceptPersonId ends in a bare acceptGroupId, the enName of the field above it,
 * while helper fixes the group to G2 in its address. Renaming the group field means changing that
 * address as well.
 */
const dispatch = [
  field('area', '所在楼栋', Type.cascadeField, { dataSourceUrl: '/lab/buildings', cascadeJoin: ' / ' }),
  field('organization', '所属部门', Type.branchCascadeField, { dataSourceUrl: '/lab/organizations' }),
  field('acceptGroupId', '受理班组', Type.pickerField, { dataSourceUrl: '/lab/groups?type=5', required: 1 }),
  field('acceptPersonId', '受理人员', Type.pickerField, {
    dataSourceUrl: '/lab/persons?type=5&acceptGroupId',
    required: 1,
  }),
  field('helper', '协助人员', Type.searchPickerField, { dataSourceUrl: '/lab/persons?acceptGroupId=G2' }),
]

const evidence = [
  field('photos', '现场照片', Type.photoField, { fieldLength: 4 }),
  field('signature', '用户签名', Type.signatureField, {
    refuseFlag: true,
    evaluateDataSourceList: choices({ 1: '满意', 2: '一般', 3: '不满意' }),
    rateDataSourceList: choices({ attitude: '服务态度', skill: '业务水平' }),
  }),
  field('recording', '现场录音', Type.recordField),
  field('address', '详细地址', Type.addressField, { autosize: true, maxlength: 100 }),
  field('manual', '操作手册', Type.annexField),
  field('notice', '安全告知', Type.htmlField),
]

/**
 * Stands above more because more reads this constant while the module loads; the other order would
 * throw. Here the dataSourceList of a card form holds whole fields, not label and value pairs.
 */
const devices = [
  field('deviceName', '名称', Type.textField, { required: 1 }),
  field('deviceKind', '种类', Type.pickerField, { dataSourceList: choices({ 1: '灶具', 2: '热水器' }) }),
  field('boughtAt', '购买年份', Type.timeField, { timeType: 'year' }),
]

const more = [
  field('devices', '燃气设备', Type.cardFormField, { dataSourceList: devices }),
  field('parts', '更换材料', Type.subTableField, { formTemplateUrl: '/lab/template?code=parts' }),
  field('line', '其他', Type.dividerField, { orientation: 'left' }),
  field('contract', '关联合同', Type.clickField),
  field('source', '原始数据', Type.rawClickField),
  field('mood', '配合程度', Type.customField, { componentName: 'LabRate' }),
]

/** A template's answer is a list of entries; the lab draws a group for each. */
export const sections = [
  { templetName: '用户与表具', templetDetailList: customer },
  { templetName: '检查结果', templetDetailList: inspection },
  { templetName: '派工', templetDetailList: dispatch },
  { templetName: '影像与资料', templetDetailList: evidence },
  { templetName: '设备与材料', templetDetailList: more },
]

/** Templates by the key that a descriptor's address names. */
export const templates: Record<string, TemplateField[]> = {
  customerSearch: [
    field('customerName', '姓名', Type.textField, { required: 1 }),
    field('gasState', '状态', Type.pickerField, { dataSourceList: choices({ 1: '通气', 0: '停气' }) }),
  ],
  customerCard: [
    field('customerNo', '编号', Type.textField, { display: 1 }),
    field('customerName', '姓名', Type.textField, { display: 1 }),
    field('phone', '电话', Type.textField, { display: 0 }),
    field('address', '地址', Type.textField, { display: 0 }),
  ],
  parts: [
    field('partId', '材料', Type.pickerField, {
      required: 1,
      dataSourceList: choices({ M1: '不锈钢波纹管', M2: '自闭阀', M3: '球阀' }),
    }),
    field('count', '数量', Type.numberField, { required: 1 }),
  ],
}

/**
 * Counts units from 1 and appends the number to the building's value: building('A1', '1栋', 2)
 * gives A11 and A12, labelled 1单元 and 2单元. Labels repeat between buildings, so only the value
 * tells two units apart.
 */
const building = (value: string, label: string, units: number) => ({
  value,
  label,
  children: Array.from({ length: units }, (_, at) => ({
    value: `${value}${at + 1}`,
    label: `${at + 1}单元`,
  })),
})

export const buildings = [
  { value: 'A', label: '明湖苑', children: [building('A1', '1栋', 2), building('A2', '3栋', 3)] },
  { value: 'B', label: '临江里', children: [building('B1', '1栋', 1)] },
]

/**
 * The branches differ in depth on purpose of the data: D01 has a third level, while D03 has no
 * children key and ends at the second.
 */
export const organizations = [
  {
    value: 'D',
    label: '客户服务部',
    children: [
      { value: 'D01', label: '城东运维站', children: choices({ D011: '安检一组', D012: '安检二组' }) },
      { value: 'D03', label: '城西运维站' },
    ],
  },
]

export const groups = choices({ G1: '安检一组', G2: '抢修组', G3: '新组（无人）' })

/**
 * Keyed by the values of groups. G3 has no entry, so looking it up gives undefined at run time
 * although the type promises a list.
 */
export const persons: Record<string, ReturnType<typeof choices>> = {
  G1: choices({ P1: '林小舟', P2: '何守田' }),
  G2: choices({ P3: '高野', P4: '苏晚晴' }),
}
