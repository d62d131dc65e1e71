/*
 * Checks in a browser how packages are joined and what is added to a request's parameters. The
 * first test joins two tiny packages directly; the second starts an app for each environment,
 * since the parameters are read from the running app's state.
 */
import { ulmic, type ModulePackage } from '#framework'
import { startApp } from '#testing'
import { expect, test } from 'vitest'
import { addCommonParams, joinPackages } from './packages'

const screen = { template: '' }
const make = (PrefixName: string, routes: ModulePackage['routes']): ModulePackage => ({
  routes,
  config: { PrefixName, ServerPrefixName: `${PrefixName}-server` },
})

test('packages join into one app: every route names its package, the first of two equal routes serves both', () => {
  // Makes a new route for each package: joinPackages stamps even a route that it then drops, so
  // one shared object would end up with 'two' in its meta.
  const map = () => ({ path: '/bdmap', name: 'BDmap', component: screen, meta: {} })
  const tabs = {
    path: '/',
    component: screen,
    meta: { isTabbarContainer: true },
    children: [{ path: '/home', component: screen, meta: { isTabbarPage: true } }],
  }
  const { routes, configs } = joinPackages([make('one', [tabs, map()]), make('two', [map()])], 'http://local')
  expect(routes.map(({ meta }) => meta?.PrefixName)).toEqual(['one', 'one'])
  expect(routes[0].children![0].meta).toEqual({ isTabbarPage: true, PrefixName: 'one' })
  // 'workorder' comes from joinPackages itself, which adds that config after those of the
  // packages.
  expect(Object.keys(configs)).toEqual(['one', 'two', 'workorder'])
  expect(configs.two.DevelopURL).toBe('http://local')
})

test('every request tells who asks, and from what kind of build', async () => {
  const channel = async (env: object) => {
    await startApp({ screens: { Home: { render: () => null } }, env })
    const params: Record<string, any> = { own: 1 }
    addCommonParams(params)
    return params
  }
  expect(await channel({ platform: 'web' })).toMatchObject({ own: 1, channelType: 3, accountNo: '' })
  ulmic.store.commit('ulmic/ULMIC_OP_ID', '8001')
  const params: Record<string, any> = {}
  addCommonParams(params)
  expect(params.accountNo).toBe('8001')
  // A development build counts before the platform: the same 'web' that gave 3 above gives 1 here.
  expect(await channel({ platform: 'web', isDev: true })).toMatchObject({ channelType: 1, accountType: 1 })
})
