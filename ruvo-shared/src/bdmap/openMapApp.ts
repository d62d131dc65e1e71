import { ULMNavi, type NaviTarget } from '#framework'

/** What keeps the map app from opening, as the screens of the products tell it. */
const reasons: Record<string, string> = {
  未下载相应地图APP: '未下载百度地图',
  APP检测安装状态功能受限: 'app检测安装状态功能受限',
}

/** Hands a destination over to the map app for driving directions; `fail` learns why it could not. */
export function openMapApp(target: NaviTarget, fail: (reason: string) => void) {
  ULMNavi.baidu(target, undefined, (message) => fail(reasons[message] ?? message))
}
