import { productCodeList } from '../../constants'
import { getPanelLoading, type LOST, type NOT_OPENED } from './tenantFlags'

/** A panel as the server sends it. */
export interface HomePanel {
  panelName: string
  panelCode: string
  childList?: PanelChild[]
}

export interface PanelChild {
  panelName: string
  panelCode: string
  redirectUrl: string
  getUrlFlag?: unknown
  getUrlWay: number
  icon: string
}

export interface HomeMenuItem {
  menuIcon: string
  menuTitle: string
  menuCode: string
  menuUrl: string
  menuUrlFlag: unknown
  getUrlWay: number
}

export interface HomeMenuGroup {
  name: string
  code: string
  /** True while the product's flags are on their way. */
  isLoading: boolean | typeof NOT_OPENED | typeof LOST
  menus?: HomeMenuItem[]
}

const images = import.meta.glob<string>('../../assets/menu/*.svg', { eager: true, import: 'default' })
const imageOf = (name: string) => images[`../../assets/menu/${name}.svg`]

const toMenuItem = (child: PanelChild): HomeMenuItem => ({
  menuIcon: imageOf(child.icon) ?? imageOf('default'),
  menuTitle: child.panelName,
  menuCode: child.panelCode,
  menuUrl: child.redirectUrl,
  menuUrlFlag: child.getUrlFlag,
  getUrlWay: child.getUrlWay,
})

/** Product panels become groups of menus, those without menus are left out; other panels are a title alone. */
export function toMenuGroups(panels: HomePanel[]): HomeMenuGroup[] {
  return panels.flatMap(({ panelName: name, panelCode: code, childList }): HomeMenuGroup[] => {
    if (!productCodeList.some(({ value }) => value === code)) return [{ name, code, isLoading: false }]
    if (!childList?.length) return []
    return [{ name, code, isLoading: getPanelLoading(code), menus: childList.map(toMenuItem) }]
  })
}
