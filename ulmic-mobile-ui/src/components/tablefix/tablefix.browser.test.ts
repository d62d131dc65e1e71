/*
 * Checks how columns share a width, first as plain arithmetic and then in a table drawn by the
 * browser. The drawn tests read positions and scroll offsets, so they depend on the real layout.
 * They wait with `until` wherever the table needs time to measure, move or draw.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test } from 'vitest'
import tablefix from './index.vue'
import { spreadWidths } from './widths'

// In 375 pixels two columns of 100 leave 175 over: 87 for each, and the odd pixel goes to the
// last, giving 187 and 188. A box that is too narrow, or no columns, gives the widths back
// unchanged.
test.each([
  [[100, 100], 375, [187, 188]],
  [[100, 100, 100, 100, 100], 507, [101, 101, 101, 101, 103]],
  [[100, 50], 120, [100, 50]],
  [[], 100, []],
])('columns of %o in %i pixels', (widths, box, spread) => expect(spreadWidths(widths, box)).toEqual(spread))

const letters = ['a', 'b', 'c', 'd', 'e']
const options = letters.map((field) => ({ field, title: field.toUpperCase() }))
const rows = (count: number) =>
  Array.from({ length: count }, (_, line) =>
    Object.fromEntries(letters.map((letter) => [letter, `${letter}${line}`])),
  )

/**
 * Whether each arrow is shown, the previous one first: `[false, true]` is the left end.
 */
const arrows = (element: HTMLElement) =>
  [...element.querySelectorAll<HTMLElement>('button')].map((arrow) => arrow.style.display !== 'none')

test('turns over column by column beside the fixed one, and keeps its titles in sight', async () => {
  const { element, props } = await mountKit(tablefix, { data: rows(200), options })
  const scroller = element.querySelector<HTMLElement>('.tz-table__scroller')!
  const [previous, next] = element.querySelectorAll('button')
  const cell = (text: string) =>
    [...element.querySelectorAll('th, td')].find(({ textContent }) => textContent === text)!
  await until(() => arrows(element)[1])
  expect(arrows(element)).toEqual([false, true])

  /** A tap counts for nothing while the columns still move. */
  const turnTo = (left: number, arrow: HTMLElement) =>
    until(() => scroller.scrollLeft === left || void arrow.click())
  await turnTo(100, next)
  await until(() => arrows(element).every(Boolean))
  // Five columns of 100 in 375 pixels can move by 125 at most, so the second turn ends there and
  // not at 200.
  await turnTo(125, next)
  await until(() => !arrows(element)[1])
  expect(cell('a0').getBoundingClientRect().left).toBe(0)
  // Going back stops where a column begins, not a full 100 before 125.
  await turnTo(100, previous)

  // As tall as its place, it scrolls by itself.
  expect(element.scrollHeight).toBe(element.clientHeight)
  scroller.scrollTop = 500
  await settled()
  expect(cell('A').getBoundingClientRect().top).toBe(element.getBoundingClientRect().top)
  // A longer text may make its row taller, which must not move what the user is looking at.
  props.data[59].b = 'a long answer that needs another line'
  await settled(100)
  expect(scroller.scrollTop).toBe(500)

  // Rows are drawn as they are needed, all of them in the end.
  expect(cell('a199')).toBeUndefined()
  // The height is read on each try, since it may change while rows are being drawn.
  await until(() => {
    scroller.scrollTop = scroller.scrollHeight
    return cell('a199')
  })
})

test('fills a wider place without arrows; what is typed goes into the rows', async () => {
  const data = rows(1)
  const { element, props } = await mountKit(tablefix, {
    data,
    fix: 0,
    options: [options[0], { ...options[1], input: true }],
  })
  await until(() => element.querySelector('th')!.offsetWidth === 187)
  expect(arrows(element)).toEqual([false, false])
  const input = element.querySelector('input')!
  input.value = '7'
  // Setting `value` from a script fires no event, so the test sends it.
  input.dispatchEvent(new Event('input'))
  expect(props.data[0].b).toBe('7')
})
