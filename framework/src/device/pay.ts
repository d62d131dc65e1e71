import { askPlugin, readAnswer, messageOf } from '../shell/plugins'
import { toast } from '../toast'

export const ULMPay = {
  /** Pays in the phone's Alipay app. A failure is told here and answered with an empty text. */
  doAlipay({ orderInfo }: { orderInfo?: string } = {}, cb?: (result: any) => void) {
    if (!orderInfo) {
      console.error('请传入orderInfo')
      return cb?.('')
    }
    askPlugin('alipay', 'payTask', { orderInfo }).then(
      (answer) => {
        toast.clear()
        cb?.(readAnswer(answer)?.result)
      },
      (failure) => {
        toast.clear()
        toast.fail(messageOf(failure))
        cb?.('')
      },
    )
  },
}
