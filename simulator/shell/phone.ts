import { STATION, TOWN } from '../place'

/**
 * What the simulated phone answers. Change it in the browser's console while the app runs, for instance
 * `phone.photos = 0` to cancel the camera or `phone.position.latitude = 31.2`.
 */
export const phone = {
  /** The browser's tools can pass it off as an iPhone. */
  system: /iPhone/.test(navigator.userAgent) ? 'iOS' : 'Android',
  version: '1.0.0',
  position: { latitude: TOWN[1], longitude: TOWN[0], address: STATION },
  locationAllowed: true,
  locationOn: true,
  /** Pictures taken at a time; 0 cancels. */
  photos: 1,
  /** Text of the code before the camera; empty when the user goes back. */
  code: '10023',
  /** The tag at the phone's back. */
  tag: { id: '04A2249B5C2F80', result: '10023' },
  speech: '表具外壳有轻微锈蚀，已清洁处理。',
  hasMapApp: true,
  opensPages: true,
}

declare global {
  interface Window {
    phone: typeof phone
  }
}
