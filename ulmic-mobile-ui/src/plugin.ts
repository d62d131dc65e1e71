/*
 * Installs the kit in a Vue app: components, directives and the helpers that templates reach by
 * name. Navigation and text switch come along with the plugin itself, while the tags in the table
 * fetch their code when they are first drawn, by way of `onFirstUse`, which also shows when that
 * fails. Installing also calls `startFrameSweep` and `followTaps`, which aren't bound to the app
 * that is passed in.
 */
import { formatTime } from '#framework'
import 'vant/lib/index.css'
import type { App, Component } from 'vue'
import { ULMBaseUI } from './baseUI'
import navigation from './components/navigation/index.vue'
import textSwitch from './components/textSwitch/index.vue'
import { autoScroll, lazyImage, positionAdjust } from './directives'
import { startFrameSweep } from './frameSweep'
import { $imagePreview } from './imagePreview'
import { onFirstUse } from './onFirstUse'
import { followTaps } from './sending/workSign'
import './styles/base.css'
import './styles/marks.css'

type Loader = () => Promise<{ default: Component }>

/**
 * The keys are the tags that templates write, so a renamed one is no longer found there. Each
 * value is a function: an `import()` outside of one would fetch its code as soon as the plugin is
 * loaded.
 */
const lazyTags: Record<string, Loader> = {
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

export const ULMUIPlugin = {
  install(app: App) {
    app.component('TzNavigation', navigation)
    app.component('TzTextSwitch', textSwitch)
    // Each tag gets a wrapper of its own, and with it its own failed state: a part that can't be
    // fetched doesn't mark the others.
    for (const [tag, load] of Object.entries(lazyTags)) app.component(tag, onFirstUse(load))
    app.directive('autoScroll', autoScroll)
    app.directive('positionAdjust', positionAdjust)
    app.directive('lazyImage', lazyImage)
    Object.assign(app.config.globalProperties, { $imagePreview, ULMBaseUI, $date: formatTime })
    startFrameSweep()
    followTaps()
  },
}

/**
 * Types only; the values are put in place by `install`, and the names have to agree with those
 * there.
 */
declare module 'vue' {
  interface ComponentCustomProperties {
    ULMBaseUI: typeof ULMBaseUI
    $imagePreview: typeof $imagePreview
  }
}
