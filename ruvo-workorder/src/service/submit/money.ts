/*
 * Two steps of submitting an order that deal with its fees, each skipped unless its tenant switch
 * is on. One fetches the fee amounts and, where prepaid money is unused or left over, has the user
 * decide about it before the submit goes on. The other shows the fee list for a last confirmation.
 * A step that answers false stops the submit; one that finds nothing to ask answers undefined and
 * lets it continue.
 */
import { askServer } from '#framework'
import { ask, flagExtra, flagOn } from '#ui'
import { h } from 'vue'
import type { FeeAmounts, FeeOrder } from '../../record/types'
import { unbindPrepaid } from '../order'
import type { Step } from './types'

const UNANSWERED = { unanswered: '网络异常，请稍后再试' }

const askFees = <T>(call: string, workorderId: string | number) =>
  askServer<T>({ url: `/workorder/mobile/fee/${call}`, params: { workorderId } }, UNANSWERED)

const UNBOUND = '结单不使用预收费时解绑'

const TEXTS = {
  unused: {
    title: '预收款未使用',
    remind: '此工单没有使用绑定的预收费，若要继续提交，请选择将预收费解绑或将预收费转至资金账户',
  },
  notUsedUp: {
    title: '预收款未全部抵扣',
    remind: '此工单有预收款余额，若要继续提交，请选择转入资金账户',
  },
}

/**
 * Number() matters because an amount such as "0.00" would be truthy as a string; a missing amount
 * becomes NaN and counts like zero. With 100 payable, 0 used gives 'unused', 60 used with 40
 * remaining gives 'notUsedUp', and 100 used with 0 remaining gives undefined, so no question.
 */
function situationOf(amounts: FeeAmounts): keyof typeof TEXTS | undefined {
  const { payableAmount, totalUsePrePayAmount, remainPrePayableAmount } = amounts
  if (!Number(payableAmount)) return undefined
  if (!Number(totalUsePrePayAmount)) return 'unused'
  return Number(remainPrePayableAmount) ? 'notUsedUp' : undefined
}

/** Money that was paid in advance must not be lost with the order: it is unbound, or goes to the customer's account. */
export const settlePrepaid: Step = async ({ id, flags }) => {
  if (!flagOn(flags, 'supportPrePayWithCISFlag')) return
  const { result } = await askFees<FeeAmounts | null>('queryFeeAmountPanel', id)
  const situation = situationOf(result ?? {})
  if (!situation) return
  const own = flagExtra(flags, 'prePaidWorkOrderEndPromptFlag')[situation] ?? {}
  const canUnbind = situation === 'unused' && !own.hideUnbindButton
  const choice = await choose(TEXTS[situation].title, own.remind || TEXTS[situation].remind, [
    own.confirmButtonName || '转入资金账户',
    ...(canUnbind ? ['解绑预收费'] : []),
  ])
  // Compared with undefined, since 0 is a real choice: the transfer, for which no call is made
  // here.
  if (choice === undefined) return false
  // Place 1 exists only when canUnbind added the second way.
  if (choice === 1) await unbindPrepaid(id, UNBOUND)
}

/** A question with several ways on; answers the place of the chosen one, nothing for "取消". */
async function choose(title: string, message: string, ways: string[]) {
  if (ways.length === 1) {
    const isAgreed = await ask({ title, message, confirmButtonText: ways[0], cancelButtonText: '取消' })
    return isAgreed ? 0 : undefined
  }
  let chosen: number | undefined
  const buttons = ways.map((text, at) =>
    h('label', { class: 'van-cell', key: text }, [
      h('input', { type: 'radio', name: 'way', onChange: () => (chosen = at) }),
      ` ${text}`,
    ]),
  )
  const isAgreed = await ask({
    title,
    message: () => h('div', [h('p', message), ...buttons]),
    // Confirming without a picked way keeps the dialog open; cancelling always closes it.
    beforeClose: (action) => action !== 'confirm' || chosen !== undefined,
  })
  return isAgreed ? chosen : undefined
}

/** The order's costs, for a last look before it is ended. */
export const confirmFees: Step = async ({ id, flags }) => {
  if (!flagOn(flags, 'stuffConfirmForWoFinishFlag')) return
  const { result } = await askFees<FeeOrder[] | null>('queryWorkorderFeeList', id)
  if (!result?.length) return
  const lines = result.flatMap((fee) => [
    h('p', [h('b', fee.statusStr), ` 流水号：${fee.orderId}`]),
    h('p', `实收金额：${fee.amountPay} 应收金额：${fee.amountPlan}`),
    ...fee.workorderFeeItemList.map(({ stuffName, price, unit, quantity }) =>
      h('p', `${stuffName} ${price}元/${unit} × ${quantity}`),
    ),
  ])
  return ask({
    title: '费用清单',
    message: () => h('div', { style: 'text-align: left' }, lines),
    confirmButtonText: '确认',
    cancelButtonText: '返回',
  })
}
