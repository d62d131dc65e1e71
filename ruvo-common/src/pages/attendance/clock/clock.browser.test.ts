/*
 * Runs the clock-in screen against a faked location and a faked server, both of which answer at
 * once. The server's answer already holds a start of work, so the next clock-in is an end, type 2.
 * The requests to the sign address are collected, and the tests judge by them and by what the page
 * shows. Each test restores the fakes at its end.
 */
import { ULMLocation, ULMNet } from '#framework'
import { App, ULMUIPlugin } from '#ui'
import { mountKit, settled, startApp, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import clock, { newClockItem } from './index.vue'

/**
 * Sent under type 1: the work has begun and not ended.
 */
const start = { signTime: '2024-01-05 08:30:00', photoList: '', remark: '', address: '' }

/** The record page of a security check, and the clock-in that it asks for. */
const record = defineComponent({ render: () => h('main', '安检记录') })
/**
 * Opened without parameters, `from` becomes the text "undefined", not an empty one.
 */
const attendance = defineComponent({
  data: () => ({ item: newClockItem() }),
  render() {
    return h(clock, { value: this.item, from: String(this.$route.params.from) })
  },
})

test('a clock-in that a record waits for returns to it', async () => {
  vi.spyOn(ULMLocation, 'getLocation').mockImplementation((ok) => ok?.(31, 121, '滨河路18号'))
  const sent: any[] = []
  // Every request gets the same answer, and the callbacks run in the order before, complete,
  // success.
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((options, success) => {
    if (options.url === '/tolvar/user/sign') sent.push(options.params)
    const result = { signDetailMap: { 1: start } }
    const response = { responseCode: '100000', message: '', result }
    options.before?.()
    options.complete?.(response)
    success?.(response)
  })
  const { ulmic } = await startApp({
    root: App,
    screens: { record, attendance },
    use: (app) => app.use(ULMUIPlugin),
  })
  ulmic.rootView!.ulmOpenPage({ name: 'attendance', params: { from: 'safecheck' } })
  const button = await until(() => document.querySelector<HTMLElement>('.tz-footer button'), 'the button')
  // The record has to be gone before the tap. Otherwise the later wait for `main` could end at
  // once, on the page that was there from the start.
  await until(() => !document.querySelector('main'), 'the clock-in alone')
  await settled()
  button.click()
  await until(() => document.querySelector('main'), 'the record')
  // The latitude is the first number that the location gives, the longitude the second.
  expect(JSON.parse(sent[0].reqJson)).toMatchObject({ signType: 2, address: '滨河路18号', lat: 31, lng: 121 })
  expect(document.body.textContent).not.toContain('打卡成功')
  vi.restoreAllMocks()
})

// The empty address must not keep the search going: the place counts as found and the loading sign
// goes away.
test('a place without an address is found all the same', async () => {
  vi.spyOn(ULMLocation, 'getLocation').mockImplementation((ok) => ok?.(31, 121, ''))
  await startApp({ root: App, screens: { attendance }, use: (app) => app.use(ULMUIPlugin) })
  await until(() => document.body.textContent!.includes('已定位'))
  await until(() => !document.querySelector('.van-loading'), 'the end of the search')
  vi.restoreAllMocks()
})

test('a clock-in whose answer got lost with the app is found again, and the next one ends the work', async () => {
  const sent: any[] = []
  vi.spyOn(ULMLocation, 'getLocation').mockImplementation((ok) => ok?.(31, 121, '滨河路18号'))
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((options, success) => {
    if (options.url === '/tolvar/user/sign') sent.push(JSON.parse((options.params as any).reqJson).signType)
    success?.({ responseCode: '100000', message: '', result: { signDetailMap: { 1: start } } })
  })
  // The attempt began at 08:29:58, two seconds before the server's record of 08:30:00, so that
  // record is taken for its result.
  const value = { photoList: [], remark: '门岗', attempt: { since: Date.parse('2024-01-05T08:29:58') } }
  await mountKit(clock, { value })
  // The emptied remark shows that the old attempt is over and the form has started afresh.
  await until(() => !value.remark, 'a new clock-in')
  const button = document.querySelector<HTMLElement>('.tz-footer button')!
  button.click()
  await until(() => document.body.textContent!.includes('打卡成功'), 'the answer')
  await settled()
  button.click()
  await settled()
  // A single 2 also proves that the found clock-in wasn't sent again as a 1.
  expect(sent, 'a double tap clocks in once').toEqual([2])
  vi.restoreAllMocks()
})
