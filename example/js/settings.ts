const given = import.meta.env

/** What the tests send to, and as whom. */
export const settings = {
  /** Beside the app, so the same script as the app's own, one folder further up. */
  shellBridge: new URL(given.VITE_SHELL_BRIDGE ?? '../bridge.js', new URL('../', location.href)).href,
  photoFolder: given.VITE_TEST_PHOTO_FOLDER ?? 'qichuan',
  picture: given.VITE_TEST_PICTURE ?? 'Documents/qichuan/sample.jpg',
  account: given.VITE_TEST_ACCOUNT ?? '',
  secondAccount: given.VITE_TEST_SECOND_ACCOUNT ?? '',
  locationServer: given.VITE_TEST_LOCATION_SERVER ?? '',
  echoService: given.VITE_TEST_ECHO ?? (given.DEV ? `${location.origin}/echo` : ''),
  authorization: given.VITE_TEST_AUTHORIZATION ?? '',
}
