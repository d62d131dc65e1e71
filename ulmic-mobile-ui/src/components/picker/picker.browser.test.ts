/*
 * Checks the picker by what stands in the middle of its wheels and by what it reports on 确定.
 * `show` mounts it and gives `confirmed`, which presses the button and returns the labels of the
 * reported path, to be compared with `inTheMiddle`. Gestures are sent as real touches where the
 * gliding matters, and as plain events where the wheel must be kept from turning.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import type { TemplateOption } from '../../types'
import picker from './index.vue'

const list = (...labels: string[]): TemplateOption[] => labels.map((label) => ({ label, value: label }))

/**
 * Both enabled areas have a child 其他 with the same value, so a change of area can keep it; 老城 is
 * disabled and must not appear, nor what lies under it.
 */
const areas: TemplateOption[] = [
  { label: '城东', value: 'E', children: list('钟楼街', '其他') },
  { label: '城西', value: 'W', children: list('滨河路', '其他') },
  { label: '老城', value: 'O', disabled: true, children: list('鼓楼') },
]

async function show(props: Record<string, any>) {
  const onConfirm = vi.fn()
  const shown = await mountKit<Record<string, any>>(picker, { onConfirm, ...props })
  const confirmed = async () => {
    // Forgets earlier reports, so that `calls[0]` below is the one this tap brings.
    onConfirm.mockClear()
    await page.getByRole('button', { name: '确定' }).click()
    await until(() => onConfirm.mock.calls.length, 'confirm')
    return (onConfirm.mock.calls[0][0] as TemplateOption[]).map(({ label }) => label)
  }
  return { ...shown, onConfirm, confirmed }
}

/** The labels between the two lines. */
const inTheMiddle = () =>
  [...document.querySelectorAll('.tz-wheel')].map((wheel) => {
    // Asks the page what lies at the centre of each wheel, so a wheel that is chosen in the data
    // but not turned there is noticed. The whole stack of elements is searched, as something else
    // may lie over the row.
    const { left, top, width, height } = wheel.getBoundingClientRect()
    const row = document
      .elementsFromPoint(left + width / 2, top + height / 2)
      .find(({ tagName }) => tagName === 'LI')
    return row?.textContent
  })

/** A quick stroke of the thumb over the element. */
async function swipe(element: Element, distance: number) {
  // The finger starts 10 pixels above the lower edge, which leaves room for an upward stroke, that
  // is a negative distance. `touchEnd` is sent with no points, since the finger has left the
  // screen.
  const { left, top, width, height } = element.getBoundingClientRect()
  const touch = (type: string, moved?: number) => {
    const point = { x: left + width / 2, y: top + height - 10 + (moved ?? 0) }
    return cdp().send('Input.dispatchTouchEvent', {
      type,
      touchPoints: moved === undefined ? [] : [point],
    } as any)
  }
  await touch('touchStart', 0)
  // Ten steps without a pause, for -190 pixels 19 upward in each, so the finger is still moving
  // when it lifts and the wheel glides on.
  for (let step = 1; step <= 10; step++) await touch('touchMove', (distance * step) / 10)
  await touch('touchEnd')
}

test('opens on the stored path; a tap on a row brings its children, on the value shown before', async () => {
  const { confirmed } = await show({ dataSource: areas, value: [areas[0], areas[0].children![1]] })
  expect(inTheMiddle()).toEqual(['城东', '其他'])
  expect(document.body.textContent).not.toContain('老城')
  await page.getByText('城西').click()
  // The second wheel stood on 其他, which 城西 has too, so it stays there instead of going to the
  // first child 滨河路.
  await until(() => inTheMiddle().join() === '城西,其他')
  expect(await confirmed()).toEqual(['城西', '其他'])
})

test('a wheel that still glides under the thumb is reported where it stops', async () => {
  const { confirmed } = await show({
    dataSource: list(...Array.from({ length: 1000 }, (_, at) => `${at} 号`)),
  })
  await swipe(document.querySelector('.tz-wheel')!, -190)
  // Confirms while the wheel may still glide. The reported row must be the one shown now and still
  // be the one shown 300 ms later.
  const reported = await confirmed()
  expect(reported).not.toEqual(['0 号'])
  expect(reported).toEqual(inTheMiddle())
  await settled(300)
  expect(reported).toEqual(inTheMiddle())
})

test('the row that was tapped last is chosen though the phone is too busy to turn the wheel to it', async () => {
  const { confirmed } = await show({ dataSource: list('铝塑管', '波纹管') })
  // The second round starts on 波纹管, left by the first: it taps away from that row and back to it,
  // so the last tap names the row where the wheel already stands.
  for (const taps of [['波纹管'], ['铝塑管', '波纹管']]) {
    // Makes `scrollTo` do nothing during the taps, as if the phone never got round to the turning.
    // The wheel must reach the tapped row nevertheless.
    const glide = vi.spyOn(Element.prototype, 'scrollTo').mockImplementation(() => {})
    for (const name of taps) {
      const row = page.getByText(name).element() as HTMLElement
      row.dispatchEvent(new Event('touchend', { bubbles: true }))
      row.click()
    }
    await settled(200)
    glide.mockRestore()
    expect(inTheMiddle()).toEqual(taps.slice(-1))
    expect(await confirmed()).toEqual(taps.slice(-1))
  }
})

test('of two options with one value the tapped one is chosen', async () => {
  const twins = [
    { label: '张伟（抄表）', value: 7 },
    { label: '张伟（安检）', value: 7 },
  ]
  const { confirmed } = await show({ dataSource: twins })
  await page.getByText('张伟（安检）').click()
  // Only the label tells the twins apart; a lookup by the value 7 would find the first one.
  expect(await confirmed()).toEqual(['张伟（安检）'])
})

test('a search keeps the way to what it finds, and ends with the choice', async () => {
  const { confirmed } = await show({ dataSource: areas, showSearchbar: true })
  const field = page.getByPlaceholder('请输入搜索值')
  await field.fill('滨河')
  // Typing alone filters nothing; the wheels change when 搜索 or Enter is pressed.
  expect(inTheMiddle()).toEqual(['城东', '钟楼街'])
  await page.getByRole('button', { name: '搜索' }).click()
  await until(() => inTheMiddle().join() === '城西,滨河路')
  // Nor does it lead to a branch that is disabled.
  await field.fill('鼓楼')
  await userEvent.keyboard('{Enter}')
  // 鼓楼 exists only under the disabled 老城, so no option is left and the wheel shows its 请选择 row.
  await until(() => inTheMiddle().join() === '请选择')
  await field.fill('滨河')
  await userEvent.keyboard('{Enter}')
  await settled()
  expect(await confirmed()).toEqual(['城西', '滨河路'])
  // The confirmation empties the field and brings the full tree back, with the wheels still on the
  // choice.
  await until(() => inTheMiddle().join() === '城西,滨河路')
  expect((field.element() as HTMLInputElement).value).toBe('')
})

test('a typed value becomes the last option, is reported, and comes back into its field', async () => {
  const { confirmed, onConfirm, props, element } = await show({
    dataSource: list('铝塑管', '波纹管'),
    showInputbar: true,
    pickerShow: true,
    value: [] as TemplateOption[],
  })
  await page.getByText('请输入', { exact: true }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // Confirming an empty field brings the message instead of a report, and puts the focus into the
  // field, so the keyboard input below lands there without a click.
  await until(() => document.querySelector('.van-toast')?.textContent === '请输入')
  expect(onConfirm).not.toHaveBeenCalled()
  const field = page.getByPlaceholder('请输入')
  await until(() => document.activeElement === field.element(), 'focus')
  await userEvent.keyboard('橡胶管')
  expect(await confirmed()).toEqual(['橡胶管'])

  // The new value arrives while the picker is closed and has no layout, so the wheel cannot be
  // turned yet. On opening, 软管 must stand in the middle and in the field, though `dataSource` does
  // not have it.
  props.value = [{ label: '软管', value: '软管' }]
  props.pickerShow = false
  element.style.display = 'none'
  await settled()
  element.style.display = ''
  props.pickerShow = true
  await until(() => inTheMiddle().join() === '软管')
  expect((field.element() as HTMLInputElement).value).toBe('软管')
})

test('without a choice it says so and stays; 清空 reports the empty path at once', async () => {
  const onConfirm = vi.fn()
  await mountKit(picker, { dataSource: [{ label: '停用', value: 1, disabled: true }], onConfirm })
  await page.getByRole('button', { name: '确定' }).click()
  await until(() => document.querySelector('.van-toast')?.textContent === '请选择')
  expect(onConfirm).not.toHaveBeenCalled()
  await page.getByRole('button', { name: '清空' }).click()
  // One call with one argument, the empty list.
  expect(onConfirm.mock.calls).toEqual([[[]]])
})
