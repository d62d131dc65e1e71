import { toast } from '#framework'
import { ask } from '../popups/ask'
import type { GoOn } from './sendOnce'

/** Puts away what was typed; answers `false`, or rejects, when the device doesn't take it. */
type Keep = () => Promise<unknown>

const isKept = async (keep: Keep) => (await keep().catch(() => false)) !== false

/** Whether a record may be left: what the device doesn't take is lost, and the user decides. */
export const keepOrAsk = async (keep: Keep) =>
  (await isKept(keep)) || ask({ message: '暂存失败，离开后本次录入的数据将丢失，是否离开？' })

interface SendingScreen {
  sendOnce: (run: () => Promise<GoOn | void>) => Promise<void>
  ulmBackPage: () => void
}

/** Keeps a draft because the user wants it, and leaves the screen, which has the mixin `sendOnce`. */
export const saveDraft = (screen: SendingScreen, keep: Keep) =>
  screen.sendOnce(async () => {
    if (!(await isKept(keep))) throw new Error('暂存失败')
    toast.success('暂存成功')
    return () => screen.ulmBackPage()
  })
