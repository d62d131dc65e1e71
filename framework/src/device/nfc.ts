import { inShell, ulmic } from '../runtime'
import { askPlugin, readAnswer, messageOf } from '../shell/plugins'
import { toast } from '../toast'

type Done = () => void
type Told = (text: string) => void

const ANDROID = 1
/** Reads the tag's id; any other mode reads its content. */
const TAG_ID = 2
const DEV_DELAY = 4000
const DEV_VALUE = '123456'

/** Why this build or phone has no reader; empty when it has one. */
function refusal() {
  if (!inShell()) return '该模式不支持NFC模块'
  return ulmic.const.clientType === ANDROID ? '' : '该设备不支持NFC模块'
}

const close = () => askPlugin('nfcScan', 'nfcClose', '')

/** One use of the reader. It is closed whenever the plugin has answered, whatever the answer. */
async function use(operation: 'getInfo' | 'nfcWrite', request: unknown) {
  try {
    return readAnswer(await askPlugin('nfcScan', operation, request))
  } finally {
    close().catch(() => {})
  }
}

async function read(mode?: number): Promise<string> {
  const { id, result } = await use('getInfo', '')
  return mode === TAG_ID ? id : result
}

const showDialog = () => ulmic.rootView?.showNFC()
const closeDialog = () => ulmic.rootView?.closeNFC()

/** Tags on meters and seals: only Android phones read them. */
export const ULMNFC = {
  /** Reads a tag while a dialog asks for it. A failure is told here and answered with an empty text. */
  doScan(cb?: Told, mode?: number) {
    const { isDev } = ulmic.runtime.env
    if (!isDev && refusal()) return console.log(refusal())
    const answer = (value: string) => {
      closeDialog()
      cb?.(value)
    }
    showDialog()
    if (isDev) return void setTimeout(() => answer(DEV_VALUE), DEV_DELAY)
    read(mode).then(answer, (failure) => {
      toast.fail(messageOf(failure))
      answer('')
    })
  },

  /** Waits for a tag without a word on the screen. */
  doScanBackstage(ok?: Told, fail?: Told, mode?: number) {
    if (ulmic.runtime.env.isDev) return void setTimeout(() => ok?.(DEV_VALUE), DEV_DELAY)
    if (refusal()) return fail?.(refusal())
    read(mode).then(
      (value) => ok?.(value),
      (failure) => fail?.(messageOf(failure)),
    )
  },

  doWrite(data: Record<string, any>, ok?: Told, fail?: Told) {
    const { isDev } = ulmic.runtime.env
    if (!isDev && refusal()) return fail?.(refusal())
    const end = (told: Told | undefined, answer: unknown) => {
      closeDialog()
      told?.(messageOf(answer))
    }
    // The rest of a double tap: a second write would fail once the first has closed the reader.
    if (showDialog() === false) return
    if (isDev) return void setTimeout(() => end(ok, '写入成功'), DEV_DELAY)
    use('nfcWrite', data).then(
      (answer) => end(ok, answer),
      (failure) => end(fail, failure),
    )
  },

  nfcClose(ok?: Done, fail?: Told) {
    if (ulmic.runtime.env.isDev) return ok?.()
    if (refusal()) return fail?.(refusal())
    close().then(
      () => ok?.(),
      (failure) => fail?.(failure instanceof Error ? failure.message : '关闭失败'),
    )
  },
}
