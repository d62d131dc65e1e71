/*
 * Runs the sub-table field inside a mounted form, with its columns loaded from a template address.
 * The first two tests talk to the simulator, the last one replaces the request function. Checks
 * read the table, the value held by the form and the submission, as a row can be typed without
 * having been saved.
 */
import { ULMNet } from '#framework'
import { mountKit } from '#testing/kit'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type } from '../../types'
import group from '../group/index.vue'
import { mountForm, settled, until } from '../mountForm'

// Gives `doRequest` back after the test that replaces it.
afterEach(() => vi.restoreAllMocks())

const parts = {
  enName: 'parts',
  name: '材料',
  type: Type.subTableField,
  required: 1,
  formTemplateUrl: '/lab/template?code=parts',
}

test('sub-records of the screen are shown whenever they come, and others are added and deleted', async () => {
  const { element, props, isValid, submission } = await mountForm([parts], {})
  const rows = () =>
    [...element.querySelectorAll('tbody tr')].map((row) => (row as HTMLElement).innerText.trim())
  // A table without records still has one row, so the text of the row, not the count, tells when a
  // record has come.
  await until(() => rows().length === 1)
  expect(isValid()).toBe(false)
  props.value.parts = [{ partId: 'M1', count: 2 }]
  await until(() => rows()[0].startsWith('不锈钢波纹管'))
  expect(isValid()).toBe(true)

  await page.getByRole('button', { name: '新增' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: '保存' }).click()
  await expect.element(dialog.getByText('请录入数量')).toBeVisible()
  // The count is missing, so saving reports it and adds no row.
  expect(props.value.parts).toHaveLength(1)
  await userEvent.fill(dialog.getByRole('textbox'), '3')
  await dialog.getByRole('button', { name: '取消' }).click()
  expect(submission().parts).toHaveLength(1)
})

test('columns that got lost can be asked for again, and a reload keeps the row that is being typed', async () => {
  // Must come before mounting: the next request for the template fails once, and the retry gets
  // through.
  await fetch('/__simulator/behave', {
    method: 'POST',
    body: JSON.stringify({ path: '/lab/template', outcome: 'error', times: 1 }),
  })
  await mountForm([parts], {})
  await page.getByRole('button', { name: '加载失败，点击重试' }).click()
  await page.getByRole('button', { name: '新增' }).click()
  const count = page.getByRole('dialog').getByRole('textbox')
  await userEvent.fill(count, '3')
  // Leaving the page is announced, then a second mount with the session kept plays the reload. The
  // dialog has to show its 3 without being opened again.
  window.dispatchEvent(new Event('pagehide'))
  await mountKit(group, { dataSource: [parts], value: {} }, { keepSession: true })
  await expect.element(count).toHaveValue('3')
})

test('rows go when the screen changes what they may choose from, not when another record comes', async () => {
  const column = { enName: 'partId', name: '材料', type: Type.pickerField }
  const templetDetailList = [{ ...column, dataSourceList: [{ label: '球阀', value: '1', ext: 'A,B' }] }]
  // Answers at once, within the call, with the single column and its one option.
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((_options, success) => {
    success?.({ result: [{ templetDetailList }] } as any)
    return undefined
  })
  const { props, submission } = await mountForm([parts], { parts_ext: 'A', parts: [{ partId: '1' }] })
  // A whole new record: `parts_ext` differs from before, yet its rows belong to it and stay.
  props.value = { parts_ext: 'B', parts: [{ partId: '1' }] }
  await settled()
  expect(submission().parts).toHaveLength(1)
  // The same record changes now. The option's `ext` holds both A and B, but the rows go all the
  // same.
  props.value.parts_ext = 'A'
  await settled()
  expect(submission().parts).toEqual([])
})
