/*
 * Checks what the checkbox group reports to a host that stores each report and hands it back as
 * the new value. Values that match an option belong to its box, and the others to the text field
 * where there is one. The tests follow this split through typing, late options and values set from
 * outside, and see that a search changes no value.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { reactive } from 'vue'
import type { TemplateOption } from '../../types'
import checkboxGroup from './index.vue'

const options: TemplateOption[] = [
  { label: '厨房', value: '1' },
  { label: '阳台', value: '2' },
]

/** The host stores every report, as forms do. */
async function show(props: Record<string, any>) {
  const told = vi.fn()
  const given: Record<string, any> = reactive({
    dataSource: options,
    ...props,
    onChange(value: string[]) {
      told(value)
      // Storing the report changes the group's own input, so a group that answered its own report
      // would show up as a second call.
      given.value = value
    },
  })
  await mountKit(checkboxGroup, given)
  await settled()
  return { given, told }
}

test.each([
  ['in their order', {}, ['2', '1'], ['2', '1']],
  ['with one that has no box', {}, ['1', 'q'], ['1', 'q']],
  ['numbers as their options have them', {}, [2], ['2']],
  ['several typed ones as one', { showInputbar: true }, ['1', 'x', 'y'], ['1', 'x|y']],
])('reports the values it was given once: %s', async (_how, props, value, reported) => {
  const { told } = await show({ value, ...props })
  expect(told.mock.calls).toEqual([[reported]])
})

test('a typed text is reported with every key, also where it looks like an option on the way', async () => {
  const { given, told } = await show({ value: ['2'], showInputbar: true })
  const field = page.getByPlaceholder('请输入')
  const box = page.getByRole('checkbox').last()
  await userEvent.type(field, '1')
  await box.click({ position: { x: 8, y: 12 } })
  await userEvent.type(field, '5')
  await userEvent.keyboard('{Backspace}{Backspace}7')
  // The first report, made for the value given at the start, is left out. The five others belong
  // to the five keys: 1, 5, two backspaces and 7. The click on the box adds none.
  expect(told.mock.calls.slice(1).map(([value]) => value.join())).toEqual(['2,1', '2,15', '2,1', '2', '2,7'])

  await page.getByText('阳台').click()
  // The tap unticks '2', and the typed '7' stays.
  expect(given.value).toEqual(['7'])
  // Set from outside, '1' is the option's value and no typed text, so the field empties.
  given.value = ['1']
  await settled()
  expect((field.element() as HTMLInputElement).value).toBe('')
})

test('options that come late take their values back from the text field', async () => {
  const { given } = await show({ value: ['1', 'x', '2'], showInputbar: true, dataSource: [] })
  given.dataSource = options
  await settled()
  // Without options all three values were text; now '1' and '2' have boxes, and the remaining text
  // goes last.
  expect(given.value).toEqual(['1', '2', 'x'])
})

test('a search marks what it finds and hides nothing', async () => {
  const { told } = await show({ showSearchbar: true })
  await page.getByPlaceholder('请输入搜索值').fill('阳')
  await settled()
  expect([...document.querySelectorAll('mark')].map(({ textContent }) => textContent)).toEqual(['阳台'])
  expect(page.getByRole('checkbox').elements()).toHaveLength(2)
  expect(told).not.toHaveBeenCalled()
})
