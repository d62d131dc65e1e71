/*
 * Builds the dialogs with which the office assigns, returns and audits orders and moves suspended
 * ones. Each function takes a listed order and gives a `RowDialog` whose `send` is bound to that
 * order's id, so the order stays as it is until `send` is called. `examining` has to be awaited,
 * because its form may first come from the server. All of them set `isKept`, so a refusal leaves
 * the answers standing.
 */
import { askServer } from '#framework'
import { TemplateFieldType as Type, Utils, type TemplateField } from '#ui'
import { TEMPLATE } from '../constants'
import type { ListedOrder } from '../record/orderCard'
import type { Id } from '../record/types'
import { askOrder } from '../service/order'
import { field, remark, workerFields } from './actionFields'
import { givingBack, type RowDialog } from './rowDialogs'
import { loadSearchFields } from './searchFields'

const DISPATCH = 1

/** Gives an order that nobody works on to a worker. */
export const assigning = ({ id }: ListedOrder, hasGroup: boolean): RowDialog => ({
  title: '请选择派工对象',
  actionName: '派工',
  fields: workerFields(4, ['派工组', '派工对象'], hasGroup),
  value: {},
  missing: '请选择转派人',
  // The group only narrows the choice of people; of the answers, just `acceptPersonId` is sent.
  send: ({ acceptPersonId }) => askOrder('assign', id, { type: DISPATCH, acceptPersonId }),
  done: '派工成功',
  isKept: true,
})

export const returning = (order: ListedOrder): RowDialog => ({
  ...givingBack(order),
  done: '退单成功',
  isKept: true,
})

const creationFields = (): TemplateField[] => [
  field('审核结果', 'examineFlag', Type.radioField, {
    required: 1,
    defaultValue: '1',
    dataSourceList: [
      { label: '审核通过', value: '1' },
      { label: '审核驳回', value: '0' },
    ],
  }),
  field('审核备注', 'examineInfo', Type.textareaField),
]

/** The office's form for a finished order; its options may hang on the order. */
async function finishFields(id: Id) {
  const fields = await loadSearchFields(TEMPLATE.auditFinish)
  // An address ending in `woId=` gets the order's id: for order 12, `woId=` becomes `woId=12`.
  // Other fields pass unchanged.
  return fields.map((one) =>
    one.dataSourceUrl?.endsWith('woId=') ? { ...one, dataSourceUrl: one.dataSourceUrl + id } : one,
  )
}

/** `examineType`: 1 an order's creation, 2 its end. */
export async function examining({ id }: ListedOrder, examineType: number): Promise<RowDialog> {
  const fields = examineType === 1 ? creationFields() : await finishFields(id)
  const value = {}
  // Both calls write into `value`, and must do so before the dialog is opened: `openDialog` takes
  // its JSON as the starting state.
  Utils.resetTemplatesData(fields, value)
  Utils.setTemplatesDefaultData(fields, value)
  return {
    actionName: '审核',
    fields,
    value,
    // An audit without any answer would be none.
    problem: () => (fields.length ? '' : '请录入必填项'),
    // `examineType` comes last, so no answer of the same name can replace it.
    send: (values) => askOrder('examine', id, { ...values, examineType }),
    done: '审核成功',
    isKept: true,
  }
}

/** How the server knows what becomes of a suspended order. */
const SUSPENDED = { handOn: 2, putBack: 3 }

/**
 * Works in two steps: the order and `suspendType` are given when the dialog is built, the answers
 * when it is sent. `remark` travels as `processingExplain`, empty if it is undefined; the rest,
 * such as `acceptGroupId` and `acceptPersonId`, goes under its own name.
 */
const moveSuspended =
  ({ id }: ListedOrder, suspendType: number) =>
  ({ remark: processingExplain = '', ...values }: Record<string, any>) =>
    askServer({
      url: '/workorder/mobile/order/batchSuspendProcess',
      params: { woIdList: [id], suspendType, processingExplain, ...values },
    })

export const handingOn = (order: ListedOrder): RowDialog => ({
  actionName: '转他人',
  fields: [...workerFields(5, ['处理组', '处理人']), remark],
  value: {},
  problem({ acceptGroupId, acceptPersonId }) {
    // With both empty, the message is about the group, since people are offered by group.
    if (!acceptGroupId) return '请先选择处理组！'
    return acceptPersonId ? '' : '请先选择处理人！'
  },
  send: moveSuspended(order, SUSPENDED.handOn),
  done: '转他人成功',
  isKept: true,
})

export const puttingBack = (order: ListedOrder): RowDialog => ({
  actionName: '放回',
  fields: [remark],
  value: {},
  send: moveSuspended(order, SUSPENDED.putBack),
  done: '放回成功',
  isKept: true,
})
