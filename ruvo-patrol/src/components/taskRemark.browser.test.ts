/*
 * Checks that the remark dialog ignores a tap on cancel right after it has opened, and that a
 * later tap calls `onLeave`.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import taskRemark from './taskRemark.vue'

test('the rest of the double tap that has completed a task does not turn its remark down', async () => {
  const onLeave = vi.fn()
  const { props } = await mountKit(taskRemark, { show: false, taskId: 'K1', onLeave })
  const cancel = () => document.querySelector<HTMLElement>('.van-dialog__cancel')
  props.show = true
  await until(cancel)
  cancel()!.click()
  await settled()
  expect(document.body.textContent).not.toContain('任务已完成')
  // Half a second later the same tap must count, so the dialog can't stay deaf to it.
  await new Promise((resolve) => setTimeout(resolve, 500))
  cancel()!.click()
  await until(() => onLeave.mock.calls.length)
})
