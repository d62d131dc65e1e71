import { formatTime, toast } from '#framework'
import 'vant/lib/index.css'
import { defineAsyncComponent, type App, type Component } from 'vue'
import { ULMBaseUI } from './baseUI'
import navigation from './components/navigation/index.vue'
import textSwitch from './components/textSwitch/index.vue'
import { autoScroll, lazyImage, positionAdjust } from './directives'
import { startFrameSweep } from './frameSweep'
import { $imagePreview } from './imagePreview'
import './styles/base.css'
import './styles/marks.css'

type Loader = () => Promise<{ default: Component }>

/** Tags whose code comes with their first use. */
const onFirstUse: Record<string, Loader> = {
  TzNoData: () => import('./components/noData/index.vue'),
  TzUnauth: () => import('./components/unauth/index.vue'),
  TzMultifunctionalPicker: () => import('./components/picker/index.vue'),
  TzMultifunctionalMultPicker: () => import('./components/multPicker/index.vue'),
  TzMultilevelCheckbox: () => import('./components/multPicker/tree.vue'),
  TzMultifunctionalTimePicker: () => import('./components/timePicker/index.vue'),
  TzMultifunctionalCheckboxGroup: () => import('./components/checkboxGroup/index.vue'),
  TzMultifunctionalRadioGroup: () => import('./components/radioGroup/index.vue'),
  TzPhotoAlbum: () => import('./components/photoAlbum/index.vue'),
  TzAnnexFile: () => import('./components/annexFile/index.vue'),
  TzPreview: () => import('./components/preview/index.vue'),
  TzSignature: () => import('./components/signature/index.vue'),
  TzTimelineGroup: () => import('./components/timeline/index.vue'),
  TzDropMenu: () => import('./components/dropMenu/index.vue'),
  TzDropMenuCell: () => import('./components/dropMenu/cell.vue'),
  TzTemplateCell: () => import('./template/cell/index.vue'),
  TzTemplateCellGroup: () => import('./template/group/index.vue'),
  TzCardForm: () => import('./template/cardForm/index.vue'),
  TzPalette: () => import('./template/palette/index.vue'),
}

/** A tag whose code can't be had stays empty until it is used again. */
const loaded = (loader: Loader) =>
  defineAsyncComponent({
    loader,
    onError(_error, _retry, fail) {
      toast.fail('页面加载失败，请检查网络')
      fail()
    },
  })

export const ULMUIPlugin = {
  install(app: App) {
    app.component('TzNavigation', navigation)
    app.component('TzTextSwitch', textSwitch)
    for (const [tag, load] of Object.entries(onFirstUse)) app.component(tag, loaded(load))
    app.directive('autoScroll', autoScroll)
    app.directive('positionAdjust', positionAdjust)
    app.directive('lazyImage', lazyImage)
    Object.assign(app.config.globalProperties, { $imagePreview, ULMBaseUI, $date: formatTime })
    startFrameSweep()
  },
}

declare module 'vue' {
  interface ComponentCustomProperties {
    ULMBaseUI: typeof ULMBaseUI
    $imagePreview: typeof $imagePreview
  }
}
