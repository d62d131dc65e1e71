import { TOWN } from '../../place.ts'
import { SimAnswer, SimPage, type SimServer } from '../types.ts'

/** An address somewhere in the town, the same at every question. */
function placeOf(address: string) {
  const spread = [...address].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 10_000, 7)
  return {
    lng: TOWN[0] + ((spread % 100) - 50) / 5000,
    lat: TOWN[1] + (Math.floor(spread / 100) - 50) / 5000,
  }
}

const viewer = (address: string) => `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<p style="margin: 24px; font: 16px/1.6 sans-serif">${address.replace(/</g, '&lt;')} 的内容</p>`

/** What the device services ask: push messages, speech, updates, and the map service's own address look-up. */
export const server: SimServer = () => ({
  '/tolvar/push/front/register': () => null,
  '/tolvar/push/front/delete': () => null,
  '/tolvar/speech/getToken': () => ({ appId: 'simulator', token: String(Date.now()) }),
  '/tolvar/version/app': () => null,
  '/tolvar/mobile/callPhoneFow/save': () => null,
  '/officeViewer': ({ params }) => new SimPage(viewer(params.src ?? '')),
  '/echo': ({ path, params }) => new SimAnswer({ url: path, args: params }),
  '/geocoder/v2/': ({ params: { address = '' } }) =>
    new SimAnswer(address.length < 4 ? { status: 1 } : { status: 0, result: { location: placeOf(address) } }),
})
