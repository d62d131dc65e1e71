import './frame.css'
import { phone } from './phone'
import { plugins } from './plugins'

/** What the shell's web view adds to its user agent. */
const MARK = 'tarsel-web-app'

const tell = (target: EventTarget, event: string) => () => target.dispatchEvent(new Event(event))

/** The phone's own controls, beside the app: its back button and its status bar. */
function addFrame() {
  const frame = document.createElement('div')
  frame.className = 'phone-frame'
  const addButton = (text: string, title: string, act: () => void) => {
    const button = document.createElement('button')
    Object.assign(button, { textContent: text, title, onclick: act })
    frame.append(button)
  }
  addButton('⤒', '点按状态栏', tell(window, 'statusTap'))
  addButton('◁', '手机返回键', tell(document, 'backbutton'))
  document.body.append(frame)
}

/** The device is ready once the app listens for it: when the app has made its runtime object. */
function makeReady() {
  const timer = setInterval(() => {
    if (!window.ulmic) return
    clearInterval(timer)
    tell(document, 'deviceready')()
  }, 20)
}

/** Lets an app built for the phone shell run in this browser. */
export function openShell() {
  const agent = `${navigator.userAgent} ${phone.system} ${MARK}`
  Object.defineProperty(navigator, 'userAgent', { value: agent, configurable: true })
  Object.assign(window, { phone, shellPlugins: plugins })
  plugins.nativecache.put({ key: ['deviceToken'], value: ['"simulated-phone"'], type: '0' })
  addFrame()
  makeReady()
}
