/*
 * Drives a query field through its popup: open it from the form, search by name, fill the form
 * from a hit. `openPopup` mounts and opens, `search` types and sends, and `hits` reads the cards
 * shown at that moment.
 */
import { holdBack } from '#testing/kit'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type, type TemplateField } from '../../types'
import { mountForm, until } from '../mountForm'

const fields: TemplateField[] = [
  {
    enName: 'customerQuery',
    name: '查找用户',
    type: Type.queryField,
    searchUrl: '/lab/customers?state=1&customerName=',
    searchTemplateUrl: '/lab/template?searchTemplate=customerSearch&contentTemplate=customerCard&param=code',
  },
  { enName: 'customerName', name: '姓名', type: Type.textField },
  { enName: 'phone', name: '电话', type: Type.textField },
]

const popup = page.getByRole('dialog')
const hits = () => [...document.querySelectorAll<HTMLElement>('.query-hit')].map((hit) => hit.innerText)

async function openPopup() {
  // The phone starts with another number, so the fill is seen to overwrite a value that is there.
  const form = await mountForm(fields, { phone: '1' })
  const open = () => page.getByRole('button', { name: '查询' }).click()
  await open()
  await expect.element(popup.getByRole('button', { name: '搜索' })).toBeVisible()
  return { ...form, open }
}

const search = async (name: string) => {
  await userEvent.fill(popup.getByRole('textbox').first(), name)
  await popup.getByRole('button', { name: '搜索' }).click()
}

test('a hit that was found fills the form', async () => {
  const { props } = await openPopup()
  // A search without a name asks for it first; the dialog stays open for the next try.
  await popup.getByRole('button', { name: '搜索' }).click()
  await expect.element(page.getByText('请输入必填信息！')).toBeVisible()
  await search('陈')
  await until(() => hits().length === 1)
  // The phone is on the card only once it is unfolded.
  expect(hits()[0]).not.toContain('电话')
  await popup.getByRole('button', { name: '展开' }).click()
  expect(hits()[0]).toContain('13800001023')
  await popup.getByRole('button', { name: '回填' }).click()
  await until(() => props.value.customerName === '陈知微')
  expect(props.value.phone).toBe('13800001023')
})

test('closing ends a search that is under way, and the next opening starts afresh', async () => {
  const { open } = await openPopup()
  // Set up before the search, so that its request is still open when the popup closes and its
  // answer is let go only afterwards.
  const { held, release } = holdBack('/lab/customers')
  await search('陈')
  await held()
  await popup.getByRole('button', { name: '取消' }).click()
  await release()
  await open()
  await expect.element(popup.getByRole('textbox').first()).toHaveValue('')
  // Neither the typed name nor the late answer may turn up in the reopened popup.
  expect(hits()).toEqual([])
  await search('许')
  await until(() => hits().length === 1)
})
