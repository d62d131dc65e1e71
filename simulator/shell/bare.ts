import './frame.css'
import { takePicture } from './camera'
import { phone } from './phone'
import { plugins } from './plugins'

/** The shell's registry for a page that isn't the app: it shows photos by their address, not through a plugin. */
export function offerPlugins() {
  const picked = async () =>
    URL.createObjectURL(await takePicture({ watermark: '', watermarkFontSize: 0, watermarkColor: '' }))
  const connection = { get: () => ({ type: navigator.onLine ? 'wifi' : 'none' }), configurable: true }
  Object.defineProperty(navigator, 'connection', connection)
  Object.assign(window, {
    phone,
    shellPlugins: {
      ...plugins,
      getphoneinfo: { getPhoneInfo: (_: unknown, ok: (info: string) => void) => ok('{"localPath":""}') },
      pickerImage: {
        pickerImage: async (ok: (answer: object) => void, fail: (message: string) => void) =>
          phone.photos ? ok({ fileList: [await picked()] }) : fail('Selection cancelled'),
      },
    },
  })
}
