/*
 * Checks the rule engine without a page, on small forms whose fields have one-letter names. `rule`
 * and `field` build the descriptors, `formOf` wraps them as a reactive form, and `runRelations`
 * writes its results into that form's fields and values. The tests go from showing and requiring
 * to switching options, then to circles and speed. Nothing here watches the form, so a changed
 * value counts only after the next run, which `change` takes care of.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import {
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateRelation,
  type TemplateRelationTarget,
  type TemplateValue,
} from '../types'
import { runRelations, type RuledForm } from './relationEngine'

type Target = string | TemplateRelationTarget

/**
 * A bare name makes a target that shows its field; an object can carry `required` or option lists
 * instead.
 */
const rule = (relationValue: string, ...targets: Target[]): TemplateRelation => ({
  relationValue,
  enNameList: targets.map((target) => (typeof target === 'string' ? { relationEnName: target } : target)),
})

/**
 * Fields start out shown, so one that is missing from `shown` was hidden by the engine.
 */
const field = (enName: string, relationList: TemplateRelation[] = [], more: Partial<TemplateField> = {}) => ({
  enName,
  name: enName,
  type: Type.textField as number,
  isShow: true,
  relationList,
  ...more,
})

const formOf = (fields: TemplateField[], value: TemplateValue, editFlag = 0): RuledForm =>
  reactive({ fields, value, editFlag })

const change = (form: RuledForm, enName: string, value: unknown) => {
  form.value[enName] = value
  runRelations(form)
}

/**
 * The names of the shown fields in form order, run together: "ac" means that b is hidden.
 */
const shown = (form: RuledForm) =>
  form.fields
    .filter((copy) => copy.isShow)
    .map((copy) => copy.enName)
    .join('')

test('a rule shows its fields while it matches', () => {
  // A pattern is searched for within the text: "21" matches "1" but not "^1$". An empty list is
  // tested as the empty text, so "^$" matches it, while blanks match neither "^$" nor ".". A bad
  // pattern or an unknown name leaves the other rules and targets working.
  const cases: [string, unknown, TemplateRelation[], string][] = [
    ['one of two', '1', [rule('1', 'b'), rule('2', 'c')], 'ab'],
    ['none', '3', [rule('1', 'b'), rule('2', 'c')], 'a'],
    ['anywhere in the text', '21', [rule('1', 'b'), rule('^1$', 'c')], 'ab'],
    ['both of the same value', '1', [rule('1', 'b'), rule('1', 'c')], 'abc'],
    ['nothing chosen', [], [rule('^$', 'b'), rule('.', 'c')], 'ab'],
    ['blanks match nothing', '  ', [rule('^$', 'b'), rule('.', 'c')], 'a'],
    ['no pattern beside a good one', '1', [rule('[z-a]', 'b'), rule('1', 'c')], 'ac'],
    ['a name that no field has', '1', [rule('1', 'x', 'b')], 'abc'],
  ]
  for (const [name, value, rules, expected] of cases) {
    const type = Array.isArray(value) ? Type.pickerField : Type.textField
    const form = formOf([field('a', rules, { type }), field('b'), field('c')], { a: value })
    runRelations(form)
    expect(shown(form), name).toBe(expected)
  }
  // A photo entry has no `value` to test; a filler text stands for it, so "." tells one photo from
  // none.
  const photos = field('a', [rule('.', 'b')], { type: Type.photoField })
  const form = formOf([photos, field('b')], { a: [] })
  runRelations(form)
  expect(shown(form)).toBe('a')
  change(form, 'a', [{ photoUrl: 'x' }])
  expect(shown(form)).toBe('ab')
})

test('what hangs on a hidden field hides and comes back with it, values kept', () => {
  const fields = [
    field('a', [rule('1', 'b')]),
    field('b', [rule('x', 'c'), rule('y', 'd')]),
    field('c'),
    field('d'),
  ]
  const form = formOf(fields, { a: '1', b: 'x', c: 'typed' })
  runRelations(form)
  expect(shown(form)).toBe('abc')
  // The value of b is still "x", so its rule for c goes on matching; c hides because its owner b
  // is hidden.
  change(form, 'a', '2')
  expect(shown(form)).toBe('a')
  change(form, 'a', '1')
  expect(shown(form)).toBe('abc')
  expect(form.value).toEqual({ a: '1', b: 'x', c: 'typed' })
})

test('a rule sets required while it matches, and the contrary otherwise', () => {
  const required = (value: number) => ({ relationEnName: 'b', required: value })
  const form = formOf(
    [field('a', [rule('1', required(0)), rule('2', required(1)), rule('3', 'c')]), field('b')],
    {},
  )
  // For "1" the unmatched second rule gives 0 and the matching first confirms 0. For "2" the
  // matching second rule gives 1. For "3" and the empty text neither matches: the first rule turns
  // its 0 into 1, then the second turns its 1 into 0, and the later one stands.
  const states = ['1', '2', '3', ''].map((value) => {
    change(form, 'a', value)
    return form.fields[1].required
  })
  expect(states).toEqual([0, 1, 0, 0])
  // Being named for `required` alone does not put b under a show rule, so it stays visible.
  expect(shown(form)).toBe('ab')
})

test('of several fields that rule over one, those whose rules match decide, whatever was changed last', () => {
  const rules = [
    rule('1', 'c', { relationEnName: 'd', required: 1 }, { relationEnName: 'd', removeSubList: ['2'] }),
  ]
  const fields = [
    field('a', rules),
    field('b', rules),
    field('c'),
    field('d', [], { dataSourceList: options() }),
  ]
  const form = formOf(fields, { a: '2', b: '2' })
  // In the third step a no longer matches, but b still does, and its matching steps are applied
  // after the unmatched ones of a.
  const states = [
    ['a', '1'],
    ['b', '1'],
    ['a', '2'],
    ['b', '2'],
  ].map(([name, value]) => {
    change(form, name, value)
    return [form.fields[2].isShow, form.fields[3].required, disabledOf(form.fields[3])[1]]
  })
  const [matched, unmatched] = [
    [true, 1, true],
    [false, 0, false],
  ]
  expect(states).toEqual([matched, matched, matched, unmatched])
})

/**
 * Built anew for each form, as the engine writes `disabled` into the options. Numbers and texts
 * are mixed on purpose: switches compare option values as text.
 */
const options = () => [
  { label: '一', value: 1, children: [{ label: '三', value: 3 }] },
  { label: '二', value: '2' },
]
/**
 * The state of the nested option 3 and of option "2", in this order.
 */
const disabledOf = ({ dataSourceList = [] }: TemplateField) =>
  [dataSourceList[0].children[0], dataSourceList[1]].map((option) => !!option.disabled)

test('a rule switches options, and a chosen one that is disabled leaves the form', () => {
  const without = (...removeSubList: (string | number)[]) => ({ relationEnName: 'b', removeSubList })
  const build = (
    rules: TemplateRelation[],
    held: any,
    type: number = Type.multiPickerField,
    editFlag = 0,
  ) => {
    const list = options()
    // Just a `held` of 3 is used as it is; the empty list that the calls pass stands for both
    // options being picked.
    const picked = held === 3 ? 3 : [list[0].children![0], list[1]]
    const owned = field('b', [rule('3', 'c')], { type, dataSourceList: list })
    const form = formOf([field('a', rules), owned, field('c')], { a: '1', b: picked }, editFlag)
    runRelations(form)
    return form
  }
  // Option 3 is disabled and leaves the choice. The rule of b that shows c matched it, so the
  // engine must run once more to hide c.
  const form = build([rule('1', without('3'))], [])
  expect(disabledOf(form.fields[1])).toEqual([true, false])
  expect(form.value.b.map(({ value }: any) => value)).toEqual(['2'])
  expect(shown(form), 'the rules of the emptied choice follow').toBe('ab')
  change(form, 'a', '2')
  expect(disabledOf(form.fields[1])).toEqual([false, false])
  // Enabling the option again does not bring back the choice that was dropped.
  expect(form.value.b).toHaveLength(1)

  expect(disabledOf(build([rule('1', without(3))], []).fields[1]), 'numbers name no option').toEqual([
    false,
    false,
  ])
  // In mode 2 the engine stops before it touches options or choices.
  expect(disabledOf(build([rule('1', without('3'))], [], undefined, 2).fields[1]), 'done').toEqual([
    false,
    false,
  ])
  // A choice held as a bare 3 has no `value` to look up among the switches, so it stays.
  expect(build([rule('1', without('3'))], 3, Type.radioField).value.b).toBe(3)
  // Option 3 is still allowed here, but a cascade's list is a path, and losing one node empties
  // it.
  expect(build([rule('1', without('2'))], [], Type.cascadeField).value.b, 'no half path').toEqual([])

  const only = (...addSubList: string[]) => ({ relationEnName: 'b', addSubList })
  // The unmatched rule disables 2 and 3, then the matching one enables 3 again. So 3 stays chosen
  // and "2" goes.
  const both = build([rule('2', only('2', '3')), rule('1', only('3'))], [])
  expect(disabledOf(both.fields[1])).toEqual([false, true])
  expect(
    both.value.b.map(({ value }: any) => value),
    'allowed by the rule that matches',
  ).toEqual([3])
})

test('links in a circle end', () => {
  // b and c name each other. The rule of c does not match, but that of a does, which is enough to
  // show b and, through it, c.
  const form = formOf(
    [field('a', [rule('1', 'b')]), field('b', [rule('1', 'c')]), field('c', [rule('2', 'b')])],
    {
      a: '1',
      b: '1',
      c: '1',
    },
  )
  change(form, 'a', '1')
  expect(shown(form)).toBe('abc')
})

test('the rules of 200 fields settle well within a frame', () => {
  const name = (index: number) => `f${index}`
  const indexes = Array.from({ length: 200 }, (_, index) => index)
  // 50 groups of 60 leaves, so switching walks 3050 options.
  const dataSourceList = Array.from({ length: 50 }, (_, group) => ({
    label: `${group}`,
    value: `${group}`,
    children: Array.from({ length: 60 }, (_, leaf) => ({ label: `${leaf}`, value: `${group}-${leaf}` })),
  }))
  // Each shape loads another part of the engine: following links from field to field, walking a
  // large option tree, and merging many rules on one target.
  const shapes: Record<string, (index: number) => TemplateRelation[]> = {
    'chains of ten': (index) =>
      index % 10 === 9
        ? []
        : [rule('1', name(index + 1)), rule('2', name(index + 1)), rule('1', name(index + 1))],
    'all switch the options of one': (index) => [
      rule('1', { relationEnName: name(0), removeSubList: [`${index % 50}-1`] }),
    ],
    'all name one field': () => [rule('1', name(199)), rule('2', name(199))],
  }
  for (const [shape, rules] of Object.entries(shapes)) {
    const fields = indexes.map((index) => field(name(index), rules(index), index ? {} : { dataSourceList }))
    const form = formOf(fields, Object.fromEntries(indexes.map((index) => [name(index), '1'])))
    // The fastest run counts, and the loop ends with the first one under 16 ms, the length of a
    // frame at 60 Hz.
    let best = Infinity
    // A busy machine holds up some of them.
    for (let tries = 0; tries < 100 && best >= 16; tries++) {
      const start = performance.now()
      runRelations(form)
      best = Math.min(best, performance.now() - start)
    }
    expect(best, shape).toBeLessThan(16)
  }
})
