export interface NaviTarget {
  /** BD-09. */
  latitude?: number | string
  longitude?: number | string
  name?: string
}

export const ULMNavi = {
  BAIDUMAP_ANDROID_SCHEME: 'com.baidu.BaiduMap',
  BAIDUMAP_IOS_SCHEME: 'baidumap://',
  baidu(_target: NaviTarget, _ok?: () => void, _fail?: (message: string) => void) {},
}
