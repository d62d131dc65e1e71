import { later } from '#framework'
import { defineAsyncComponent, defineComponent, h, ref, type AsyncComponentLoader } from 'vue'
import loadState from './components/loadState/index.vue'

/**
 * A component whose code comes with its first use. While that takes long, or when it can't be had, its place says
 * so; a tap asks again, and so does the next opening.
 */
export function onFirstUse(loader: AsyncComponentLoader) {
  const isFailed = ref(false)
  let ask = () => {}
  const askAgain = () => {
    isFailed.value = false
    ask()
  }
  return defineAsyncComponent({
    loader: later(loader),
    onError(error, retry) {
      console.log('组件加载失败：', error.message)
      ask = retry
      isFailed.value = true
    },
    loadingComponent: defineComponent({
      inheritAttrs: false,
      created() {
        if (isFailed.value) askAgain()
      },
      render() {
        // A menu that is closed has nothing to say.
        if (this.$attrs.value === false) return null
        return h(loadState, { isFailed: isFailed.value, onRetry: askAgain })
      },
    }),
  })
}
