import type { App } from 'vue'
import { ULMBase } from './base'
import { setupMonitor } from './monitor'
import { ULMNet } from './net'
import { followRouter } from './pagestack/guard'
import { mergeHooks, pageStackMethods, pageStackMixin } from './pagestack/mixin'
import { readStack } from './pagestack/stack'
import { createUlmic, type InstallOptions } from './runtime'
import { setWxStep, startUp } from './startup'
import { ULMStorage } from './storage'
import { ULMStore } from './store/ulmic'
import { ULMUtility } from './utility'

const services = {
  ULMBase,
  ULMUtility,
  ULMStorage,
  ULMNet,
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
    app.config.optionMergeStrategies.ulmReady = mergeHooks
    app.config.optionMergeStrategies.ulmShow = mergeHooks
    app.mixin(pageStackMixin)
  },
  setCommonWxPromiseFunc: setWxStep,
}
