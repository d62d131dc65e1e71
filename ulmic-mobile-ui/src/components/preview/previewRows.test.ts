/*
 * Checks the rows that a preview makes of a template and a form, and the search for photos that
 * still wait for their upload. Fields are built by `field`, and `texts` turns the rows into short
 * `title:value` texts, so a whole preview can be compared as one list.
 */
import { expect, test } from 'vitest'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import { pendingPhotos } from '../../sending/pendingPhotos'
import { previewRows } from './previewRows'

/**
 * The name repeats `enName`, so the titles in the expected rows are also the keys of the form.
 */
const field = (enName: string, type: number = Type.textField, more: Partial<TemplateField> = {}) => ({
  enName,
  name: enName,
  type,
  ...more,
})

const texts = (fields: (TemplateField | TemplateField[])[], form: TemplateValue) =>
  previewRows(fields, form).map(({ title, value }) => `${title}:${value}`)

test('a preview shows exactly what the rules of the form show', () => {
  const showing = (relationValue: string, relationEnName: string, required?: number) => ({
    relationValue,
    enNameList: [{ relationEnName, required }],
  })
  // The state '2' matches '[12]', which brings out `danger` although its template hides it. It
  // does not match '3', so `reason` is left out. `remark` stays although '1' does not match; its
  // rule carries `required`. `inner` falls to `viewHidden`, and `gone` is hidden with no rule to
  // show it.
  const fields = [
    field('state', Type.radioField, {
      relationList: [showing('[12]', 'danger'), showing('1', 'remark', 1), showing('3', 'reason')],
      dataSourceList: [{ label: '有隐患', value: '2' }],
    }),
    [field('danger', Type.textField, { isShow: false }), field('remark')],
    field('reason'),
    field('inner', Type.textField, { viewHidden: 1 }),
    field('gone', Type.textField, { isShow: false }),
  ]
  const form = { state: '2', danger: '软管老化', remark: '已告知', reason: '旧的原因', inner: 'x', gone: 'x' }
  expect(texts(fields, form)).toEqual(['state:有隐患', 'danger:软管老化', 'remark:已告知'])
  expect(form.reason, 'the record is only looked at').toBe('旧的原因')
})

test('a signature tells who signed, or that nobody would', () => {
  const rated = { evaluateDataSourceList: [{ label: '满意', value: 5 }] }
  const fields = [field('签名', Type.signatureField, rated)]
  const rates = [
    { text: '态度', rate: 4 },
    { text: '速度', rate: 0 },
  ]
  // Signed by another, refused, and empty. The title says who signed only when there is a
  // signature, and a rate of 0 is not listed. The two judgement rows appear even when they have
  // nothing to show.
  const cases: [TemplateValue, string[]][] = [
    [
      { 签名: { photoUrl: 'a.png' }, 签名__evaluate: '5', 签名__rate: rates, 签名__replace: true },
      ['签名（代签）:a.png', '评价:满意', '评分:态度-4星'],
    ],
    [{ 签名: 'false' }, ['签名:拒绝签名', '评价:', '评分:']],
    [{}, ['签名:', '评价:', '评分:']],
  ]
  for (const [form, shown] of cases) expect(texts(fields, form)).toEqual(shown)
  // Without `__replace` the customer signed himself; type 2 is the row of a picture.
  expect(previewRows(fields, { 签名: 'b.png' })[0]).toMatchObject({ title: '签名（自签）', type: 2 })
})

test('photos that wait for their upload are found wherever a form holds them', () => {
  const card = field('cards', Type.cardFormField, { dataSourceList: [field('picture', Type.photoField)] })
  const fields = [[field('photos', Type.photoField), field('signature', Type.signatureField)], card]
  // A waiting photo has a `localId` and an empty `photoUrl`; those with a `photoUrl` or `url` are
  // passed over.
  const waiting = ['a', 'b', 'c'].map((localId) => ({ localId, photoUrl: '' }))
  const [a, b, c] = waiting
  const form = {
    photos: [{ photoUrl: 'x' }, a, { url: 'y' }],
    signature: b,
    cards: [{ picture: [c] }, { picture: '' }],
  }
  expect(pendingPhotos(fields, form)).toEqual(waiting)
  // An empty text or a refusal may stand where photos are expected, and must not be taken for one.
  expect(pendingPhotos(fields, { photos: '', signature: 'false' })).toEqual([])
})
