/*
 * Answers the requests on audit tasks, their household records and the content entries filled in
 * under a record. Records and entries are made from the town's households when the server is
 * created and live in its closure. Tasks aren't stored: they are counted from the records at each
 * request, so finishing the last open record of a task moves it to the finished list.
 */
import type { AuditRecord, AuditTask } from '../../../ruvo-inspection/src/types.ts'
import { TemplateFieldType as Type } from '../../../ulmic-mobile-ui/src/types.ts'
import { choices, field } from '../engineering/templates.ts'
import { pageInResult } from '../pages.ts'
import { day } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'

/**
 * Status of a record, compared strictly with the text in the request.
 */
const OPEN = '0'
const DONE = '100'
/**
 * What the request for the task list sends to get finished tasks; any other value gets the
 * unfinished ones. It is separate from the status of a record.
 */
const DONE_TASK = '2'

/**
 * The form's values stay apart from the row: the list leaves them out, and queryRecord merges them
 * in.
 */
interface Household extends AuditRecord {
  taskId: number
  userPhone: string
  values: Record<string, any>
}

const remark = field('remark', '备注', Type.textareaField, { maxlength: 200 })

/**
 * The templetType leads to an entry in templates; the last item has none and so no form. The value
 * is what a content entry keeps as its typeId.
 */
const items = [
  { label: '计量表具', value: 'M', templetType: 2101 },
  { label: '用气设备', value: 'D', templetType: 2102 },
  { label: '其他', value: 'O' },
]

/**
 * Number keys are stored as text, so a templetType finds its form whether it is sent as a number
 * or as text.
 */
const templates: Record<string, unknown[]> = {
  2001: [
    {
      id: 1,
      title: '用户信息',
      templetDetailList: [
        field('userName', '用户姓名', Type.textField, { addEdit: 0 }),
        field('userNo', '户号', Type.textField, { addEdit: 0 }),
        field('userAddress', '地址', Type.textField, { addEdit: 0 }),
      ],
    },
    {
      id: 2,
      title: '稽查情况',
      templetDetailList: [
        field('auditResult', '稽查结论', Type.radioField, {
          required: 1,
          dataSourceList: choices({ 1: '与系统一致', 2: '不一致', 3: '到访不遇' }),
        }),
        field('typeIds', '稽查项', Type.multiPickerField, { dataSourceList: items }),
        field('auditDate', '稽查日期', Type.timeField, { defaultValue: 'now' }),
        remark,
        field('photoList', '照片', Type.photoField, { fieldLength: 4 }),
      ],
    },
  ],
  2101: [
    {
      id: 3,
      title: '表具',
      templetDetailList: [
        field('meterNo', '表号', Type.scanField, { required: 1 }),
        field('reading', '表读数', Type.numberField, { required: 1, decimalLength: 2 }),
        remark,
      ],
    },
  ],
  2102: [
    {
      id: 4,
      title: '设备',
      templetDetailList: [
        field('deviceName', '设备名称', Type.textField, { required: 1 }),
        field('power', '功率(kW)', Type.numberField, { decimalLength: 1 }),
      ],
    },
    { id: 5, title: '说明', templetDetailList: [remark] },
  ],
}

/** Audits of households whose figures look odd. */
export const server: SimServer = (world) => {
  // The place in this list plus one is the task's id, so the taskId values given out below must
  // stay within 1 to 4.
  const NAMES = ['零用量用户稽查', '用量突增稽查', '商业用户稽查', '季度抽查']
  const records: Household[] = world
    .share(households)
    .slice(0, 40)
    .map(({ userName, userNo, addressDesc: userAddress, mobile }, at) => {
      // The first 12 records go to task 1 and the rest to 2, 3 and 4 in turn: 12 gives 2, 13 gives
      // 3 and 14 gives 4.
      const taskId = at < 12 ? 1 : 2 + (at % 3)
      // Task 4 is done throughout, so the finished list has an entry from the start. In the other
      // tasks every fifth record is done, such as those at 4 and 9.
      const status = taskId === 4 || at % 5 === 4 ? DONE : OPEN
      return {
        id: 6001 + at,
        taskId,
        userName,
        userNo,
        userAddress,
        userPhone: mobile,
        status,
        statusStr: status === DONE ? '已稽查' : '未稽查',
        values: { typeIds: 'M|D|O', ...(status === DONE ? { auditResult: '1', auditDate: day(-1) } : {}) },
      }
    })
  // Gives each finished record one meter entry. Ids are ten times the record's, so record 6005
  // gets 60050.
  let contents: Record<string, any>[] = records
    .filter(({ status }) => status === DONE)
    .map(({ id, userNo }) => ({
      id: Number(id) * 10,
      recordId: String(id),
      typeId: 'M',
      meterNo: `QC${userNo}`,
      reading: '312.5',
    }))
  // Above the highest first id, which is at most 60400, so new entries can't clash with those.
  let lastId = 90_000

  const tasks = (): AuditTask[] =>
    NAMES.map((taskName, at) => {
      const own = records.filter(({ taskId }) => taskId === at + 1)
      // The four tasks start at day -4, -1, 2 and 5.
      const date = day(at * 3 - 4)
      return {
        id: at + 1,
        taskName,
        taskStartTimeStr: date,
        taskStartTime: date,
        recordCount: own.length,
        finishRecordCount: own.filter(({ status }) => status === DONE).length,
      }
    })
  const find = (id: unknown) => records.find((record) => record.id === Number(id))
  const paged = (rows: unknown[], params: Record<string, any>) => {
    const { list, pageNum } = pageInResult(rows, params)
    // With 40 rows and pages of 20, page 1 gives 20 < 40 and has a next page, while page 2 gives
    // 40 < 40 and has none.
    return { taskList: { list, hasNextPage: pageNum * Number(params.pageSize) < rows.length } }
  }

  return {
    '/inspect/mobile/task/queryTaskList': ({ params }) =>
      paged(
        tasks().filter(
          ({ recordCount, finishRecordCount }) =>
            (recordCount === finishRecordCount) === (String(params.status) === DONE_TASK),
        ),
        params,
      ),
    '/inspect/mobile/taskRecord/queryRecordList': ({ params }) =>
      paged(
        records
          .filter(
            (record) =>
              (!params.taskId || record.taskId === Number(params.taskId)) &&
              (!params.status || record.status === params.status) &&
              (['userName', 'userNo', 'userPhone', 'userAddress'] as const).every(
                (key) => !params[key] || record[key].includes(params[key]),
              ),
          )
          .map(({ values: _values, ...row }) => row),
        params,
      ),
    '/inspect/mobile/templet/show': ({ params }) => templates[params.templetType] ?? failure('未找到模板'),
    '/inspect/mobile/taskRecord/queryRecord': ({ params }) => {
      const record = find(params.id)
      if (!record) return failure('记录不存在')
      const { values, id, userName, userNo, userAddress } = record
      // The record's own fields come last, so they win over values of the same name saved from the
      // form.
      return { ...values, id, userName, userNo, userAddress }
    },
    '/inspect/mobile/taskRecord/updateRecord': ({ params }) => {
      // The id is split off so that it finds the record but isn't kept among the values.
      const { id, ...values } = JSON.parse(params.reqJson)
      const record = find(id)
      if (!record || record.status === DONE) return failure('记录已结单，请勿重复提交')
      // The new values replace the old ones as a whole, so a field that the form doesn't send is
      // gone afterwards.
      Object.assign(record, { values, status: DONE, statusStr: '已稽查' })
      return null
    },
    '/inspect/mobile/content/queryContentList': ({ params }) =>
      contents.filter(
        ({ recordId, typeId }) => String(recordId) === params.recordId && typeId === params.typeId,
      ),
    '/inspect/mobile/content/saveContent': ({ params }) => {
      // The new id comes last and replaces any id that was sent.
      contents.push({ ...JSON.parse(params.reqJson), id: ++lastId })
      return null
    },
    '/inspect/mobile/content/updateContent': ({ params }) => {
      const changed = JSON.parse(params.reqJson)
      // An unknown id writes to a throwaway object, so no entry changes and the answer is still
      // null.
      Object.assign(contents.find(({ id }) => id === changed.id) ?? {}, changed)
      return null
    },
    '/inspect/mobile/content/deleteContent': ({ params }) => {
      contents = contents.filter(({ id }) => id !== Number(params.id))
      return null
    },
  }
}
