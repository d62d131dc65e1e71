/*
 * Checks how Utils carries a field's value from the stored form to the held one, and from there to
 * what is sent and shown. The table takes one field per row through all of these steps; the tests
 * after it cover what a single row can't, such as cards, defaults, relation rules and filter
 * values. Reset and default calls change the form they are given, so the order of calls within a
 * test matters.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../types'
import { Utils } from './index'
import { prepareBranches, unknownEntry } from './options'

const A = { label: 'A', value: 'a' }
const B = { label: 'B', value: 'b' }
/**
 * A number on purpose: a stored '5' has to find it, and what goes back is the option's own 5, not
 * the text.
 */
const five = { label: '五', value: 5 }
const leaf = { label: '叶', value: '111' }
const child = { label: '枝', value: '11', children: [leaf] }
const tree = [{ label: '根', value: '1', children: [child] }]
const [root] = tree
/**
 * The time is held and shown, but it is sent only when isSaveTime asks for it.
 */
const photo = { photoKey: 'k', photoUrl: 'a.jpg', time: 9 }
/**
 * Here '' is a real choice: a stored '' has to find this option and show its title.
 */
const normal = { title: '正常', value: '' }
const fault = { title: '异常', value: '异常' }
/**
 * The entry that typed text becomes: with no option behind it, the text is label and value at
 * once.
 */
const typed = (text: string) => ({ label: text, value: text })

const field = (type: number, more: Partial<TemplateField> = {}): TemplateField => ({
  enName: 'f',
  name: '字段',
  type,
  ...more,
})
const pick = (more = {}) => field(Type.pickerField, { dataSourceList: [A, B, five], ...more })
/**
 * The list is empty but has a source, so a stored value must stay a plain text until the options
 * arrive; until then it shows as ''.
 */
const waiting = { dataSourceList: [], dataSourceUrl: '/options' }
/**
 * Where typing is allowed, a picker keeps a text that no option has as a typed entry instead of an
 * unknown one.
 */
const free = { showInputbar: true }

/** What the server sent, what the form holds, what goes back, what a read-only cell shows. */
const forms: [string, TemplateField, unknown, unknown, unknown, unknown][] = [
  ['number', field(Type.numberField), 0, 0, 0, 0],
  ['text', field(Type.textField), '甲 乙', '甲 乙', '甲 乙', '甲 乙'],
  ['text without a value', field(Type.textField), null, null, '', ''],
  ['picker', pick(), 'b', [B], 'b', 'B'],
  ['picker, by label', pick(), 'B', [B], 'b', 'B'],
  ['picker, number as text', pick(free), '5', [five], 5, '五'],
  ['picker, a code that no option has', pick(), 'zz', [unknownEntry('zz')], 'zz', '未知'],
  ['picker, no options at all', field(Type.pickerField), 7, [unknownEntry(7)], 7, '未知'],
  ['picker, typed value', pick(free), 'zz|yy', [typed('zz|yy')], 'zz|yy', 'zz|yy'],
  ['picker, options to come', pick(waiting), 'b', 'b', 'b', ''],
  [
    'picker, a label that is another value',
    pick({ dataSourceList: [typed('0'), { label: '1', value: '0' }, { label: '2', value: '1' }].slice(1) }),
    '1',
    [{ label: '2', value: '1' }],
    '1',
    '2',
  ],
  ['search picker', field(Type.searchPickerField, { dataSourceList: [A, B] }), 'b|a', [A, B], 'a', 'A,B'],
  [
    'check boxes',
    field(Type.checkboxField, { dataSourceList: [A, B, five], ...free }),
    'a|5|zz|yy',
    ['a', 5, 'zz|yy'],
    'a|5|zz|yy',
    'A|五|zz|yy',
  ],
  [
    'check boxes, one of which no option has',
    field(Type.checkboxField, { dataSourceList: [A] }),
    'a|zz',
    ['a', 'zz'],
    'a|zz',
    'A|zz',
  ],
  ['check boxes, typed text alone', field(Type.checkboxField, free), 'zz', ['zz'], 'zz', 'zz'],
  ['check boxes, options to come', field(Type.checkboxField, waiting), 'a|b', 'a|b', 'a|b', ''],
  ['radio', field(Type.radioField, { dataSourceList: [A, five] }), '5', 5, 5, '五'],
  ['time', field(Type.timeField), '2024-05-06', '2024-05-06', '2024-05-06', '2024-05-06'],
  [
    'photos',
    field(Type.photoField),
    JSON.stringify([photo, 'b.jpg']),
    [photo, { photoUrl: 'b.jpg' }],
    [{ photoKey: 'k', photoUrl: 'a.jpg' }, { photoUrl: 'b.jpg' }],
    [photo, { photoUrl: 'b.jpg' }],
  ],
  ['photos, broken text', field(Type.photoField), '[a', [], [], []],
  [
    'several',
    field(Type.multiPickerField, { dataSourceList: [...tree, A, B], ...free }),
    'b|111|zz',
    [leaf, B, typed('zz')],
    '111|b|zz',
    '叶|B|zz',
  ],
  [
    'several, one of which no option has',
    field(Type.multiPickerField, { dataSourceList: [A, B] }),
    'zz|a',
    [A, unknownEntry('zz')],
    'a|zz',
    'A|未知',
  ],
  ['several, options to come', field(Type.multiPickerField, waiting), 'a|b', 'a|b', 'a|b', ''],
  ['path', field(Type.cascadeField, { dataSourceList: tree }), 111, [root, child, leaf], '111', '根,枝,叶'],
  [
    'path, last label',
    field(Type.cascadeField, { dataSourceList: tree, cascadeJoin: '' }),
    '枝',
    [root, child],
    '11',
    '枝',
  ],
  ['path, options to come', field(Type.cascadeField, waiting), '111', '111', '111', ''],
  [
    'path, a code that no node has',
    field(Type.cascadeField, { dataSourceList: tree }),
    '9',
    [unknownEntry('9')],
    '9',
    '未知',
  ],
  ['branch', field(Type.branchCascadeField, { dataSourceList: tree }), '11', [root, child], '11', '根,枝'],
  ['click', field(Type.clickField), { id: 1 }, { id: 1 }, { id: 1 }, ''],
  ['signature', field(Type.signatureField), 's.jpg', { photoUrl: 's.jpg' }, 's.jpg', '已签名'],
  ['refused signature', field(Type.signatureField), 'false', 'false', 'false', '拒签'],
  ['no signature', field(Type.signatureField), '', {}, undefined, ''],
  ['switch', field(Type.switchField, { dataSourceList: [normal, fault] }), '异常', fault, '异常', '异常'],
  [
    'switch, an empty value chosen',
    field(Type.switchField, { dataSourceList: [fault, normal] }),
    '',
    normal,
    '',
    '正常',
  ],
  [
    'switch, 0 beside a default',
    field(Type.switchField, {
      dataSourceList: [
        { title: '否', value: 0 },
        { title: '是', value: 1 },
      ],
      defaultValue: 1,
    }),
    0,
    { title: '否', value: 0 },
    '',
    '否',
  ],
  [
    'switch, a code that no option has',
    field(Type.switchField, { dataSourceList: [normal, fault] }),
    '7',
    { title: '未知', value: '7' },
    '7',
    '未知',
  ],
  ['recording', field(Type.recordField), 'r.mp3', 'r.mp3', 'r.mp3', '已录入'],
  ['address', field(Type.addressField), '中山路 1 号', '中山路 1 号', '中山路 1 号', '中山路 1 号'],
  ['rows', field(Type.subTableField), [{ x: 1 }], [{ x: 1 }], [{ x: 1 }], [{ x: 1 }]],
  ['anything else', field(40), '1', '1', '1', '1'],
]

test.each(forms)('%s', (_name, template, stored, held, sent, shown) => {
  const form: TemplateValue = reactive({ f: stored })
  Utils.resetTemplateData(template, form)
  expect(form.f).toEqual(held)
  const first = form.f
  // The second reset meets the converted value, [B] for instance, and no longer the stored 'b'. It
  // must leave that as it is.
  Utils.resetTemplateData(template, form)
  expect(form.f).toEqual(held)
  // toEqual would accept a fresh copy as well. Vue gives the same raw array the same proxy, so
  // toBe shows that the array was not replaced.
  if (Array.isArray(held)) expect(form.f, 'an unchanged list stays the same').toBe(first)
  expect(Utils.getTemplateData(template, form).f).toEqual(sent)
  expect(Utils.getTemplateShowData(template, form)).toEqual(shown)
})

test('a choice made in one of two branches with the same value stays there', () => {
  // Called once for each branch, so the two leaves are equal in content but separate objects.
  const other = () => ({ label: '其他', value: '9' })
  const options = [
    { label: '甲', value: '1', children: [other()] },
    { label: '乙', value: '2', children: [other()] },
  ]
  const template = field(Type.cascadeField, { dataSourceList: options })
  const stored: TemplateValue = { f: '9' }
  const chosen: TemplateValue = { f: [options[1], options[1].children[0]] }
  // The stored '9' fits both leaves and gets the first, under 甲. The chosen path already names 乙;
  // looking it up again by its last value would move it to 甲.
  for (const form of [stored, chosen]) Utils.resetTemplateData(template, form)
  expect(Utils.getTemplateShowData(template, stored)).toBe('甲,其他')
  expect(Utils.getTemplateShowData(template, chosen)).toBe('乙,其他')
})

test('a branch is chosen by the one head entry of its list', () => {
  const options = [
    { label: '根', value: '1', children: [{ label: '枝', value: '11', children: [{ ...leaf }] }] },
  ]
  // Prepared twice, since a second run must not add another 请选择. The nodes are changed in place,
  // which is why the test goes on with `options` itself.
  prepareBranches(prepareBranches(options))
  const [top] = options
  expect(top.children.map(({ label }) => label)).toEqual(['请选择', '枝'])
  const template = field(Type.branchCascadeField, { dataSourceList: options })
  // The head entry carries the value of its parent, so this path ends in '1' twice.
  const form: TemplateValue = { f: [top, top.children[0]] }
  expect(Utils.getTemplateShowData(template, form)).toBe('根')
  // Showing the field has also taken the head entry out of the form, so the path now ends at the
  // node that was meant.
  expect(form.f).toEqual([top])
})

test('options are matched within the filter value that the screen sets', () => {
  const options = [
    { ...A, ext: 'x' },
    { ...B, ext: 'y' },
  ]
  // An option does have 'b', but its ext is 'y' while the form's f_ext asks for 'x'.
  const held = (more: Partial<TemplateField>) => {
    const form: TemplateValue = { f: 'b', f_ext: 'x' }
    Utils.resetTemplateData(pick({ dataSourceList: options, ...more }), form)
    return form.f
  }
  // Gives an empty choice, not the unknown entry that a code without any option would get.
  expect(held({})).toEqual([])
  // The label is the bare 'b' and not B, because the option outside the filter lends it nothing.
  expect(held(free), 'where typing is allowed nothing gets lost').toEqual([typed('b')])
})

test('a signature carries its evaluation, ratings and proxy mark', () => {
  const template = field(Type.signatureField, {
    proxyFlag: true,
    defaultEvaluateValue: '5',
    evaluateDataSourceList: [five],
    rateDataSourceList: [
      { label: '态度', value: 1 },
      { label: '速度', value: 2 },
    ],
  })
  // Rates only the second option, and under a text key. The result must list both options in their
  // own order, with numeric keys and 0 for the one not rated.
  const form: TemplateValue = { f: 's.jpg', f__rate: [{ key: '2', rate: 4, text: '速度' }] }
  // The second round works on the outcome of the first: it must neither double the ratings nor set
  // the 4 back to 0.
  for (let times = 0; times < 2; times++) {
    Utils.resetTemplatesData([template], form)
    Utils.setTemplatesDefaultData([template], form)
  }
  // The default '5' has become the option's number 5, and f__replace, which the form never had,
  // goes out as false.
  const sent = {
    f: 's.jpg',
    f__evaluate: 5,
    f__rate: [
      { key: 1, rate: 0, text: '态度' },
      { key: 2, rate: 4, text: '速度' },
    ],
    f__replace: false,
  }
  expect(Utils.getTemplatesData([template], form)).toEqual(sent)
  // proxyFlag without f__replace gives 自签; the marks come from the evaluation 5 and the one rate
  // above 0.
  expect(Utils.getTemplateShowData(template, form)).toBe('自签|已评价|已评分')
})

test('cards are read, filled and sent with all their fields, those side by side too', () => {
  const template = field(Type.cardFormField, {
    dataSourceList: [
      { ...pick(), enName: 'kind' },
      [
        { ...field(Type.numberField), enName: 'count', defaultValue: 1 },
        { ...field(Type.photoField, { defaultValue: [{ photoUrl: 'x' }] }), enName: 'photos' },
      ],
    ],
  })
  // The first card lacks a count, the second a count and photos, and `empty` has no list at all,
  // for which the defaults make one card.
  const form: TemplateValue = { f: [{ kind: 'a', photos: [photo] }, { kind: 'b' }], empty: undefined }
  // Both templates share one dataSourceList, and with it the very same default photo.
  const all = [template, { ...template, enName: 'empty' }]
  Utils.resetTemplatesData(all, form)
  Utils.setTemplatesDefaultData(all, form)
  // Changes a photo that came from the default. `empty` must still hold 'x' afterwards, which
  // works only if each card gets its own copy.
  form.f[1].photos[0].photoUrl = 'changed'
  expect(form.empty).toEqual([{ _uuid: expect.any(String), kind: [], count: 1, photos: [{ photoUrl: 'x' }] }])
  // The photo's time 9 is missing in spite of isSaveTime, since the option does not reach into
  // cards. The _uuid stays behind too, as only the names of fields are sent.
  expect(Utils.getTemplatesData(all, form, { isSaveTime: true })).toEqual({
    f: [
      { kind: 'a', count: 1, photos: [{ photoKey: 'k', photoUrl: 'a.jpg' }] },
      { kind: 'b', count: 1, photos: [{ photoUrl: 'changed' }] },
    ],
    empty: [{ kind: '', count: 1, photos: [{ photoUrl: 'x' }] }],
  })
  // A list without cards drops the name from the submission instead of sending [].
  form.empty = []
  expect(Utils.getTemplatesData(all, form)).not.toHaveProperty('empty')
})

test('defaults fill what the form lacks, not what was left empty', () => {
  const defaultOf = (template: TemplateField, form: TemplateValue) => {
    Utils.setTemplatesDefaultData([template], form)
    return form.f
  }
  const text = field(Type.textField, { defaultValue: '无' })
  // For a text only undefined counts as lacking; '' and null are kept as they are.
  expect([defaultOf(text, {}), defaultOf(text, { f: '' }), defaultOf(text, { f: null })]).toEqual([
    '无',
    '',
    null,
  ])
  const choice = pick({ defaultValue: 'a' })
  // A picker differs: '' takes the default, at once in its held form [A], while the choice [B]
  // stays.
  expect([defaultOf(choice, { f: '' }), defaultOf(choice, { f: [B] })]).toEqual([[A], [B]])

  const now = field(Type.timeField, { defaultValue: 'now' })
  // The call for a whole list of fields leaves 'now' alone; the call for a single field, below,
  // does fill it.
  expect(defaultOf(now, {})).toBeUndefined()
  const forms = { date: /^\d{4}-\d\d-\d\d$/, datetime: /^\d{4}-\d\d-\d\d \d\d:\d\d$/, year: /^\d{4}$/ }
  for (const [timeType, pattern] of Object.entries(forms)) {
    const form: TemplateValue = {}
    Utils.setTemplateDefaultData({ ...now, timeType }, form)
    expect(form.f).toMatch(pattern)
    // With false as the last argument 'now' is not filled in, and the time from the call before
    // gives way to ''.
    Utils.setTemplateDefaultData({ ...now, timeType }, form, false)
    expect(form.f).toBe('')
  }
})

test('values from outside are written by position, empty ones not', () => {
  const names = ['a', 'b', 'c', 'd']
  const templates = names.map((enName) => ({ ...pick(), enName }))
  const form: TemplateValue = { a: [A], b: [A], c: [A], d: [A] }
  // Positions count the entries of the list, and a row of fields is one entry. The row uses up the
  // second 'b' without writing it, so b keeps [A]; the '' for c and the absent value for d write
  // nothing either.
  Utils.setTemplatesData([templates[0], [templates[1]], templates[2], templates[3]], form, ['b', 'b', ''])
  expect(form).toEqual({ a: [B], b: [A], c: [A], d: [A] })
})

test('fields that a rule hides go out empty', () => {
  // Builds a rule that shows the named fields while its owner has relationValue.
  const shows = (relationValue: string, ...names: string[]) => ({
    relationValue,
    enNameList: names.map((relationEnName) => ({ relationEnName })),
  })
  const text = (enName: string, ...relationList: TemplateField['relationList'] & object) => ({
    ...field(Type.textField, { relationList }),
    enName,
  })
  const sent = (fields: TemplateField[], form: TemplateValue) => {
    const submission = Utils.getTemplatesData(fields, form)
    // Joins in the order of the fields, so '2,,' reads as a sent with 2 and both b and c empty.
    return fields.map(({ enName }) => submission[enName]).join()
  }
  const b = text('b', shows('y', 'c'))
  const c = text('c')
  const form = { a: '2', b: 'y', c: 'z', d: '1' }
  expect(sent([text('a', shows('2', 'b')), b, c], form)).toBe('2,y,z')
  // a is 2 where the rule wants 1, so b goes out empty. The rule of b then compares '' with 'y'
  // and hides c as well.
  expect(sent([text('a', shows('1', 'b')), b, c], form), 'a hidden owner is empty').toBe('2,,')
  // Here b is judged while it still has its 'y', so c stays, although a hides b right afterwards.
  // The order of the fields decides.
  expect(sent([b, text('a', shows('1', 'b')), c], form), 'unless it comes first').toBe(',2,z')
  // The rule of a fails, but d has the 1 it asks for, and one owner that shows c is enough.
  expect(sent([text('a', shows('1', 'c')), text('d', shows('1', 'c')), c], form), 'another owner').toBe(
    '2,1,z',
  )
  // As a regular expression [z-a] would throw, its range being the wrong way round. Taken as text
  // it merely differs from '2', so c is hidden while the second rule shows b.
  expect(sent([text('a', shows('[z-a]', 'c'), shows('2', 'b')), text('b'), c], form), 'no pattern').toBe(
    '2,y,',
  )
  // An entry marked as required does not hide its field: a is 2 and not 1, yet c is sent.
  const required = { relationValue: '1', enNameList: [{ relationEnName: 'c', required: 1 }] }
  expect(sent([text('a', required), c], form)).toBe('2,z')
})

test('coordinates convert and come back to within a metre', () => {
  const there = Utils.bdEncrypt(120, 30)
  expect([there.lng, there.lat].map((degrees) => degrees.toFixed(6))).toEqual(['120.006410', '30.006360'])
  const back = Utils.bdDecrypt(there.lng, there.lat)
  // One decimal fewer than on the way there, as the way back is not exact: the fifth decimal of a
  // degree of latitude is about 1.1 metres.
  expect([back.lng, back.lat].map((degrees) => degrees.toFixed(5))).toEqual(['120.00000', '30.00000'])
})

test('the newest photo of a form', () => {
  const photos = field(Type.photoField)
  const signature = field(Type.signatureField)
  // The newest photo is not the last one, and one photo has no time, which must not spoil the
  // comparison.
  const form = { f: [{ time: 5 }, { time: 9 }, {}, { time: 7 }] }
  // 9 replaces 8 and stands in for a missing current time, while 10 is later than any photo and
  // stays.
  expect([8, undefined, 10].map((current) => Utils.getMaxPhotoTime(photos, form, current))).toEqual([
    9, 9, 10,
  ])
  expect(Utils.getMaxPhotoTime(signature, { f: { time: 9 } }, 8)).toBe(9)
  // A signature holds one record instead of a list; a refused one has no time, so the current 8
  // remains.
  expect(Utils.getMaxPhotoTime(signature, { f: 'false' }, 8)).toBe(8)
})
