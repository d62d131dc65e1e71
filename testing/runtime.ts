/*
 * Supplies the stores that tests need. `makeStore` builds the base store, and `startRuntime` adds
 * the framework's own module and sets up the runtime without mounting an app.
 */
import { makeModule, ulmic } from '#framework'
import type { Router } from 'vue-router'
import { createStore } from 'vuex'
import { createUlmic, type InstallOptions } from '../framework/src/runtime'
import { ULMStore } from '../framework/src/store/ulmic'

/**
 * Makes a new store on each call, so that state does not leak between tests.
 */
export const makeStore = () =>
  createStore({
    modules: {
      tolvar: makeModule({
        userInfo: { mutation: 'APP_USERINFO', initial: () => ({}) as any },
        tenantInfo: { mutation: 'TENANT_INFO', initial: () => ({}) as any },
        tenantFlag: { mutation: 'TENANT_FLAG', initial: () => ({}) as any },
      }),
    },
  })

/** What plain functions read of a running app, without one: they are tested in Node. */
export function startRuntime(options: Pick<InstallOptions, 'configs' | 'env'> = {}) {
  const store = makeStore()
  store.registerModule('ulmic', ULMStore)
  // The router is an empty object, so code under test must not navigate.
  createUlmic({ store, router: {} as Router, ...options })
  return ulmic
}
