import type { ModulePackage } from '#framework'

export const commonPackage: ModulePackage = {
  routes: [
    {
      path: '/',
      redirect: '/coHome',
      component: () => import('./src/pages/tabbar/index.vue'),
      meta: { isTabbarContainer: true },
      children: [
        {
          path: '/coHome',
          name: 'COHome',
          component: () => import('./src/pages/home/index.vue'),
          meta: { isTabbarPage: true },
        },
      ],
    },
    { path: '/coLogin', name: 'COLogin', component: () => import('./src/pages/login/index.vue'), meta: {} },
    { path: '/:pathMatch(.*)*', redirect: '/coHome', meta: {} },
  ],
  config: {
    PrefixName: 'tolvar',
    ServerPrefixName: 'tolvar-server',
  },
}
