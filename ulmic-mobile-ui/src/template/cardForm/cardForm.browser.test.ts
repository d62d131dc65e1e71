/*
 * Drives a card form field in the browser and checks how the state of single cards adds up to the
 * validity of the whole form. `show` mounts a form with the one field `devices`. The tests then
 * act through the page or write to `props.value` as a host would, and wait for the verdict, which
 * follows later.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { TemplateFieldType as Type, type TemplateField } from '../../types'
import { Utils } from '../../utils'
import { mountForm, settled, until } from '../mountForm'

const devices = {
  enName: 'devices',
  name: '设备',
  type: Type.cardFormField,
  dataSourceList: [
    { enName: 'name', name: '名称', type: Type.textField, required: 1 },
    { enName: 'kind', name: '种类', type: Type.textField, defaultValue: '灶具' },
  ],
}

async function show(rows: object[], more: Partial<TemplateField> = {}) {
  const value: Record<string, any> = { devices: rows }
  // `more` reaches only the mounted field; the value is prepared from the plain `devices`
  // template.
  Utils.resetTemplatesData([devices], value)
  const form = await mountForm([{ ...devices, ...more }], value)
  await until(() => form.element.querySelector('.tz-card-form .tz-cell'))
  const titles = () =>
    [...form.element.querySelectorAll('.tz-card-form .tz-group-title__text')].map(
      (title) => title.textContent,
    )
  return { ...form, titles }
}

test('cards are added and deleted, and the form is valid when every card is', async () => {
  const { titles, type, isValid, submission, props } = await show([{ name: '表' }])
  await until(isValid)
  // A single card offers no delete button. Waiting for a valid form first makes sure that the card
  // has been drawn.
  await expect.element(page.getByRole('button', { name: '删除' })).not.toBeInTheDocument()

  await page.getByRole('button', { name: '添加' }).click()
  await until(() => !isValid())
  expect(titles()).toEqual(['设备[0]', '设备[1]'])
  await page.getByRole('button', { name: '删除' }).first().click()
  await settled()
  // The filled card was deleted. The blank one moves up to index 0 and keeps the form invalid.
  expect([titles(), isValid()]).toEqual([['设备[0]'], false])
  await type('名称', '灶')
  await until(isValid)
  // The kind was never typed: it comes from the `defaultValue` of its field.
  expect(submission()).toEqual({ devices: [{ name: '灶', kind: '灶具' }] })

  await page.getByRole('button', { name: '添加' }).click()
  await until(() => !isValid())
  // The blank second card still counts as invalid here. Replacing the array from outside has to
  // drop its verdict too.
  props.value.devices = [{ name: '表' }]
  await until(isValid, 'a card that is gone blocks nothing')
})

test('a choice in one card changes no other, nor the next one', async () => {
  const kind = {
    enName: 'kind',
    name: '种类',
    type: Type.pickerField,
    controlOthersHideTargetKeys: { 1: ['size'] },
    controlOthersViewTargetKeys: ['brand'],
    dataSourceList: [
      { label: '灶具', value: '1', brand: '华灶' },
      { label: '热水器', value: '2', brand: '暖泉' },
    ],
  }
  const text = { type: Type.textField }
  const dataSourceList = [
    kind,
    { enName: 'size', name: '升数', key: 'size', ...text },
    { enName: 'brand', name: '品牌', ...text },
  ]
  const value = { devices: [{ _uuid: 'a', kind: '2' }, { _uuid: 'b' }] }
  const { element, props } = await mountForm([{ ...devices, dataSourceList }], value)
  const cards = () => [...element.querySelectorAll<HTMLElement>('.tz-card-form > *')]
  const sizes = () => cards().map((card) => card.innerText.includes('升数'))
  await until(() => sizes().join() === 'true,true')
  // Opens the picker of the second card. Confirming takes the first option, value '1', which hides
  // `size` in that card and sets its brand to 华灶. The first card keeps '2' and 暖泉, and the card
  // added afterwards starts without a brand.
  await page.getByText('种类').nth(1).click()
  await page.getByRole('button', { name: '确定' }).click()
  await until(() => sizes().join() === 'true,false')
  await page.getByRole('button', { name: '添加' }).click()
  await until(() => sizes().join() === 'true,false,true')
  expect(props.value.devices.map(({ brand }: any) => brand)).toEqual(['暖泉', '华灶', undefined])
})

test('cards that are folded away are checked all the same', async () => {
  const { isValid, props } = await show([{ name: '' }], { display: 0 })
  await until(() => !isValid())
  props.value.devices[0].name = '表'
  await until(isValid)
})
