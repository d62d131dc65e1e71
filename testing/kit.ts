import { App, ULMUIPlugin } from '#ui'
import { defineComponent, h, reactive, type Component } from 'vue'
import { settled, startApp, type TestAppOptions } from './app'

export * from './app'

/**
 * Shows a component on a screen of a running app, with the framework's hooks and services. The properties are
 * reactive: a test changes them as a host would, and gives listeners as `onConfirm` and the like.
 */
export async function mountKit<P extends Record<string, any>>(
  component: Component,
  props: P = {} as P,
  options: TestAppOptions & { slots?: Record<string, any> } = {},
) {
  const given = reactive(props) as P
  let shown: any
  const screen = defineComponent({
    name: 'TestScreen',
    render: () =>
      h('div', { class: 'tz-screen' }, [
        h('div', { id: 'main-container' }, [
          h(component, { ...given, ref: (instance: any) => (shown = instance) }, options.slots),
        ]),
      ]),
  })
  const started = await startApp({
    ...options,
    root: App,
    screens: { TestScreen: screen, ...options.screens },
    start: '/TestScreen',
    use: (app) => app.use(ULMUIPlugin),
  })
  await settled()
  return {
    ...started,
    props: given,
    component: () => shown,
    element: document.getElementById('main-container')!,
  }
}
