/*
 * Checks the tree picker: which leaves it ticks, and in what order it reports them on confirming.
 * The host stores each confirmed list and passes it back, so a later confirmation starts from the
 * earlier one. The tests add to the plain tree a search, a stored code that no leaf has, and a
 * typed value. Confirmed values come in the order of the tree, followed by those that it doesn't
 * hold.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { TemplateOption } from '../../types'
import { unknownEntry } from '../../utils/options'
import multPicker from './index.vue'

const areas = (): TemplateOption[] => [
  {
    label: '城东',
    value: 'E',
    children: [
      { label: '钟楼街', value: 'E1' },
      { label: '花园路', value: 'E2', disabled: true },
      { label: '南门', value: 'E3' },
    ],
  },
  { label: '矿区', value: 'M', owner: 'x' },
]

/** The host keeps the list that it is given, as forms do. */
async function show(props: Record<string, any>) {
  const told = vi.fn()
  const { props: given } = await mountKit(multPicker, {
    dataSource: areas(),
    value: [] as TemplateOption[],
    ...props,
    onConfirm(leaves: TemplateOption[]) {
      told(leaves.map(({ value }) => value))
      given.value = leaves
    },
  })
  // Confirms and answers the values of the latest report, or undefined if there has been none.
  const confirmed = async () => {
    await tap('确定')
    return told.mock.lastCall?.[0]
  }
  return { given, told, confirmed }
}

/**
 * The whole text must match, or '河' would find '河西' too.
 */
const tap = (text: string) => page.getByText(text, { exact: true }).click()
const isTicked = (name: string) =>
  page.getByRole('checkbox', { name }).element().getAttribute('aria-checked') === 'true'

test('leaves are ticked in their folds and reported in the order of the tree', async () => {
  const { given, confirmed } = await show({ value: [{ value: 'M' }, { value: 'E2' }] })
  await tap('城东')
  await tap('南门')
  // One that is disabled keeps its tick.
  await page.getByRole('checkbox', { name: '花园路(不可用)' }).click({ force: true })
  // Given as M, E2 and ticked with E3, yet reported as the tree has them.
  expect(await confirmed()).toEqual(['E2', 'E3', 'M'])
  // The host gave only the value 'M'; what comes back is the full record from the tree.
  expect(given.value[2]).toMatchObject({ owner: 'x' })
  await tap('清空')
  await settled()
  // Clearing unticks the disabled leaf too, which a tap could not.
  expect(['钟楼街', '花园路', '南门', '矿区'].map(isTicked)).toEqual([false, false, false, false])
})

test('what is ticked while searching is ticked in the whole tree', async () => {
  const { confirmed } = await show({ showSearchbar: true })
  await page.getByPlaceholder('请输入搜索值').fill('南')
  await userEvent.keyboard('{Enter}')
  await tap('城东')
  expect(page.getByRole('checkbox').elements()).toHaveLength(1)
  await tap('南门')
  expect(await confirmed()).toEqual(['E3'])
  // Confirming ended the search: all four leaves are there again.
  expect(page.getByRole('checkbox').elements()).toHaveLength(4)
})

test('a stored code that no leaf has stays beside what is ticked, until all is cleared', async () => {
  const { confirmed, told } = await show({ value: [{ value: 'M' }, unknownEntry('X9')] })
  await tap('城东')
  await tap('南门')
  expect(await confirmed()).toEqual(['E3', 'M', 'X9'])
  await tap('清空')
  // Clearing reports the empty list by itself, without a confirmation.
  expect(told.mock.lastCall).toEqual([[]])
})

test('a typed value is one more leaf, and is there again when the sheet opens anew', async () => {
  const { given, confirmed } = await show({ showInputbar: true, value: [{ value: 'M' }] })
  const field = page.getByPlaceholder('请输入')
  await field.fill('河')
  await tap('河')
  await field.fill('河西')
  // The tick was on '河'; once the text has changed, it doesn't pass to '河西'.
  expect(await confirmed()).toEqual(['M'])
  await tap('河西')
  expect(await confirmed()).toEqual(['M', '河西'])
  // A new list of the same options makes the picker build its tree again, and the typed leaf has
  // to come back from the stored value.
  given.dataSource = areas()
  await settled()
  expect(await confirmed()).toEqual(['M', '河西'])
})
