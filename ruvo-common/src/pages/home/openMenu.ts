/*
 * Opens a menu item in the way its `getUrlWay` names: a screen of the app, a web address, an
 * address asked from the server, a local page or a native module. `openMenu` reads user and tenant
 * from the store and passes them to the helper for that case. Addresses known beforehand get the
 * user's identity as query fields, while an asked address is opened as the server returns it.
 */
import { toast, ulmic, ULMUtility } from '#framework'
import type { TenantInfo, UserInfo } from '#shared'
import type { ComponentPublicInstance } from 'vue'
import { openWebPage } from '../../utils'
import { request } from '../../utils/request'
import { appendQuery, parseMenuLink } from '../../utils/screenLink'
import type { HomeMenuItem } from './menus'

/** How an item opens, as the server says in `getUrlWay`. */
const SCREEN = 0
const WEB_ADDRESS = 1
const ASKED_ADDRESS = 2
const LOCAL_PAGE = 3
const LINE_DRAWING = 100

const failureOf = ({ menuTitle }: HomeMenuItem) => `打开${menuTitle}失败，请稍后再试`

function identity({ accountNo, accountType, sysUserId, systemCode }: UserInfo) {
  return { opid: accountNo, accountType, sysUserId, systemCode }
}

function openAddress(
  screen: ComponentPublicInstance,
  item: HomeMenuItem,
  user: UserInfo,
  tenant: TenantInfo,
) {
  const { menuUrl } = item
  // A full address opens through `openWebPage` with three user fields; any other one goes to
  // `ulmOpenUrl` with the longer list below.
  if (menuUrl.startsWith('http')) {
    const { accountNo, accountType, sysUserId } = user
    const url = appendQuery(menuUrl, { accountNo, accountType, sysUserId })
    return openWebPage({ url, showNavigation: '0' }, failureOf(item))
  }
  // `<= 0` turns away a missing 'html' and also one at the very start: 'a.html' gives 2 and
  // passes, 'html/a' gives 0 and doesn't.
  if (menuUrl.indexOf('html') <= 0) return console.log('menu.menuUrl: 不合法的url')
  const { department, companyName } = user
  const { payQRCodeLogo } = tenant
  const fields = {
    ...identity(user),
    department,
    companyName,
    payQRCodeLogo,
    version: ulmic.const.version,
  }
  screen.ulmOpenUrl(appendQuery(menuUrl, fields))
}

async function askAddress(item: HomeMenuItem) {
  const clear = toast.loading()
  await request(
    { url: '/tolvar/homepage/panel/getRedirectUrl', params: { panelCode: item.menuCode } },
    ({ result }) => openWebPage({ url: result, title: item.menuTitle, showNavigation: '0' }, failureOf(item)),
  )
  // The loading toast stays until the awaited request has resolved.
  clear()
}

function drawLines() {
  const { env } = ulmic.runtime
  if (env.platform !== 'app') return toast.show('请在手机应用中打开')
  // One number serves as both `channelType` and `accountType`: 1 in development, else 2.
  const type = env.isDev ? 1 : 2
  ULMUtility.openNativeModule(undefined, () => toast.fail('打开绘线助手失败，请稍后再试'), LINE_DRAWING, {
    accountNo: ulmic.store.state.ulmic.opId,
    server: env.server,
    channelType: type,
    accountType: type,
  })
}

/** Opens what a menu item of the home screen stands for. */
export function openMenu(screen: ComponentPublicInstance, item: HomeMenuItem) {
  const { userInfo, tenantInfo } = ulmic.store.state.tolvar
  // A `getUrlWay` outside these five cases opens nothing and returns undefined.
  switch (item.getUrlWay) {
    case SCREEN:
      return screen.ulmOpenPage(parseMenuLink(item.menuUrl))
    case WEB_ADDRESS:
      return openAddress(screen, item, userInfo, tenantInfo)
    case ASKED_ADDRESS:
      return askAddress(item)
    case LOCAL_PAGE: {
      const { accountNo } = userInfo
      // The account number goes out twice, as `opid` from `identity` and as `accountNo`.
      const fields = { ...identity(userInfo), version: ulmic.const.version, accountNo }
      return screen.ulmOpenUrl(appendQuery(item.menuUrl, fields))
    }
    case LINE_DRAWING:
      return drawLines()
  }
}
