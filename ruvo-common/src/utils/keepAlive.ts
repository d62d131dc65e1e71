import { DEVICE_WIDE, shellPlugin, ulmic, ULMStorage, ULMUtility } from '#framework'

const ANDROID = 1
const IPHONE = 2

/** Keeps the phone from ending the app: Android has a service for it, an iPhone spares what asks for its place. */
export function keepAlive(isOn: boolean, ok?: () => void, fail?: () => void) {
  const phone = ulmic.runtime.env.platform === 'app' && ulmic.const.clientType
  if (phone === ANDROID) return ULMUtility.keepAppAlive(isOn ? 'true' : 'false', ok, fail)
  if (phone !== IPHONE) return fail?.()
  try {
    shellPlugin('geolocation_new')[isOn ? 'startLoopLocation' : 'endLoopLocation'](ok, fail, {})
  } catch (error) {
    console.log(error)
    fail?.()
  }
}

/** Applies the choice that the user made in the settings. */
export function checkKeeplive() {
  ULMStorage.getSavedValue('keeplive', (isOn) => isOn === true && keepAlive(true), DEVICE_WIDE)
}
