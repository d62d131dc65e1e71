import type { App } from 'vue'
import { ULMBase } from './base'
import { ULMCARD } from './device/card'
import { ULMImage } from './device/image'
import { ULMLocation } from './device/location'
import { ULMNavi } from './device/navi'
import { ULMNFC } from './device/nfc'
import { ULMPay } from './device/pay'
import { ULMPrint } from './device/print'
import { ULMScan } from './device/scan'
import { ULMSocket } from './device/socket'
import { ULMVoice } from './device/voice'
import { setupMonitor } from './monitor'
import { ULMNet } from './net'
import { mergeHooks, SHARED_HOOKS } from './pagestack/hooks'
import { pageStackMethods, pageStackMixin } from './pagestack/mixin'
import { followRouter } from './pagestack/moves'
import { readStack } from './pagestack/stack'
import { createUlmic, type InstallOptions } from './runtime'
import { setWxStep, startUp } from './startup'
import { ULMStorage } from './storage'
import { ULMStore } from './store/ulmic'
import { ULMUtility } from './utility'

const services = {
  ULMBase,
  ULMUtility,
  ULMLocation,
  ULMScan,
  ULMStorage,
  ULMNet,
  ULMPay,
  ULMSocket,
  ULMImage,
  ULMPrint,
  ULMNFC,
  ULMNavi,
  ULMCARD,
  ULMVoice,
}

export type Services = typeof services

/** The framework's install step: once, by the app entry, before the root component exists. */
export const ULMPlugin = {
  install(app: App, options: InstallOptions) {
    const { store } = createUlmic(options)
    readStack()
    store.registerModule('ulmic', ULMStore)
    followRouter()
    startUp()
    Object.assign(app.config.globalProperties, services, pageStackMethods)
    setupMonitor(app)
    for (const hook of SHARED_HOOKS) app.config.optionMergeStrategies[hook] = mergeHooks
    app.mixin(pageStackMixin)
  },
  setCommonWxPromiseFunc: setWxStep,
}
