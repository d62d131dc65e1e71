/*
 * Checks choosing, clearing and free text in the radio group. `show` mounts it with a host that
 * stores each report as the new value and returns the list of `reports`, while `chosen` reads from
 * the page which entry is marked. Both are needed, because an emptied text reports '' and still
 * keeps its mark.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { reactive } from 'vue'
import type { TemplateOption } from '../../types'
import radioGroup from './index.vue'

const options: TemplateOption[] = [
  { label: '近一年', value: 1 },
  { label: '全部数据', value: 0 },
]

/** The host stores every report, as forms do. */
async function show(props: Record<string, any>) {
  const told = vi.fn()
  // Reactive, so that a value stored by `onChange` or changed by a test reaches the mounted group.
  const given: Record<string, any> = reactive({
    dataSource: options,
    ...props,
    onChange(value: string | number) {
      told(value)
      given.value = value
    },
  })
  await mountKit(radioGroup, given)
  await settled()
  return { given, reports: () => told.mock.calls.map(([value]) => value) }
}

/**
 * The position of the marked entry, or -1 for none. With the two `options`, the text entry is
 * number 2.
 */
const chosen = () =>
  page
    .getByRole('radio')
    .elements()
    .findIndex((radio) => radio.getAttribute('aria-checked') === 'true')

test('a tap chooses, a second one clears; 0 is a value, and 1 is not "1"', async () => {
  const { given, reports } = await show({ value: 0 })
  expect(chosen()).toBe(1)
  await page.getByText('全部数据').click()
  await page.getByText('近一年').click()
  // The stored 0 is reported before any tap. The tap on the chosen entry then clears it with '',
  // and the next one chooses 1.
  expect(reports()).toEqual([0, '', 1])
  given.value = '1'
  await settled()
  expect(chosen()).toBe(-1)
  given.disabled = true
  // `force` skips the wait for the entry to become enabled, so the tap is really tried.
  await page.getByText('近一年').click({ force: true })
  expect(given.value).toBe('1')
})

test('a typed text stays the choice while it is emptied, until its mark is tapped', async () => {
  const { reports } = await show({ value: 'ab', showInputbar: true })
  const field = page.getByPlaceholder('请输入')
  await userEvent.click(field)
  await userEvent.keyboard('{End}c{Backspace}{Backspace}{Backspace}')
  expect(chosen()).toBe(2)
  await userEvent.keyboard('d')
  // One report for each key: "c" gives abc, three backspaces lead to the empty text, and the mark
  // stays on the entry until "d" follows.
  expect(reports()).toEqual(['ab', 'abc', 'ab', 'a', '', 'd'])
  const mark = page.getByRole('radio').last()
  await userEvent.keyboard('{Backspace}')
  // Aims near the left edge, at the mark and not at the text field beside it. The text is empty,
  // so the second tap below has nothing to choose.
  await mark.click({ position: { x: 8, y: 20 }, force: true })
  expect(chosen()).toBe(-1)
  await mark.click({ position: { x: 8, y: 20 }, force: true })
  expect(chosen()).toBe(-1)
})
