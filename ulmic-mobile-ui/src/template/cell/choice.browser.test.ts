/*
 * Mounts one cell at a time in a browser, works it by clicks as a user would, and compares the
 * form, the listeners' calls and the drawn text. The test's own field and record go in through
 * `show`, which hands back the mounted props, so a test reads what the cell wrote and can itself
 * change the field later. Sheets follow a fixed order: open, tap, confirm, wait until closed, and
 * only then look at the form.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import cell from './index.vue'

/**
 * Built anew on each call, so that no test meets objects that another one has changed. Only value
 * 2 carries an `extendValue`.
 */
const options = () => [
  { label: '表具', value: '1' },
  { label: '管道', value: '2', extendValue: { pipes: 3 } },
  { label: '灶具', value: '3' },
]

const tree = () => [
  {
    label: '城东',
    value: 'E',
    children: [
      { label: '一组', value: 'E1' },
      { label: '二组', value: 'E2' },
    ],
  },
]

/**
 * What a test passes in `field` wins over the defaults. The listeners are spread among the props,
 * where Vue takes an `onPickerConfirm` as the handler of the event.
 */
async function show(field: Partial<TemplateField>, value: TemplateValue = {}, listeners = {}) {
  const template = { enName: 'f', name: '项目', isShow: true, dataSourceList: options(), ...field }
  const { props, element } = await mountKit(cell, { template, value, ...listeners })
  const open = async () => {
    await userEvent.click(element.querySelector('.tz-cell')!)
    await expect.element(page.getByRole('button', { name: '确定' })).toBeVisible()
    // The button counts as visible while the sheet is still moving, and a tap during that time
    // could miss its target.
    await settled(350)
  }
  return { element, open, template: props.template, form: props.value }
}

/**
 * A chosen text can stand in the cell as well as in the sheet; the last match in the document is
 * taken.
 */
const tap = (text: string) => page.getByText(text, { exact: true }).last().click()
/**
 * A closed overlay may stay in the document with `display: none`, so one that is merely hidden
 * counts as closed.
 */
const closed = () => until(() => !document.querySelector('.van-overlay:not([style*="none"])'), 'closed')

test('one option is chosen in a sheet, told to the screen, and cleared', async () => {
  const onPickerConfirm = vi.fn()
  const onRefreshExtendValue = vi.fn()
  const listeners = { onPickerConfirm, onRefreshExtendValue }
  const { element, open, form } = await show({ type: Type.pickerField }, { f: [options()[1]] }, listeners)
  // The third argument tells a stored choice from a new one: mounting with value 2 reports its
  // extra data once, with false, and choosing it below reports true.
  expect(onRefreshExtendValue.mock.calls.map(([, , isNewChoice]) => isNewChoice)).toEqual([false])
  await open()
  await tap('灶具')
  await settled(300)
  await tap('确定')
  await closed()
  expect(form.f).toMatchObject([{ value: '3' }])
  expect(onPickerConfirm.mock.calls[0][1]).toMatchObject([{ value: '3' }])
  expect(element.innerText).toContain('灶具')

  await open()
  await tap('管道')
  await settled(300)
  await tap('确定')
  await closed()
  expect(onRefreshExtendValue.mock.lastCall).toMatchObject([{ pipes: 3 }, { enName: 'f' }, true])

  await open()
  await tap('清空')
  await closed()
  // A cleared picker holds an empty list, not an empty text.
  expect(form.f).toEqual([])
})

test('a branch can be chosen itself', async () => {
  // Confirming without moving a wheel takes the first entry, which `prepareBranches` made for the
  // branch itself: E, not its first child E1.
  const { element, open, form } = await show({ type: Type.branchCascadeField, dataSourceList: tree() })
  await open()
  await tap('确定')
  await closed()
  expect(form.f).toMatchObject([{ value: 'E' }])
  expect(element.innerText).toMatch(/城东$/)
})

test('several leaves are ticked in a tree', async () => {
  // The record brings a plain text, which has to become a list of options before the sheet is
  // opened.
  const { open, form } = await show({ type: Type.multiPickerField, dataSourceList: tree() }, { f: 'E2' })
  await expect.poll(() => form.f).toMatchObject([{ value: 'E2' }])
  await open()
  await tap('城东')
  await tap('一组')
  await tap('确定')
  await closed()
  // E2 was held before E1 was ticked, yet E1 comes first: the result follows the order of the
  // tree, not that of the taps.
  expect(form.f.map(({ value }: any) => value)).toEqual(['E1', 'E2'])
})

test('a time is chosen without options, in the form of its kind', async () => {
  // Without a url, `setOptions` counts even an empty list as done, so there is nothing to wait
  // for.
  const { open, form } = await show({ type: Type.timeField, timeType: 'year-month', dataSourceList: [] })
  await open()
  await tap('确定')
  await closed()
  expect(form.f).toMatch(/^\d{4}-\d\d$/)
})

test('choices drawn in the form: ticked, typed, and taken back', async () => {
  const boxes = await show({ type: Type.checkboxField, showInputbar: true }, { f: ['2', '1'] })
  await settled(50)
  // A list is no stored shape to `isStored`, so mounting must leave it alone, even where its order
  // differs from that of the options.
  expect(boxes.form.f, 'shown without a change').toEqual(['2', '1'])
  await tap('灶具')
  await userEvent.fill(page.getByPlaceholder('请输入'), '热水器')
  // The three options have the boxes 0 to 2; box 3 belongs to the typed text, which counts only
  // once it is ticked.
  await userEvent.click(boxes.element.querySelectorAll('.van-checkbox__icon')[3])
  expect(boxes.form.f).toEqual(['2', '1', '3', '热水器'])

  const { form } = await show({ type: Type.radioField }, { f: '1' })
  await tap('管道')
  await expect.poll(() => form.f).toBe('2')
  // A second tap on the chosen radio takes the choice back and leaves an empty text.
  await tap('管道')
  await expect.poll(() => form.f).toBe('')
})

test('a stored choice waits for the options that its screen brings', async () => {
  for (const type of [Type.pickerField, Type.checkboxField, Type.switchField]) {
    const { template, form } = await show({ type, dataSourceList: [] }, { f: '2' })
    expect(form.f).toBe('2')
    // Pickers show the label and switches the title, so each option gets both.
    template.dataSourceList = options().map((option) => ({ ...option, title: option.label }))
    await settled()
    // The kinds hold different shapes: a list of options, a list of plain values, or a single
    // option. `flat` and the fallback to `chosen` bring all three down to the value.
    const [chosen] = [form.f].flat()
    expect(chosen.value ?? chosen).toBe('2')
    expect(typeof form.f, `type ${type}`).toBe('object')
  }
})

test('values that still wait for their options are not typed over', async () => {
  // The url is what keeps this field waiting. With an empty list and no url the options would
  // count as done, and `showInputbar` would then be enough for `readStored` to convert the text.
  const field = { type: Type.checkboxField, showInputbar: true, dataSourceList: [], dataSourceUrl: '/none' }
  const { element, form } = await show(field, { f: '1|2' })
  await until(() => element.querySelector('input'))
  expect(element.querySelector('input')!.disabled).toBe(true)
  expect(form.f).toBe('1|2')
})

test('a switch that was given no value, or a stored one, can be switched', async () => {
  const dataSourceList = [
    { title: '正常', value: '0' },
    { title: '异常', value: '1' },
  ]
  // With no value the switch stands on the first option, 0, so the first click leads to 1; a
  // stored 1 goes back to 0.
  for (const [stored, next] of [
    [undefined, '1'],
    ['1', '0'],
  ]) {
    const { element, form } = await show({ type: Type.switchField, dataSourceList }, { f: stored })
    await userEvent.click(element.querySelector('[role=switch]')!)
    expect(form.f).toMatchObject({ value: next })
  }
})

test('a field that can only be read opens nothing', async () => {
  const { element } = await show({ type: Type.pickerField, addEdit: 0 })
  await userEvent.click(element.querySelector('.tz-cell')!)
  await settled()
  // A toast is a popup by its class, too, but it is no picker.
  expect(document.querySelector('.van-popup:not(.van-toast)')).toBeNull()
})
