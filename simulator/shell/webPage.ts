import { phone } from './phone'

export interface WebPage {
  url: string
  title?: string
  showNavigation?: '0' | '1'
  navigationBackgroundColor?: string
}

/** The shell's own web view, over the app; it answers when the user comes back. */
export function openWebPage({ url, title, showNavigation, navigationBackgroundColor }: WebPage) {
  if (!phone.opensPages) throw '无法打开网页'
  const page = document.createElement('div')
  page.className = 'phone-page'
  const bar = document.createElement('header')
  const back = document.createElement('button')
  back.textContent = '‹ 返回'
  // Without a bar of the shell, the phone's own way back is all there is.
  if (showNavigation === '1') {
    bar.append(title ?? '')
    bar.style.background = navigationBackgroundColor ?? ''
  }
  bar.prepend(back)
  const frame = document.createElement('iframe')
  frame.src = url
  // The app hides frames that are not its own.
  frame.className = 'canNotDelete'
  page.append(bar, frame)
  document.body.append(page)
  return new Promise<void>((resolve) => {
    back.onclick = () => {
      page.remove()
      resolve()
    }
  })
}
