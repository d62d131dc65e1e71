/** What the tests send to, and as whom: samples, since this page ships beside the app. */
export const settings = {
  /** Beside the app, so the same script as the app's own, one folder further up. */
  shellBridge: new URL(import.meta.env.VITE_SHELL_BRIDGE ?? '../bridge.js', new URL('../', location.href))
    .href,
  photoFolder: import.meta.env.VITE_TEST_PHOTO_FOLDER ?? 'qichuan',
  picture: import.meta.env.VITE_TEST_PICTURE ?? 'Documents/qichuan/sample.jpg',
  account: import.meta.env.VITE_TEST_ACCOUNT ?? '',
  secondAccount: import.meta.env.VITE_TEST_SECOND_ACCOUNT ?? '',
  locationServer: import.meta.env.VITE_TEST_LOCATION_SERVER ?? '',
  echoService: import.meta.env.VITE_TEST_ECHO ?? (import.meta.env.DEV ? `${location.origin}/echo` : ''),
  authorization: import.meta.env.VITE_TEST_AUTHORIZATION ?? '',
}
