import vue from '@vitejs/plugin-vue'
import Components from 'unplugin-vue-components/vite'
import type { PluginOption } from 'vite'

/**
 * Screens write the control kit's tags (`<van-button>`) as they are; the build turns each into an import, so
 * that a screen's chunk carries the controls it shows and nothing else.
 */
function controlTags(): PluginOption {
  return Components({
    dirs: [],
    dts: false,
    resolvers: [(name) => (/^Van[A-Z]/.test(name) ? { name: name.slice(3), from: 'vant' } : undefined)],
  })
}

/**
 * Vue's compiler sees which names are properties and which are computed only in a plain object; templates look for every
 * other name at run time. The wrapper serves the types alone, so the build takes it off.
 */
function plainComponents(): PluginOption {
  const wrapped = /^export default defineComponent\((\{.*^\})\)$/ms
  return {
    name: 'plain-components',
    enforce: 'pre',
    transform: (code, id) => (id.endsWith('.vue') ? code.replace(wrapped, 'export default $1') : undefined),
  }
}

export function appPlugins(): PluginOption[] {
  return [plainComponents(), vue(), controlTags()]
}

/** Prepared once at the start: a library found later would reload the page under a running test. */
export const preparedLibraries = [
  'vue',
  'vue-router',
  'vuex',
  'vant',
  '@vant/touch-emulator',
  'axios',
  'qs',
  'dayjs',
  'dompurify',
  'fflate',
  'qrcode',
  'sortablejs',
  'crypto-js',
  'socket.io-client',
  'vconsole',
  'echarts/core',
  'echarts/charts',
  'echarts/components',
  'echarts/renderers',
]
