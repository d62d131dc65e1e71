import { inShell, ulmic } from '../runtime'
import { shell } from '../shell/access'
import { outside } from '../shell/outside'
import { messageOf } from '../shell/plugins'

/** A place in BD-09 coordinates. Without both of them the map app looks for the name. */
export interface NaviTarget {
  latitude?: number | string
  longitude?: number | string
  name?: string
}

const BAIDUMAP_ANDROID_SCHEME = 'com.baidu.BaiduMap'
const BAIDUMAP_IOS_SCHEME = 'baidumap://'
const ANDROID = 1

function placeOf({ latitude, longitude, name = '' }: NaviTarget, fallback: string) {
  const isKnown = Number(latitude) && Number(longitude)
  if (!isKnown) return encodeURIComponent(name || fallback)
  return `name:${encodeURIComponent(name)}%7Clatlng:${Number(latitude)},${Number(longitude)}`
}

/** The map app's address for driving directions, from where the user is unless a `source` is given. */
export function directionsUri(
  target: NaviTarget,
  isAndroid: boolean,
  { source, fallback = '天安门' }: { source?: NaviTarget; fallback?: string } = {},
) {
  const origin = source ? placeOf(source, '') : encodeURIComponent('我的位置')
  const app = encodeURI(outside.mapSource)
  const query = `src=${app}&coord_type=bd09ll&mode=driving&destination=${placeOf(target, fallback)}&origin=${origin}`
  return `${isAndroid ? 'bdapp' : 'baidumap'}://map/direction?${query}`
}

function openMap(target: NaviTarget, fail?: (message: string) => void) {
  const isAndroid = ulmic.const.clientType === ANDROID
  const uri = directionsUri(target, isAndroid)
  if (isAndroid) window.location.href = uri
  else shell.startApp(uri, undefined, () => fail?.('打开失败，请重试'))
}

export const ULMNavi = {
  BAIDUMAP_ANDROID_SCHEME,
  BAIDUMAP_IOS_SCHEME,
  /** Hands a destination over to the map app. What it makes of it is not reported. */
  baidu(target: NaviTarget, ok?: () => void, fail?: (message: string) => void) {
    if (ulmic.runtime.env.isDev) {
      setTimeout(() => {
        console.log('已打开百度地图')
        ok?.()
      }, 500)
      return
    }
    if (!inShell()) return fail?.('该模式不支持导航模块')
    const app = ulmic.const.clientType === ANDROID ? BAIDUMAP_ANDROID_SCHEME : BAIDUMAP_IOS_SCHEME
    try {
      const isChecked = shell.appCheck(
        app,
        () => openMap(target, fail),
        () => fail?.('未下载相应地图APP'),
      )
      if (!isChecked) fail?.('APP检测安装状态功能受限')
    } catch (error) {
      fail?.(messageOf(error))
    }
  },
}
