/*
 * Mounts whole forms in a browser and drives them from both sides: as a user who types and clicks,
 * and as a screen that changes fields or replaces the record. `mountForm` hands out the form's
 * `props` and ways to read what is shown, valid and submitted. A simulator answers the requests;
 * `behave` sets what it answers, and `holdBack` delays an answer so that the form can change in
 * between. Many effects arrive later, so the tests wait with `until` or `settled` before they
 * compare.
 */
import { holdBack } from '#testing/kit'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type, type TemplateField, type TemplateRelation } from '../../types'
import { Utils } from '../../utils'
import { mountForm, settled, until } from '../mountForm'

const field = (enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  enName,
  name: enName,
  type: Type.textField,
  ...more,
})

/**
 * A rule that shows the named fields while its own field holds `relationValue`, and hides them
 * otherwise.
 */
const showing = (relationValue: string, ...names: string[]): TemplateRelation => ({
  relationValue,
  enNameList: names.map((relationEnName) => ({ relationEnName })),
})

const behave = (behaviour: object = {}) =>
  fetch('/__simulator/behave', { method: 'POST', body: JSON.stringify(behaviour) })

// The promise is handed back so that a test starts only after the simulator has taken the empty
// behaviour.
beforeEach(() => behave())

test('rules follow what is typed, through changes of the screen’s list', async () => {
  const { props, shown, type, isValid, submission } = await mountForm(
    [field('a', { relationList: [showing('1', 'b')] }), field('b', { required: 1 }), field('c')],
    { a: '2' },
  )
  // `b` is required and empty, but hidden while `a` is 2, so it does not make the form invalid.
  expect([shown(), isValid()]).toEqual(['a c', true])
  await type('a', '1')
  expect([shown(), isValid()]).toEqual(['a b c', false])
  await type('b', 'typed')
  expect(isValid()).toBe(true)

  await type('a', '2')
  // Changes another field while `b` is hidden: taking that over must not bring `b` back.
  props.dataSource[2].name = '丙'
  await settled()
  expect(shown()).toBe('a 丙')
  expect(submission()).toEqual({ a: '2', b: '', c: '' })

  // Hiding blanked `b` only in the submission. Its text was kept and returns together with the
  // field.
  await type('a', '1')
  expect(submission()).toEqual({ a: '1', b: 'typed', c: '' })
  Object.assign(props.dataSource[2], { required: 1 })
  await until(() => !isValid())
  // The empty required `c` made the form invalid; once it is gone from the list, it must no longer
  // count.
  props.dataSource.splice(2, 1)
  await until(isValid)
  expect(shown()).toBe('a b')
})

test('validity is told at once, and what is folded or collapsed is checked like the rest', async () => {
  const fields = [field('a'), field('b'), field('c', { display: 0, required: 1 })]
  const form = await mountForm(fields, {})
  expect(form.verdicts[0]).toBe(true)
  expect([form.shown(), form.isValid()]).toEqual(['a b', false])
  // Asking for the check has to unfold `c` as well, or its message would stay out of sight.
  form.props.checkFlag = 1
  await until(() => form.shown() === 'a b c')
  expect(form.cell('c').textContent).toContain('请录入c')
  await userEvent.click(page.getByRole('button', { name: '展开' }))
  expect(form.shown()).toBe('a b')

  // Only the first two of the four fields are drawn, yet the missing `c` among the others makes
  // the form invalid.
  const collapsed = await mountForm(
    [field('a'), field('b'), field('c', { required: 1 }), field('d')],
    {},
    { defaultCollapse: true },
  )
  expect([collapsed.shown(), collapsed.isValid()]).toEqual(['a b', false])
  await userEvent.click(page.getByRole('button', { name: '展开' }))
  expect(collapsed.shown()).toBe('a b c d')
})

test('a time is taken when its field shows, and only a rule that hides it takes it away', async () => {
  const time = field('time', { type: Type.timeField, defaultValue: 'now', timeType: 'datetime' })
  const rule = { relationList: [showing('1', 'time')] }
  // `enName` is repeated after the spread, since the one in `time` would otherwise win over the
  // helper's argument.
  const { props, type } = await mountForm(
    [field('a', rule), time, field('seen', { ...time, enName: 'seen', display: 0 })],
    {
      a: '1',
      seen: '2020-01-01 08:00',
    },
  )
  expect(props.value.time).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d$/)
  // Being folded is not being hidden by a rule: the stored time is neither emptied nor replaced by
  // the current one.
  expect(props.value.seen).toBe('2020-01-01 08:00')
  props.value.time = '2020-01-01 09:00'
  await type('a', '2')
  expect(props.value.time).toBe('')
  await type('a', '1')
  // The field takes the current time anew instead of the 2020 one set above. Comparing texts works
  // because the year comes first.
  expect(props.value.time > '2021').toBe(true)
})

test('options follow the field that their query names, also when they come late or not at all', async () => {
  const options = (enName: string, dataSourceUrl: string) =>
    field(enName, { type: Type.pickerField, dataSourceUrl, dataSourceList: [] })
  // Set up before mounting, because the form asks for its options as soon as it is there.
  const { release } = holdBack('/lab/persons')
  const { props, cell, submission } = await mountForm(
    [options('acceptGroupId', '/lab/groups?type=5'), options('person', '/lab/persons?type=5&acceptGroupId')],
    { acceptGroupId: 'G1', person: 'P2' },
  )
  expect(submission(), 'sent as stored while the options are on their way').toMatchObject({ person: 'P2' })
  await release()
  await until(() => cell('person').textContent.includes('何守田'))

  // P2 was chosen among the persons of G1, so the change to G2 has to empty it.
  props.value.acceptGroupId = [{ value: 'G2', label: '抢修组' }]
  const persons = () => props.dataSource[1].dataSourceList.map(({ value }: any) => value)
  await until(() => persons().includes('P3'))
  expect(submission().person, 'chosen from the former group').toBe('')

  // The group changes again, from G2 to G1, but in a new record object. `isOutdated` finds another
  // form, so P2 belongs to the new query and stays.
  const record = { acceptGroupId: 'G1', person: 'P2' }
  Utils.resetTemplatesData(props.dataSource, record)
  props.value = record
  await until(
    () => cell('person').textContent.includes('何守田'),
    'another record, with the persons of its own',
  )

  await behave({ path: '/lab/persons', outcome: 'fail' })
  props.value.acceptGroupId = [{ value: 'G2', label: '抢修组' }]
  await expect.element(page.getByText('服务处理失败')).toBeVisible()
  expect([persons(), submission().person], 'nobody of the former group is left').toEqual([[], ''])
})

test('a search fills the form, and says when it found nothing', async () => {
  const search = field('customerNo', { type: Type.searchField, searchUrl: '/lab/customer?customerNo' })
  const { props, type, cell } = await mountForm([search, field('customerName'), [field('phone')]], {
    phone: '',
  })
  const ask = () =>
    userEvent.click(cell('customerNo').querySelector('[aria-label*=搜索], [aria-label*=查询]')!)
  await type('customerNo', '10024')
  await ask()
  await until(() => props.value.customerName === '许怀瑾')
  expect(props.value.phone).toBe('')
  await type('customerNo', '1')
  await ask()
  await expect.element(page.getByText('未查询到相关数据')).toBeVisible()
  // A search without a result takes nothing back: the name found before remains.
  expect(props.value.customerName).toBe('许怀瑾')
})

test('a second search takes back what the first had found, not what was typed', async () => {
  const search = field('customerNo', { type: Type.searchField, searchUrl: '/lab/customer?customerNo' })
  const { props, type, cell } = await mountForm([search, field('phone'), field('address')], {})
  const ask = async (customerNo: string, result: object) => {
    await behave({ path: '/lab/customer', result, times: 1 })
    await type('customerNo', customerNo)
    await userEvent.click(cell('customerNo').querySelector('[aria-label=搜索]')!)
  }
  await ask('10024', { phone: '111', address: '明湖苑' })
  await until(() => props.value.phone === '111')
  await type('address', '明湖苑5栋')
  // Finds neither value. `phone` still holds the 111 of the first search and is emptied; `address`
  // no longer equals what was found, so it counts as typed and stays.
  await ask('10023', { phone: '', address: '' })
  await until(() => props.value.phone === '')
  expect(props.value.address).toBe('明湖苑5栋')
})

test('the next record on the same form has a time of its own', async () => {
  const time = field('time', { type: Type.timeField, defaultValue: 'now', timeType: 'datetime' })
  const { props } = await mountForm([time], {})
  await until(() => props.value.time)
  // The field stays drawn while the record changes, so the time cannot depend on the field being
  // mounted again.
  props.value = {}
  await until(() => props.value.time)
})

test('a search answers for the number that the form still holds, in the record that asked', async () => {
  const search = field('customerNo', { type: Type.searchField, searchUrl: '/lab/customer?customerNo' })
  const { props, type, cell } = await mountForm([search, field('customerName')])
  // Answers once the request is under way, handing out the function that lets the reply through.
  // The hold must be in place before the click.
  const ask = async () => {
    const { release } = holdBack('/lab/customer')
    await type('customerNo', '10024')
    await userEvent.click(cell('customerNo').querySelector('[aria-label=搜索]')!)
    return release
  }
  const answerFirst = await ask()
  // The form now holds another number than the one asked for, so the late answer must not fill in
  // a name.
  await type('customerNo', '10025')
  await answerFirst()
  expect(props.value.customerName).toBeUndefined()

  const answerSecond = await ask()
  // The same number in another record: comparing numbers alone would let the answer into a record
  // that never asked.
  props.value = { customerNo: '10024' }
  await answerSecond()
  expect(props.value.customerName).toBeUndefined()
})

test('what a chosen option brings along fills empty fields, and others only after a new choice', async () => {
  // The first option also brings a value for `customer`, the very field it is chosen in. That must
  // not turn the choice of 1 into 2.
  const customers = [
    { label: '甲', value: '1', extendValue: { phone: '111', note: '一', customer: '2' } },
    { label: '乙', value: '2', extendValue: { phone: '222', note: '二' } },
  ]
  const picker = field('customer', { type: Type.pickerField, dataSourceList: customers })
  const { props, cell } = await mountForm([picker, field('phone'), field('note')], {
    customer: '1',
    phone: '999',
  })
  // Reading the stored choice is no new choice: the 999 stays, and only the empty `note` is
  // filled.
  expect(props.value).toMatchObject({ customer: [{ value: '1' }], phone: '999', note: '一' })

  const choose = async (label: string) => {
    await userEvent.click(cell('customer').querySelector('.tz-cell')!)
    await userEvent.click(page.getByRole('listitem').getByText(label))
    await userEvent.click(page.getByRole('button', { name: '确定' }))
    await until(() => cell('customer').textContent.includes(label))
  }
  // Now the user chooses, so the values brought along replace those that the fields hold.
  await choose('乙')
  expect(props.value).toMatchObject({ phone: '222', note: '二' })
  await choose('甲')
  expect(props.value).toMatchObject({ customer: [{ value: '1' }], phone: '111', note: '一' })
})

test('a field that was typed into and is to be chosen now knows its options', async () => {
  const { props, cell } = await mountForm([field('state')], { state: '1' })
  // The name stays but the type changes, so the field gets a new copy under another key, while the
  // record keeps its '1'.
  props.dataSource = [
    field('state', { type: Type.pickerField, dataSourceList: [{ label: '正常', value: '1' }] }),
  ]
  await until(() => cell('state').textContent.includes('正常'))
})

test('of two choices over one field the last holds, also in rows that the screen builds anew', async () => {
  // Builds new objects at each call, so nothing learned about the former fields can survive in
  // them.
  const rows = () => {
    const dataSourceList = ['1', '2'].map((value) => ({ label: `${value}号`, value }))
    const hiding = { type: Type.radioField, dataSourceList, controlOthersHideTargetKeys: { 1: ['size'] } }
    // `key` is given here because the hiding lists name keys, and this file's `field` sets none.
    return [field('a', hiding), field('b', hiding), field('size', { key: 'size' })]
  }
  const { props, shown, cell } = await mountForm(rows(), { a: '2', b: '2' })
  // A locator describes its cell by the text that it finds there.
  await until(() => ['a', 'b'].every((name) => cell(name).textContent.includes('1号')))
  expect(shown()).toContain('size')
  await userEvent.click(page.elementLocator(cell('a')).getByText('1号'))
  await until(() => !shown().includes('size'))
  await userEvent.click(page.elementLocator(cell('a')).getByText('2号'))
  await until(() => shown().includes('size'))
  // `a` now holds 2 and would leave `size` shown, but `b` was chosen last and hides it.
  await userEvent.click(page.elementLocator(cell('b')).getByText('1号'))
  await until(() => !shown().includes('size'))
  // The new rows say nothing about `size` being hidden; that has to be worked out again from the
  // choices in the record.
  props.dataSource = rows()
  await settled()
  expect(shown()).not.toContain('size')
})
