/*
 * Holds the forms of the engineering servers, keyed by templetType, and the helpers that build
 * their fields. An item made in projects.ts carries the numbers of its forms, a task type carries
 * its own, and items.ts looks up the form by that number. audits.ts builds its forms with the same
 * two helpers. Several forms share one field object, so a change to such an object at run time
 * would show in all of them.
 */
import { TemplateFieldType as Type, type TemplateField } from '../../../ulmic-mobile-ui/src/types.ts'

/**
 * Each form below uses one of the two: a plain list of fields, or titled groups with a list each.
 */
interface Template {
  templetDetailList?: TemplateField[]
  subTempletVoList?: { id: number; title: string; titleIcon?: string; templetDetailList: TemplateField[] }[]
}

/**
 * The enName is the key under which the field's value is kept in the record. Entries in more come
 * last and so win over the first three.
 */
export const field = (
  enName: string,
  name: string,
  type: number,
  more: Partial<TemplateField> = {},
): TemplateField => ({ enName, name, type, ...more })

/**
 * Keys become strings, so { 1: '合格' } gives the value '1', which is how makeItem fills in
 * pressure. Number-like keys come out in ascending order, whatever order they are written in.
 */
export const choices = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ label, value }))

const shown = (enName: string, name: string) => field(enName, name, Type.textField, { addEdit: 0 })
/**
 * Shared by several forms. The rejection offered in items.ts writes to this same key of an item's
 * values.
 */
const remark = field('remark', '备注', Type.textareaField, { maxlength: 200 })
/**
 * Its value is an array of objects with photoKey and photoUrl, as makeItem fills it in.
 */
const photos = field('photoList', '现场照片', Type.photoField, { fieldLength: 4 })

/**
 * This number and the five after it are keys of the one templates record, so no two may be equal.
 * A new form needs a number here, an entry there and something that refers to it, such as an item
 * or a task type.
 */
export const SURVEY = 1
export const CONSTRUCTION = 2
/**
 * Forms of single tasks, reached through taskTypes and not through the item itself.
 */
const VALVE = 21
const PIPE = 22
const HOUSEHOLD = 11
const HOUSEHOLD_WORK = 12

/**
 * Spread into every item by makeItem. The first number also serves as multiUserTempletType for the
 * item that covers a whole building.
 */
export const HOUSEHOLD_FORMS = { userInfoTempletType: HOUSEHOLD, userExecTempletType: HOUSEHOLD_WORK }

/** The tasks of an item, each with a form of its own; the last has none. */
export const taskTypes = [
  { label: '阀门安装', value: 'T1', templetType: VALVE },
  { label: '管道敷设', value: 'T2', templetType: PIPE },
  { label: '清理现场', value: 'T3' },
]

/**
 * The first group of both the survey and the construction form. Its four field names are keys that
 * makeItem sets in the values of each item, so renaming one here means renaming it there.
 */
const project = {
  id: 1,
  title: '工程信息',
  templetDetailList: [
    shown('projectName', '工程名称'),
    shown('address', '工程地址'),
    shown('contact', '联系人'),
    field('telephone', '联系电话', Type.phoneField, { addEdit: 0 }),
  ],
}

/** Forms by `templetType`, as the office has drawn them up. */
export const templates: Record<string, Template> = {
  [SURVEY]: {
    subTempletVoList: [
      project,
      {
        id: 2,
        title: '任务执行',
        templetDetailList: [
          field('surveyResult', '勘察结论', Type.radioField, {
            required: 1,
            dataSourceList: choices({ 1: '具备条件', 2: '需要整改', 3: '无法施工' }),
          }),
          field('pipeLength', '预计管长(米)', Type.numberField, { decimalLength: 1, fieldLength: 6 }),
          field('planDate', '计划开工', Type.timeField),
          field('taskIds', '任务类型', Type.multiPickerField, { dataSourceList: taskTypes }),
          remark,
          photos,
        ],
      },
    ],
  },
  [CONSTRUCTION]: {
    subTempletVoList: [
      project,
      {
        id: 3,
        title: '任务执行',
        templetDetailList: [
          field('workDate', '施工日期', Type.timeField, { required: 1 }),
          field('workers', '施工人数', Type.numberField, { fieldLength: 2 }),
          field('pressure', '试压结果', Type.radioField, {
            required: 1,
            dataSourceList: choices({ 1: '合格', 2: '不合格' }),
          }),
          field('taskIds', '任务类型', Type.multiPickerField, { dataSourceList: taskTypes }),
          remark,
          photos,
          field('signature', '监理签字', Type.signatureField),
        ],
      },
    ],
  },
  [VALVE]: {
    templetDetailList: [
      field('valveModel', '阀门型号', Type.textField, { required: 1 }),
      field('valvePlace', '安装位置', Type.textField, { defaultValue: '楼前阀井' }),
      remark,
    ],
  },
  [PIPE]: {
    subTempletVoList: [
      {
        id: 4,
        title: '管材',
        templetDetailList: [
          field('material', '材质', Type.pickerField, {
            required: 1,
            dataSourceList: choices({ PE: 'PE管', ST: '镀锌钢管', CU: '铜管' }),
          }),
          field('laidLength', '长度(米)', Type.numberField, { required: 1, decimalLength: 1 }),
        ],
      },
      { id: 5, title: '焊口', templetDetailList: [field('welds', '焊口数', Type.numberField), remark] },
    ],
  },
  [HOUSEHOLD]: {
    subTempletVoList: [
      {
        id: 6,
        title: '用户信息',
        templetDetailList: [
          field('userName', '用户名称', Type.textField, { required: 1 }),
          field('address', '用户地址', Type.textField, { required: 1 }),
          field('telephone', '联系电话', Type.phoneField),
          field('meterNo', '表号', Type.scanField),
        ],
      },
    ],
  },
  [HOUSEHOLD_WORK]: {
    templetDetailList: [
      field('meterPlace', '装表位置', Type.radioField, {
        required: 1,
        dataSourceList: choices({ 1: '厨房', 2: '阳台', 3: '楼道' }),
      }),
      field('fitter', '安装人员', Type.pickerField, {
        dataSourceUrl: '/eng/mobile/organization/queryDealUserList',
      }),
      field('ventDate', '通气日期', Type.timeField),
      remark,
      photos,
    ],
  },
}
