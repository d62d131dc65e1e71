/*
 * Offers the card operations of the shell's `readWrite` plugin with callbacks for success and
 * failure. One factory makes them all; they differ in plugin method, sample answer and refusal
 * text.
 */
import { inShell, ulmic } from '../runtime'
import { askPlugin, readAnswer, messageOf } from '../shell/plugins'

type Told = (answer: any) => void

const DEV_DELAY = 2000
const SAMPLE_CARD = {
  message: '读卡成功',
  responseCode: '100000',
  result: {
    cardInfo: 'test123',
    cardNo: '1234567890',
    flag: '民用卡',
    meterAmount: '30',
    orderAmount: '2',
    orderAmountTotal: '15',
    orderCnt: '1',
    price: '5',
    version: '1.0.0',
  },
}

const operation =
  (name: 'readCard' | 'writeCard' | 'makeCard', sample: unknown, refusal: string) =>
  (ok?: Told, fail?: Told, request: Record<string, any> = {}) => {
    // Comes before the check for the shell, so development gets the sample everywhere and the
    // plugin is not called.
    if (ulmic.runtime.env.isDev) return void setTimeout(() => ok?.(sample), DEV_DELAY)
    // Outside the shell the refusal is told at once, before this call returns.
    if (!inShell()) return fail?.(refusal)
    askPlugin('readWrite', name, request).then(
      (answer) => ok?.(readAnswer(answer)?.message),
      (failure) => fail?.(messageOf(failure)),
    )
  }

/** The cards of prepaid gas meters. */
export const ULMCARD = {
  readCard: operation('readCard', SAMPLE_CARD, '该模式不支持读卡模块'),
  writeCard: operation('writeCard', '写卡成功', '该模式不支持写卡模块'),
  makeCard: operation('makeCard', '制卡成功', '该模式不支持读制卡模块'),
}
