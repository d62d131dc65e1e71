/*
 * Opens the map screen in a started app that draws a plain map, and checks what is shown and
 * handed on for a target with and without a position.
 */
import { ULMNavi, type NaviTarget } from '#framework'
import { startApp, until } from '#testing/kit'
import { App, setMapStandIn, ULMUIPlugin, Utils } from '#ui'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent } from 'vue'
import { plainMap } from '../../../simulator/maps'
import BDmap from './index.vue'

setMapStandIn(async () => plainMap)

/**
 * `ulmOpenPage` is called on a component, so an empty home screen lends out its own; the wait ends
 * when the map element exists.
 */
async function open(target: NaviTarget) {
  let openMap = () => {}
  const Home = defineComponent({
    created() {
      openMap = () => this.ulmOpenPage({ name: 'BDmap', params: { target } })
    },
    render: () => null,
  })
  await startApp({ root: App, screens: { Home, BDmap }, use: (app) => app.use(ULMUIPlugin) })
  openMap()
  await until(() => document.querySelector('.sim-map'))
}

test('a destination is shown under its name and handed to the map app', async () => {
  const { lng, lat } = Utils.bdEncrypt(104.0648, 30.6586)
  // The angle brackets have to appear literally, so a name that is inserted as markup fails here.
  const target = { longitude: lng, latitude: lat, name: '明湖苑 <3> 栋' }
  await open(target)
  await expect.element(page.getByText('明湖苑 <3> 栋')).toBeVisible()

  // Failing at once with this message brings up the text that `openMapApp` keeps for it.
  const hand = vi.spyOn(ULMNavi, 'baidu').mockImplementation((_to, _ok, fail) => fail?.('未下载相应地图APP'))
  await page.getByRole('button', { name: '导航' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText('未下载百度地图')).toBeVisible()
  expect(hand.mock.lastCall![0]).toEqual(target)
})

test('a destination without a position says so', async () => {
  // A latitude of 0 is enough to count as no position, although the longitude is set.
  await open({ latitude: 0, longitude: 120, name: '明湖苑' })
  await expect.element(page.getByText('未解析出定位，请手动进行导航')).toBeVisible()
  expect(document.querySelector('.tz-map-marker')).toBeNull()
})
