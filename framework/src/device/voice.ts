import { ULMNet } from '../net'
import { askServer, tellFailure } from '../net/ask'
import { inShell, ulmic } from '../runtime'
import { askPlugin, readAnswer, messageOf } from '../shell/plugins'
import { toast } from '../toast'

type Told = (text: string) => void
type Done = () => void

/** The server that is asked; an empty text is a choice too. */
interface Place {
  prefixName?: string
  url?: string
}

const TOKEN_URL = '/tolvar/speech/getToken'
const RECORDINGS_URL = '/tolvar/common/file/uploadDb'
const DEV_DELAY = 2000

/** The speech provider's credential, for one use. Without one the user is told why, and nothing follows. */
async function credential({ prefixName = 'tolvar', url = TOKEN_URL }: Place) {
  try {
    const { result } = await askServer({ prefixName, url, params: {} })
    return { appKey: result?.appId, token: result?.token }
  } catch (failure) {
    toast.clear()
    tellFailure(failure)
  }
}

function refuse(what: string) {
  console.log(`该模式不支持${what}模块`)
  toast.clear()
}

function tellPluginFailure(failure: unknown) {
  toast.clear()
  toast.fail(messageOf(failure))
}

/** Listens while the voice dialog is shown; its confirm brings what was said, its cancel an empty text. */
async function listen(plugin: string, request: object, endRequest: object, cb?: Told) {
  try {
    await askPlugin(plugin, 'begin', request)
  } catch (failure) {
    return tellPluginFailure(failure)
  }
  const end = () => askPlugin(plugin, 'end', endRequest)
  const confirm = () => {
    toast.loading()
    end().then(
      (answer) => {
        toast.clear()
        cb?.(readAnswer(answer)?.result)
      },
      (failure) => {
        tellPluginFailure(failure)
        // What was there before stays, unless there never was a recorder.
        if (failure instanceof Error) cb?.('')
      },
    )
  }
  const cancel = () => {
    cb?.('')
    end().catch(() => {})
  }
  toast.clear()
  ulmic.rootView?.showVoice(confirm, cancel)
}

function pretendToListen(cb?: Told) {
  toast.clear()
  ulmic.rootView?.showVoice(
    () => setTimeout(() => cb?.('123456'), DEV_DELAY),
    () => cb?.(''),
  )
}

/** Speech in both directions, and voice notes. */
export const ULMVoice = {
  /** Reads a text aloud; calls back when it has ended. */
  async doTextToVoice({ text = '', ...place }: Place & { text?: string } = {}, cb?: Told) {
    if (!text) return cb?.('')
    if (place.url === '') {
      console.error('请传入url')
      return cb?.('')
    }
    toast.loading()
    const access = await credential(place)
    if (!access) return
    const request = { ...access, text }
    const end = () => {
      toast.clear()
      cb?.('')
    }
    if (ulmic.runtime.env.isDev) return void setTimeout(end, 3000)
    if (!inShell()) return refuse('文字转语音')
    askPlugin('textToVoice', 'doTransform', request).then(end, (failure) => {
      tellPluginFailure(failure)
      cb?.('')
    })
  },

  /** Dictation. Without an answer the field keeps what it holds. */
  async doVoiceToText(place: Place = {}, cb?: Told) {
    if (place.url === '') {
      console.error('请传入url')
      return cb?.('')
    }
    toast.loading()
    const request = await credential(place)
    if (!request) return
    if (ulmic.runtime.env.isDev) return pretendToListen(cb)
    if (!inShell()) return refuse('语音转文字')
    listen('voiceToText', request, request, cb)
  },

  /** A voice note; the plugin uploads it, and its address is the answer. */
  doRecord(options: Place & { productCode?: string } = {}, cb?: Told) {
    const { prefixName = 'tolvar', url = RECORDINGS_URL, productCode = '' } = options
    if (ulmic.runtime.env.isDev) return pretendToListen(cb)
    if (!inShell()) return refuse('录音')
    const request = {
      productCode,
      accountNo: ulmic.store.state.ulmic.opId,
      accountType: 2,
      url: ULMNet.baseUrl({ prefixName, url }),
    }
    listen('recordAndPlayback', {}, request, cb)
  },

  /** Calls back when the voice note has ended or can't be played. */
  doPlay({ audioUrl = '' }: { audioUrl?: string } = {}, cb?: Done) {
    if (ulmic.runtime.env.isDev) return void setTimeout(() => cb?.(), DEV_DELAY)
    if (!inShell()) {
      refuse('录音')
      return cb?.()
    }
    askPlugin('recordAndPlayback', 'play', { audioUrl })
      .catch(tellPluginFailure)
      .then(() => cb?.())
  },

  stopPlay(cb?: Done) {
    if (ulmic.runtime.env.isDev) return cb?.()
    if (!inShell()) {
      console.log('该模式不支持录音模块')
      return cb?.()
    }
    askPlugin('recordAndPlayback', 'stopPlay')
      .catch(() => {})
      .then(() => cb?.())
  },
}
