/*
 * Checks how options reach a field and what a choice does to other fields. The cell tests talk to
 * a simulated server: `behave` tells it how to answer a path, and `holdBack` keeps an answer until
 * the test releases it, which makes failures and late answers repeatable. Stored values in the
 * form show whether the options have arrived, since they turn from a text into a list only then.
 * The query builder and the two link functions are called directly, without a cell.
 */
import { holdBack, mountKit, settled, until } from '#testing/kit'
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import {
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateRow,
  type TemplateValue,
} from '../../types'
import cardForm from '../cardForm/index.vue'
import cell from './index.vue'
import { controlOthersHideTargetKeysFn, controlOthersViewTargetKeysFn } from './links'
import { optionsRequest } from '../../utils/optionsQuery'

// Set while the module loads, so that every request of the tests carries it; the time makes the
// value differ from run to run.
document.cookie = `simulator=options-${Date.now()}`

/**
 * The name doubles as the label, which is why a test can click on the text "group".
 */
const field = (enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  enName,
  name: enName,
  type: Type.textField,
  isShow: true,
  ...more,
})

const behave = (behaviour: object) =>
  fetch('/__simulator/behave', { method: 'POST', body: JSON.stringify(behaviour) })

// Runs after a failed test as well, so an answer ordered there does not stay in force for the next
// one.
afterEach(() => behave({}))

test('the query for options takes texts, and values of other fields', () => {
  const form = {
    area: [{ value: 'p' }, { value: 'c' }],
    kind: { value: 2 },
    word: 'a b',
    list: [],
    checks: ['1'],
  }
  // A list gives the value of its last entry, so `area` becomes c, and `--region` renames the
  // parameter. Of `a=1=2` only the 1 is kept. The entries of `checks` are plain texts without a
  // `value`, so the parameter is there but undefined. An empty list or a missing field means that
  // there is no request at all.
  const cases: [string, object | undefined][] = [
    ['/x', {}],
    ['/x?type=2&area', { type: '2', area: 'c' }],
    ['/x?area--region&kind&word--w', { region: 'c', kind: 2, w: 'a b' }],
    ['/x?a=1=2&b=', { a: '1', b: '' }],
    ['/x?checks', { checks: undefined }],
    ['/x?type=2&list', undefined],
    ['/x?missing', undefined],
  ]
  for (const [url, params] of cases)
    expect(optionsRequest(url, form)).toEqual(params && { url: '/x', params })
})

async function show(template: TemplateField, value: TemplateValue, more: Record<string, any> = {}) {
  // The same field is also a row of the screen, because `shareOptions` looks for the rows by name
  // and copies the loaded options into them.
  const dataSource = [template]
  const mounted = await mountKit(cell, { template, dataSource, value, ...more })
  return { ...mounted, template: mounted.props.template, form: mounted.props.value }
}

test('a stored choice waits for its options, and survives when they do not come', async () => {
  // The order holds for one request: the first cell fails, and the second one below gets its
  // options.
  await behave({ path: '/lab/groups', outcome: 'fail', message: '班组服务忙', times: 1 })
  const group = () => field('group', { type: Type.pickerField, dataSourceUrl: '/lab/groups?type=5' })
  const failed = await show(group(), { group: 'G2' })
  await expect.element(page.getByText('班组服务忙')).toBeVisible()
  // State 2 is also reached by a failure; it says that the asking is over, not that there are
  // options. The stored text must stay as it was.
  expect([failed.form.group, failed.template.finishState]).toEqual(['G2', 2])

  const { form, props, element } = await show(group(), { group: 'G2' })
  await until(() => Array.isArray(form.group), 'the options')
  expect(element.innerText).toContain('抢修组')
  expect(props.dataSource[0].dataSourceList).toHaveLength(3)
})

test('options that got lost are no empty list, and can be asked for again', async () => {
  const lose = () => behave({ path: '/lab/groups', outcome: 'error', times: 1 })
  const retry = () => page.getByRole('button', { name: '加载失败，点击重试' }).click()
  await lose()
  const groups = { type: Type.pickerField, dataSourceUrl: '/lab/groups' }
  const picker = await show(field('group', groups), {})
  await until(() => picker.template.finishState === 2)
  // Opening the popup asks again by itself. This second loss makes that attempt fail, too, so that
  // the retry button is there to be clicked.
  await lose()
  const dialog = page.getByRole('dialog')
  await page.getByText('group').click()
  await retry()
  await expect.element(dialog.getByText('抢修组')).toBeVisible()

  await lose()
  const boxes = await show(field('group', { ...groups, type: Type.checkboxField }), { group: 'G2' })
  // Tick boxes are drawn in the form, so their retry button is reached without opening anything.
  await retry()
  await until(() => boxes.element.innerText.includes('抢修组'))
  await until(() => Array.isArray(boxes.form.group))
})

test('options of a former query never replace those of a newer one', async () => {
  const person = field('person', { type: Type.pickerField, dataSourceUrl: '/lab/persons?acceptGroupId' })
  const { template, form } = await show(person, {})
  // The url needs `acceptGroupId`, which the form lacks, so the state is `fieldMissing` and not an
  // endless loading.
  expect(template.finishState, 'nothing to ask for yet').toBe(3)
  const former = []
  for (const group of ['G3', 'G1']) {
    // The hold must be in place before the form changes, and `held` must be awaited before the
    // next change; otherwise a request could slip through or never be sent.
    const call = holdBack('/lab/persons')
    form.acceptGroupId = group
    await call.held()
    former.push(call)
  }
  form.acceptGroupId = 'G2'
  await until(() => template.dataSourceList?.length)
  // The answers for G3 and G1 arrive after that of G2 is in place; P3 and P4 are the persons of G2
  // and have to stay.
  for (const call of former) await call.release()
  expect(template.dataSourceList!.map(({ value }) => value)).toEqual(['P3', 'P4'])
})

test('cards whose options hang on their own values do not share them', async () => {
  // Both cards have a field of the same name but ask for different groups, so options copied from
  // one card to the other would leave a stored person without a name.
  const person = { type: Type.pickerField, dataSourceUrl: '/lab/persons?acceptGroupId' }
  const { element } = await mountKit(cardForm, {
    dataSource: [field('acceptGroupId'), field('person', person)],
    value: [
      { _uuid: 'a', acceptGroupId: 'G1', person: 'P1' },
      { _uuid: 'b', acceptGroupId: 'G2', person: 'P3' },
    ],
  })
  const texts = () => [...element.querySelectorAll('.tz-cell__text')].map(({ textContent }) => textContent)
  await expect.poll(texts).toEqual(['林小舟', '高野'])
  // Looks a second time, since options that are shared late would spoil names that were right at
  // first.
  await settled(100)
  expect(texts()).toEqual(['林小舟', '高野'])
})

test('a choice hides and empties the fields it names, and shows those of other choices', () => {
  // Object keys are texts, so the choice is passed as '1', not as a number. It hides b and c; c
  // stays hidden although 2 names it as well, d is shown because only 2 names it, and "gone" has
  // no row and is passed over.
  const owner = field('owner', {
    type: Type.radioField,
    controlOthersHideTargetKeys: { 1: ['b', 'gone', 'c'], 2: ['c', 'd'] },
  })
  const rows: TemplateRow[] = [
    owner,
    field('B', { key: 'b' }),
    field('C', { key: 'c', type: Type.photoField }),
    field('D', { key: 'd', isShow: false }),
  ]
  const form: TemplateValue = { B: 'text', C: [{ photoUrl: 'a' }], D: 'kept' }
  controlOthersHideTargetKeysFn(owner, rows, form, '1')
  expect(rows.map((row) => (row as TemplateField).isShow)).toEqual([true, false, false, true])
  expect(form).toEqual({ B: '', C: [], D: 'kept' })
})

test('what an option filled in gives way to the next option; what was typed stays', () => {
  const owner = field('customer', {
    type: Type.pickerField,
    controlOthersViewTargetKeys: ['phone', 'address'],
    dataSourceList: [
      { label: 'A', value: 'a', phone: '1', address: 'x' },
      { label: 'B', value: 'b', phone: '2' },
    ],
  })
  const rows = [owner, field('phone'), field('address')]
  const form: TemplateValue = {}
  const choose = (value: string, isNew = true) =>
    controlOthersViewTargetKeysFn(owner, rows, form, value, isNew)
  choose('a')
  expect(form).toEqual({ phone: '1', address: 'x' })
  form.phone = 'typed'
  // The phone no longer equals the 1 that option a had put there, so it stays. The address still
  // equals x and gives way, to an empty text, as option b has none.
  choose('b')
  expect(form).toEqual({ phone: 'typed', address: '' })

  const saved: TemplateValue = { phone: '', address: 'corrected' }
  // The fields are new because the former ones carry the default values of the last choice. With
  // false, even the empty phone is not filled with the 1 of option a.
  controlOthersViewTargetKeysFn(owner, [owner, field('phone'), field('address')], saved, 'a', false)
  expect(saved, 'a record that is only opened').toEqual({ phone: '', address: 'corrected' })
})
