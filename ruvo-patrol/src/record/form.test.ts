/*
 * Checks the way of a record from its items through the form to what is sent. Items become parts
 * and forms, places and dangers are set on these, and `flatContent`, `wholeContent` and `issuesOf`
 * read the outcome. The formulas, the loss of gas and the check of lengths are tested on their
 * own. The tests share the builders `item` and `start`, which give defaults that each test
 * overrides where it matters.
 */
import { expect, test } from 'vitest'
import { checkAmount } from './itemFields'
import { flatContent, issuesOf, wholeContent } from './content'
import {
  anotherForm,
  anotherPart,
  lacksPlace,
  makeForm,
  makePart,
  nameDangers,
  setPlace,
  type FormStart,
} from './form'
import { computeFormula } from './formula'
import { gasLoss } from './gasLoss'
import type { TemplateItem } from './types'

/**
 * An editable content item without an answer, whose name is also its key; `more` wins over all of
 * this.
 */
const item = (nameEn: string, inputType: number, more: Partial<TemplateItem> = {}): TemplateItem => ({
  nameEn,
  name: nameEn,
  inputType,
  canEdit: true,
  value: '',
  group: 'content',
  ...more,
})
const start = (more: Partial<FormStart> = {}): FormStart => ({
  photoOrigin: [],
  isFresh: true,
  userName: '周雨桐',
  ...more,
})
/**
 * Not fresh: the values of the items count as answers given before. In a fresh form they don't.
 */
const begun = start({ isFresh: false })
const WORDS = { extraValue: '异常&&正常' }

/** The texts that a form sends, by item. */
const sent = (part: ReturnType<typeof makePart>) =>
  Object.fromEntries(JSON.parse(flatContent(part)).map(({ name, value }: any) => [name, value]))

// What is sent must load as the same answer, or a record would change just by being opened. The
// pair is split at its first comma only, so the remark keeps its own; with an empty first input
// the comma stays, as in ",备注".
test.each<[string, TemplateItem, string]>([
  ['a text', item('a', 0), '12.5'],
  ['two inputs', item('a', 1, { inputCnt: 2 }), '3,漏点在东侧, 已围挡'],
  ['the second of two inputs', item('a', 1, { inputCnt: 2 }), ',备注'],
  ['a normal state', item('a', 3, WORDS), '1'],
  ['an abnormal state', item('a', 3), '0'],
  ['one of two words', item('a', 4, { extraValue: '中压&&低压' }), '低压'],
  ['a time', item('a', 6), '2026-05-04 08:00:00'],
  ['several words', item('a', 7, { extraValue: '阀门&&法兰&&爬梯' }), '阀门&&爬梯'],
  ['photos', item('a', 9), 'https://p.invalid/1.png&&https://p.invalid/2.png'],
  ['coordinates', item('a', 11, { canEdit: false }), '120.1,30.2'],
])('%s looks the same when it is sent and loaded again', (_what, asked, value) => {
  // Both ways out are tried: the flat content of a single form, then the whole content, whose item
  // is loaded once more and must give equal form values.
  const once = makePart([{ ...asked, value }], begun)
  expect(sent(once)).toEqual({ a: value })
  const [[again]] = wholeContent([makeForm([{ ...asked, value }], begun)])
  expect(makePart([again], begun).value).toEqual(once.value)
})

// The template's 阀门 and its list of pressures are no answers and come out empty. The state starts
// as normal, "1"; the operator is the user, and the base item takes the device's fact of the same
// name.
test('a fresh form has no answers but what its device, its user and its template give', () => {
  const items = [
    item('parts', 7, { extraValue: '阀门&&法兰', value: '阀门' }),
    item('pressure', 4, { extraValue: '中压&&低压', value: '中压&&低压' }),
    item('state', 3, WORDS),
    item('operator', 0, { canEdit: false }),
    item('name', 0, { canEdit: false, group: 'base' }),
  ]
  const part = makePart(items, start({ device: { deviceName: '一号阀井' } }))
  expect(sent(part)).toEqual({ parts: '', pressure: '', state: '1', operator: '周雨桐', name: '一号阀井' })
})

test('added forms and parts keep the facts, and are answered and located on their own', () => {
  const sub = { subGroup: 1 }
  const items = [
    item('code', 0, { group: 'base', canEdit: false, value: 'P1' }),
    item('potential', 0, { ...sub, value: '-0.9' }),
    item('coord', 11, { ...sub, canEdit: false, value: '1,1' }),
    item('remark', 2, { group: 'other', value: '好' }),
  ]
  // The part is added before the form is copied, yet the copy has one part only: an added form
  // doesn't take over how many parts its source has.
  const form = makeForm(items, begun)
  form.subForms.push(anotherPart(form, begun))
  const forms = [form, anotherForm(form, begun)]
  setPlace(forms[0].subForms[1], { lng: 120, lat: 30, address: '' })
  setPlace(forms[1].subForms[0], { lng: '', lat: '', address: '' })
  forms[1].subForms[0].value.potential = '-1.1'
  const told = wholeContent(forms).map((list) =>
    list.map(({ nameEn, subGroup = '', value }) => `${nameEn}${subGroup}=${value}`).join(' '),
  )
  // Parts stand between `code` and `remark`, where the first of them was. The added part starts
  // with no potential while the old one keeps -0.9, and the fact P1 is in both forms.
  expect(told).toEqual([
    'code=P1 potential1=-0.9 coord1=1,1 potential2= coord2=120,30 remark=好',
    'code=P1 potential1=-1.1 coord1=1,2 remark=',
  ])
})

// Both items may become dangers, but only the box is answered "0". Category 3 finds the name 设施破损,
// and the priority with `isDefault` 1 gives "2".
test('only an abnormal answer is a hidden danger, with its place and the usual priority', () => {
  const issues = {
    priorities: [
      { label: '紧急', value: '1', isDefault: 0 },
      { label: '一般', value: '2', isDefault: 1 },
    ],
    names: { 3: '设施破损' },
  }
  const given = start({ issues, isFresh: false })
  const asked = { asIssue: true, issueValue: 3 }
  const part = makePart(
    [item('box', 3, { ...asked, value: '0' }), item('door', 3, { ...asked, value: '1' })],
    given,
  )
  // An abnormal answer needs a place, so the part lacks one until `setPlace` has run; the danger
  // takes over its address and coordinates.
  expect(lacksPlace(part)).toBe(true)
  setPlace(part, { lng: 120, lat: 30, address: '滨河路' })
  expect(lacksPlace(part)).toBe(false)
  nameDangers(part, issues)
  expect(issuesOf(part)).toEqual([
    expect.objectContaining({
      issueName: '设施破损',
      issueCategory: 3,
      priority: '2',
      address: '滨河路',
      lon: 120,
      lat: 30,
      photoUrl: '',
    }),
  ])
})

test('a chosen priority stays, also where the item names no category', () => {
  // The index serves as value and as `isDefault`, which makes 一般, at 1, the usual priority.
  const [urgent, usual] = ['紧急', '一般'].map((label, at) => ({ label, value: String(at), isDefault: at }))
  const issues = { priorities: [urgent, usual], names: {} }
  const part = makePart([item('box', 3, { asIssue: true, value: '0' })], start({ issues, isFresh: false }))
  nameDangers(part, issues)
  expect(issuesOf(part)[0].priority).toBe(usual.value)
  // The danger lies under the item's key with "Sub" behind it, as a list of one, and its priority
  // is a list of chosen options. Naming the dangers again must not put the usual one back.
  part.value.boxSub[0].priority = [urgent]
  nameDangers(part, issues)
  expect(issuesOf(part)[0].priority).toBe(urgent.value)
})

// With a diameter of 4, 2*(4/2)^2 is 8. A power binds before the sign, so -2**2 is -4. An unknown
// name, a call or an unfinished formula gives undefined and doesn't throw.
test.each([
  ['1+2*3', 7],
  ['(1+2)*3', 9],
  ['2*(pipeDiameter/2)^2', 8],
  ['-2**2', -4],
  ['unknown*2', undefined],
  ['alert(1)', undefined],
  ['1+', undefined],
])('the formula %s gives %s', (formula, result) => {
  expect(computeFormula(formula, { pipeDiameter: 4 })).toBe(result)
})

// The formulas are separated by a comma, in the order of the pressures: 中压 takes 10*3, 低压 takes
// 10*0.5, both told with three decimals.
test('the loss of gas follows the lengths and the chosen pressure', () => {
  const items = [
    item('pressure', 4, { extraValue: '中压&&低压' }),
    item('gasLoss', 0, { formula: 'pipeLength*3,pipeLength*pipeDiameter' }),
  ]
  const loss = (values: object) => gasLoss(items, { pipeLength: '10', pipeDiameter: '0.5', ...values })
  expect([loss({ pressure: '中压' }), loss({ pressure: '低压' })]).toEqual(['30.000', '5.000'])
  // Without a chosen pressure, or with a length of three decimals, the loss is an empty text.
  // Undefined is kept for forms that have no such item.
  expect([loss({}), loss({ pressure: '中压', pipeLength: '1.234' })]).toEqual(['', ''])
  expect(gasLoss([item('a', 0)], {})).toBeUndefined()
})

// An empty text passes. A leading zero, a third decimal, a sign and a point without digits behind
// it each fail.
test('lengths have at most two decimals', () => {
  const isFine = (value: string) => !checkAmount('', value)
  expect(['', '0', '12', '0.5', '3.25'].every(isFine)).toBe(true)
  expect(['012', '1.234', '-1', '1.'].some(isFine)).toBe(false)
})
