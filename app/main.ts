/*
 * Joins the feature packages into one Vue app and starts it. Hosts, outside services and settings
 * are handed over first; then the joined configs, store modules and routes go into the store, the
 * router and the framework's plugin. The app is mounted once the router has resolved its first
 * address. If that fails, the user gets a message and the page loads again.
 */
import {
  DEVICE_WIDE,
  fetchAhead,
  setHosts,
  setOutsideServices,
  ULMNet,
  ULMPlugin,
  ULMStorage,
} from '#framework'
import { commonPackage, setCommonSettings, setDataModels } from '#common'
import { engineeringPackage } from '#engineering'
import { inspectionPackage } from '#inspection'
import { meterReadPackage } from '#meter-read'
import { patrolPackage } from '#patrol'
import { securityCheckPackage } from '#security-check'
import { App, tell, ULMUIPlugin } from '#ui'
import { setProductSettings } from '#shared'
import { workorderPackage } from '#workorder'
import { createApp } from 'vue'
import { createRouter, createWebHashHistory, type RouterHistory } from 'vue-router'
import { createStore } from 'vuex'
import { addCommonParams, joinPackages } from './packages'
import { common, developUrl, env, hosts, outside, products } from './settings'
import { setTheme } from './theme'

/** In the order of registration: of two routes with one name the first package's serves both. */
const packages = [
  commonPackage,
  workorderPackage,
  securityCheckPackage,
  meterReadPackage,
  patrolPackage,
  engineeringPackage,
  inspectionPackage,
]

/** In a browser, a fresh start without a login shows the login at once, not after the home screen's code. */
function firstAddress(history: RouterHistory) {
  if (env.platform !== 'web' || history.location !== '/') return
  ULMStorage.getSavedValue('opId', (opId) => opId || history.replace('/coLogin'), DEVICE_WIDE)
}

async function start() {
  if (import.meta.env.DEV || import.meta.env.MODE === 'lab') {
    // The lab package goes in last, before the packages are joined, so its routes lose against
    // equal names in the real ones. The import stands inside the condition so that a production
    // build can leave the simulator out.
    packages.push((await import('../simulator/lab')).labPackage)
    if (['app', 'pos'].includes(env.platform)) (await import('../simulator/shell')).openShell()
  }

  ULMNet.setCommonParamsFunc(addCommonParams)
  setHosts(hosts)
  setOutsideServices(outside)
  setCommonSettings(common)
  setProductSettings(products)

  const { configs, modules, dataModels, routes } = joinPackages(packages, developUrl)
  setDataModels(dataModels)
  const store = createStore({ modules })
  const history = createWebHashHistory()
  const router = createRouter({ history, routes })

  const app = createApp(App)
  app.use(store)
  app.use(ULMPlugin, {
    store,
    router,
    configs,
    loginConfig: { forceLogin: true, loginPageName: 'COLogin', uniqueKey: 'opId' },
    env,
  })
  app.use(ULMUIPlugin)
  // Must come before the router is installed, because installing it starts the navigation to
  // whatever address the history holds by then.
  firstAddress(history)
  app.use(router)
  setTheme(env.tenantId)

  try {
    // Rejects when the first navigation fails, for instance because the code of a lazily loaded
    // screen can't be fetched.
    await router.isReady()
  } catch (error) {
    console.error(error)
    // The way to the first screen stays as it was until its code arrives.
    await tell({ message: '页面加载失败，请检查网络', confirmButtonText: '重试' })
    // The return keeps the mounting below from running on a page that is about to go away.
    return window.location.reload()
  }
  app.mount('#app')
  if (import.meta.env.PROD) fetchAhead(router)
}

start()
