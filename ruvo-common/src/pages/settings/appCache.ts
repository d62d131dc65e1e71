import { shellPlugin, toast, ulmic } from '#framework'
import { ask } from '#ui'

const IPHONE = 2

/** Only the iPhone's shell can clear the app's cache, and not in every version. */
export function offersClearing() {
  if (ulmic.runtime.env.platform !== 'app' || ulmic.const.clientType !== IPHONE) return false
  try {
    return !!shellPlugin('nativecache').clearAppCache
  } catch {
    return false
  }
}

export async function clearCache() {
  const agreed = await ask({ message: '请先前往一键提交，把可提交数据提交后，再进行清除缓存。' })
  const tell = (outcome: unknown) => toast.show(outcome)
  if (agreed) shellPlugin('nativecache').clearAppCache(tell, tell)
}
