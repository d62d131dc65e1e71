/*
 * Checks the rules around an order's form with small literal records: worked time, the need for a
 * draft, merging, tenant rules, lost answers and offered actions. Form tests build their fields
 * with one helper, pass an order through shaping where needed, and then compare what the rule
 * answers. Several tables and lists hold near misses beside the match, so a rule that is too loose
 * fails as well as one that is too strict. The tests share no state but that helper, so their
 * order doesn't matter.
 */
import { TemplateFieldType as Type, Utils, type TemplateField } from '#ui'
import { expect, test } from 'vitest'
import { mayDo } from '../lists/orderList'
import { finishProblem, hasArrived, saysSame } from './finishRules'
import { cutOptions, prepareForm, regexChecks, typeRules } from './formRules'
import { hasChanges, merged, shaped } from './orderForm'
import type { Order } from './types'
import { workedTime } from './workTime'

const field = (enName: string, type: number = Type.textField, more = {}): TemplateField => ({
  enName,
  name: enName,
  type,
  ...more,
})

// With the clock at 08:01:00, a manual start at 08:00:00 adds 60 seconds to the 100 counted
// before, which makes 160. The start time of the order counts only while nothing has been counted:
// 07:59:30 gives 90, but with 5 seconds counted it stays 5. A false flag for manual timing
// outranks an order that starts itself.
test.each([
  [{}, false, [false, 0]],
  [{ costTimes: 100, manualStartTime: '2026-05-01 08:00:00' }, false, [true, 160]],
  [{ startTime: '2026-05-01 07:59:30' }, true, [true, 90]],
  [{ startTime: '2026-05-01 07:59:30', manualTimeFlag: false }, true, [false, 0]],
  [{ startTime: '2026-05-01 07:59:30', costTimes: 5 }, true, [true, 5]],
])('%o, starting itself: %o', (form, startsItself, [isRunning, seconds]) => {
  // Months count from 0 here, so 4 is May. The date is local, as are the texts in the table, which
  // name no zone; the result is the same in every time zone.
  const now = new Date(2026, 4, 1, 8, 1, 0).getTime()
  expect(workedTime(form, startsItself, now)).toEqual({ isRunning, seconds })
})

test('an order that was only looked at needs no draft; what a person did does', () => {
  const fields = [field('note'), field('seen', Type.timeField, { defaultValue: 'now' })]
  const origin = shaped(fields, { id: 1, note: 'a' }, true)
  // None of these differences came from a person: a time that defaults to now, a text about
  // arrears, and a sub-task the server already has.
  const form = {
    ...origin,
    seen: '2026-01-01',
    arrearsInfo: '暂无欠费',
    operateOfflineData: { value: { T: [{ offlineStatus: 'origin' }] } },
  }
  expect(hasChanges(fields, form, origin)).toBe(false)
  expect(hasChanges(fields, { ...form, note: 'b' }, origin)).toBe(true)
  // Even an empty text counts, since removing the last tag is a change too.
  expect(hasChanges(fields, { ...form, offlineTagIds: '' }, origin)).toBe(true)
  const added = { operateOfflineData: { value: { T: [{ offlineStatus: 'insert' }] } } }
  expect(hasChanges(fields, { ...form, ...added }, origin)).toBe(true)
})

test.each([
  ['its options', { dataSourceList: [{ label: '处理完成', value: '300' }] }],
  ['options that are still to come', { dataSourceUrl: '/datasource/ends' }],
])('the state of an open order is no choice of how it ends, with %s', (_name, options) => {
  const fields = [field('status', Type.pickerField, options)]
  // Goes the whole way from the loaded status to the value that would be sent. Only 300, on an
  // order no longer open, comes through; 201 gives an empty text either way.
  const chosen = (status: string, isOpen: boolean) =>
    Utils.getTemplatesData(fields, shaped(fields, { id: 1, status }, isOpen)).status
  expect([chosen('201', true), chosen('201', false), chosen('300', false)]).toEqual(['', '', '300'])
})

test('what was entered stays over a changed order, but not what only the server can know', () => {
  const fields = [field('phone'), field('note'), field('text', Type.textField, { addEdit: 0 })]
  const order = {
    id: 7,
    phone: 'new',
    note: '',
    text: 'new',
    updateTime: '2',
    appointTime: 'later',
    tagIds: '1',
  }
  const entered = {
    ...{ id: '7', phone: 'old', note: 'typed', text: 'old', updateTime: '1', appointTime: 'soon' },
    ...{ offlineTagIds: '1', prePayId: 'unbound by now' },
  }
  const merging = { fields, firstFields: [fields[0]], followsServer: false }
  // The typed phone and note stay, and so does the old stamp. The field with addEdit 0 and the
  // appointment come from the server, and the two entries that the order lacks are gone.
  const kept = { ...order, phone: 'old', note: 'typed', updateTime: '1' }
  expect(merged(order, entered, merging)).toEqual(kept)
  expect(merged(order, entered, { ...merging, followsServer: true })).toMatchObject({
    phone: 'new',
    updateTime: '2',
  })
})

test('rules of the tenant: types, patterns, photos and missing answers', () => {
  const flags = {
    executeWoConfigOfWoTypeFlag: {
      onOff: true,
      extra: '{"1,2":{"a":{"required":1}},"2":{"photo":{"min":2}}}',
    },
    woFinishPhotoCommitConfigFlag: {
      onOff: true,
      extra: '[{"photo":{"status":"3,4","min":1},"gone":{"status":"3","min":1}}]',
    },
    finishOrderRequiredObject: { onOff: true, extra: '{"5-2":"note"}' },
  }
  // Type 2 stands in both keys, "1,2" and "2", yet gets only the photo rule. Type 1 gets the
  // shared one, and without a type there are no rules.
  expect(
    [typeRules(flags, 1), typeRules(flags, '2'), typeRules(flags)].map((rules) => Object.keys(rules)),
  ).toEqual([['a'], ['photo'], []])
  const place = {
    flags,
    order: { typeId: 2 },
    photoData: {},
    origin: [],
    isExecuting: true,
    isEditable: true,
    form: {},
  }
  const [{ templetDetailList }] = prepareForm(
    [{ templetDetailList: [field('photo', Type.photoField)] }],
    place,
  )
  // One photo against a minimum of 2 fails, and the message names the field, not the label passed
  // in.
  expect(templetDetailList[0].checkFuncList![0]!('照片', [1])).toBe('photo数量不能小于2张')
  const checks = regexChecks(
    field('x', Type.textField, {
      regexList: [
        { regex: '\\d', message: '无数字' },
        { regex: '(', message: '?' },
      ],
    }),
  )
  // The message appears when the pattern matches, as \d does in "a1". An empty value passes, and a
  // pattern that can't be compiled passes everything instead of throwing.
  expect(checks.map((check) => [check('', 'a1'), check('', '')])).toEqual([
    ['无数字', ''],
    ['', ''],
  ])

  const fields = [field('photo', Type.photoField), field('note')]
  const ends = (status: string, ext = '', form = {}) =>
    finishProblem({ flags, fields, form: { status: [{ ext }], ...form }, values: { status, note: '' } })
  // The entry "gone" names a field that the form lacks, so it must not block status 3 once a photo
  // is there. The key "5-2" needs both status 5 and ext 2 before the note is required.
  expect([ends('3'), ends('3', '', { photo: [{}] }), ends('5'), ends('5', '2')]).toEqual([
    '该结单类型“photo”不能少于1张',
    '',
    '',
    '该结单类型“note”不能为空！',
  ])
})

test.each([
  ['finished', { status: '300', finishTime: '11:00' }, false, true],
  ['voided by the office', { status: '310' }, false, false],
  ['voided after an end that its audit refused', { status: '310', finishTime: '09:00' }, false, false],
  ['taken back', { status: '100' }, true, false],
  ['suspended', { status: '240', tp_SuspendWoFlag: '1' }, true, true],
  ['suspended by the office', { status: '240' }, true, false],
  ['suspended, and to be finished now', { status: '240', tp_SuspendWoFlag: '1' }, false, false],
])('after a lost answer, an order that is %s', (_is, found, isSuspension, hasEnded) => {
  // The order already had an end at 09:00, so finding that same time again proves nothing; a new
  // end shows another time, such as 11:00.
  const loaded = { id: 1, status: '201', finishTime: '09:00' } as Order
  expect(hasArrived(loaded, { ...loaded, finishTime: undefined, ...found }, isSuspension)).toBe(hasEnded)
})

test('an order that a colleague has ended in other words is not the one that was sent', () => {
  const fields = [field('note'), field('phone', Type.textField, { addEdit: 0 }), field('unknown')]
  // Reads the sent values only when called, which is why they can be declared below it.
  const says = (note: string) => saysSame({ note, phone: '138****' } as unknown as Order, fields, sent)
  const sent = { note: '换阀 ', phone: '13800000000', unknown: 'x' }
  // The trailing space, the masked phone that can't be edited and the field missing from the
  // answer don't count; the note does, even when the server's is empty.
  expect([says('换阀'), says('用户不在家'), says('')]).toEqual([true, false, false])
})

test('an action is offered by its whole code, and types are cut to the own one', () => {
  // "17" contains the character 7 but is another code, so a plain text search would wrongly offer
  // the action.
  expect([
    mayDo({ operations: '17,9' }, '7'),
    mayDo({ operations: ['17', '7'] }, '7'),
    mayDo({}, '7'),
  ]).toEqual([false, true, false])
  const tree = [
    { label: 'a', value: 1, children: [{ label: 'b', value: 2 }] },
    { label: 'c', value: 3 },
  ]
  expect(cutOptions(tree, '2')).toEqual([{ label: 'b', value: 2 }])
  expect(cutOptions(tree)).toBe(tree)
})
