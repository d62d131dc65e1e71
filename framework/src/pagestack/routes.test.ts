import { expect, test } from 'vitest'
import { screenRoutes } from './routes'

test('screens are found by their folders; one that is still to come has no route', () => {
  const map = async () => ({})
  const routes = screenRoutes(
    [
      ['COIOTMap', '地图显示', 'iot/map'],
      ['samplingNotes', '抽检记录', 'notes'],
      ['SCCountDetai', '统计详情', 'countDetail', '/scCountDetail'],
      ['WOPurchase', '购物车', 'purchase'],
    ],
    {
      './pages/iot/map/index.vue': map,
      './pages/notes/index.vue': map,
      './pages/countDetail/index.vue': map,
    },
  )
  expect(routes).toEqual([
    { name: 'COIOTMap', path: '/coIOTMap', component: map, meta: { title: '地图显示' } },
    { name: 'samplingNotes', path: '/samplingNotes', component: map, meta: { title: '抽检记录' } },
    { name: 'SCCountDetai', path: '/scCountDetail', component: map, meta: { title: '统计详情' } },
  ])
})
