/*
 * Describes the small forms that stand between choosing an action for an order and the call that
 * carries it out. Each builder takes the listed order and returns a `RowDialog`: fields to draw,
 * starting values, an optional check and a `send` bound to the order's id. The list's `openDialog`
 * shows it and keeps what is typed. Answers reach `send` under the `enName` of their field, and
 * several builders rename `remark` to `processingExplain` there.
 */
import { askServer } from '#framework'
import {
  TemplateFieldType as Type,
  Utils,
  type TemplateField,
  type TemplateOption,
  type TemplateValue,
} from '#ui'
import type { ListedOrder } from '../record/orderCard'
import { askOrder, unbindPrepaid } from '../service/order'
import { field, remark, returnFields } from './actionFields'

/** A few questions about an order before something is done with it. */
export interface RowDialog {
  title?: string
  /**
   * Together with the order's id this makes the key under which `openDialog` keeps typed values,
   * such as `备注 12`, so different dialogs for one order need different names.
   */
  actionName: string
  fields: TemplateField[]
  /**
   * Must be a new object for each dialog: the list holds on to it and hands it back when the same
   * dialog is reopened. If the starting values differ by then, the kept ones are dropped.
   */
  value: TemplateValue
  /** What is missing, or the empty text. */
  problem?: (values: Record<string, any>) => string
  /** Told while a field is marked as missing or wrong. */
  missing?: string
  send: (values: Record<string, any>) => Promise<unknown>
  /** Shown after a success; some lists tell by themselves what has happened. */
  done?: string
  /** Stays open, with what was typed, when the server refuses. */
  isKept?: boolean
  /** Under which the list keeps what is being typed. */
  about?: string
  /** The user cancels, and with it what was typed. */
  drop?: () => void
}

const switchOf = (name: string, enName: string) =>
  field(name, enName, Type.switchField, {
    dataSourceList: [
      { title: '开', value: 1, color: '#459dee' },
      { title: '关', value: 0, color: '#ccc' },
    ],
  })

/**
 * Null, undefined, an empty text and blanks alone count as missing, while 0 passes, since it is
 * checked as the text "0".
 */
const need = (key: string, message: string) => (values: Record<string, any>) =>
  String(values[key] ?? '').trim() ? '' : message

/**
 * An order that already has a `delayTime` is being moved: the labels change and a reason becomes
 * required. Without one, only the time is asked.
 */
export function appointment({ id, delayTime }: ListedOrder): RowDialog {
  const actionName = delayTime ? '改约' : '预约'
  const time = { required: 1, timeType: 'datetime', timeMin: 'now' }
  return {
    actionName,
    fields: [
      field(`${actionName}时间`, 'delayTime', Type.timeField, time),
      ...(delayTime ? [field('改约原因', 'reason', Type.textField, { required: 1 })] : []),
    ],
    value: {},
    send: (values) => askOrder('appointment', id, values),
    done: `${actionName}成功`,
    isKept: true,
  }
}

export function marking({ id, ...row }: ListedOrder, marks: TemplateOption[]): RowDialog {
  const fields = [
    switchOf('置顶', 'topFlag'),
    switchOf('已致电', 'contact'),
    ...(marks.length ? [field('标记', 'markCodes', Type.multiPickerField, { dataSourceList: marks })] : []),
  ]
  const value: TemplateValue = { topFlag: row.topFlag, contact: row.contact, markCodes: row.markCodes }
  // Fits the order's values to the fields in place, before `openDialog` records them as the
  // starting state.
  Utils.resetTemplatesData(fields, value)
  // Without the marks there is no field for them: those of the order stay.
  const send = ({ topFlag, contact, markCodes = row.markCodes ?? '' }: Record<string, any>) =>
    askOrder('mobileRemark', id, { topFlag: topFlag ? 1 : 0, contact: contact ? 1 : 0, markCodes })
  return { actionName: '标记', fields, value, send, done: '标记成功', isKept: true }
}

/**
 * Sets neither `done` nor `isKept`; `returning` among the office's dialogs adds both.
 */
export const givingBack = ({ id }: ListedOrder): RowDialog => ({
  actionName: '退单',
  fields: returnFields(),
  value: {},
  send: (values) => askOrder('cancellation', id, values),
})

export const voiding = ({ id }: ListedOrder): RowDialog => ({
  actionName: '作废',
  fields: [field('作废原因', 'remark')],
  value: {},
  problem: (values) => (values.remark ? '' : '请输入作废原因！'),
  send: ({ remark: processingExplain }) => askOrder('blackOut', id, { processingExplain }),
})

export const suspending = ({ id }: ListedOrder): RowDialog => ({
  actionName: '挂起',
  fields: [
    field('挂起原因', 'reason', Type.cascadeField, { dataSourceUrl: '/datasource/woSuspendReasonList' }),
    remark,
  ],
  value: {},
  problem: need('reason', '请选择挂起原因！'),
  // Uses the same address as the moves of an order already suspended: `suspendType` 1 suspends,
  // where 2 hands on and 3 puts back. The order goes as a list of one.
  send: ({ reason: suspendReasonDict, remark: processingExplain }) =>
    askServer({
      url: '/workorder/mobile/order/batchSuspendProcess',
      params: { suspendReasonDict, processingExplain, suspendType: 1, woIdList: [id] },
    }),
  done: '挂起成功',
})

export const ending = ({ id }: ListedOrder): RowDialog => ({
  actionName: '终止',
  fields: [remark],
  value: {},
  send: ({ remark: processingExplain }) => askOrder('toBreak', id, { processingExplain }),
  done: '终止成功',
})

export const withdrawing = ({ id }: ListedOrder): RowDialog => ({
  actionName: '撤回',
  fields: [remark],
  value: {},
  send: ({ remark: processingExplain }) => askOrder('toWithdraw', id, { processingExplain }),
})

/**
 * Starts from the order's present remark; once that changes in the list, text typed over the old
 * one is not offered again.
 */
export const remarking = ({ id, ...row }: ListedOrder): RowDialog => ({
  actionName: '备注',
  fields: [field('备注', 'remark', Type.textareaField)],
  value: { remark: row.remark ?? '' },
  send: (values) => askOrder('remark', id, values),
  done: '备注成功',
})

export const unbinding = ({ id, ...row }: ListedOrder): RowDialog => ({
  actionName: '解绑',
  fields: [field('原因', 'remark', Type.textareaField)],
  value: { remark: row.remark ?? '' },
  problem: need('remark', '请输入解绑原因！'),
  send: (values) => unbindPrepaid(id, values.remark),
  done: '解绑成功',
})

const REFUSED = 3

/**
 * The reason is required and limited by `maxlength` to 20; `send` adds the fixed `operResults`,
 * which no field sets.
 */
export const refusing = ({ id }: ListedOrder): RowDialog => ({
  actionName: '拒绝',
  fields: [field('原因', 'remark', Type.textField, { required: 1, maxlength: 20 })],
  value: {},
  problem: need('remark', '请输入拒绝原因！'),
  send: ({ remark: processingExplain }) =>
    askOrder('receiveOperation', id, { processingExplain, operResults: REFUSED }),
  done: '拒绝成功',
  isKept: true,
})
