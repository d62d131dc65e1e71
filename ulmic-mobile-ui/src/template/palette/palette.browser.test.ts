/*
 * Runs the palette in a browser with one required field and spies as listeners. It follows a user
 * from the empty field to a typed name, the two buttons and a palette without its cancel button.
 */
import { mountKit, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type } from '../../types'
import palette from './index.vue'

test('a list screen learns of validity, action and cancel, and finds the conditions in its own record', async () => {
  const [onValidateChange, onAction, onCancel] = [vi.fn(), vi.fn(), vi.fn()]
  const dataSource = [{ enName: 'userName', name: '姓名', type: Type.textField, required: 1 }]
  const value = {} as Record<string, any>
  const props = { title: '筛选', actionName: '查询', dataSource, value, onValidateChange, onAction, onCancel }
  const { props: given } = await mountKit(palette, props)
  // Waits for the first report as well: before it `lastCall` is undefined, which is not false.
  await until(() => onValidateChange.mock.lastCall?.[0] === false)
  await userEvent.fill(page.getByLabelText('姓名'), '陈')
  await until(() => onValidateChange.mock.lastCall?.[0] === true)
  // The typed name lands in the very object that was handed in.
  expect(value.userName).toBe('陈')

  await page.getByRole('button', { name: '查询' }).click()
  await page.getByRole('button', { name: '取 消' }).click()
  expect([onAction, onCancel].map((listener) => listener.mock.calls.length)).toEqual([1, 1])
  // The mounted props are changed in place, so the running palette has to react.
  Object.assign(given, { showCancel: false })
  await expect.element(page.getByRole('button', { name: '取 消' })).not.toBeInTheDocument()
})
