/*
 * Lets a loader fail once and then succeed, and checks that the tap on the retry button fetches
 * the part without mounting anything again.
 */
import { mountKit, until } from '#testing/kit'
import { onFirstUse } from '#ui'
import { expect, test, vi } from 'vitest'

test('a part whose code is lost says so, and comes when it is asked for again', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  const part = { render: () => 'the part' }
  let isConnected = false
  const loader = async () => {
    if (!isConnected) throw new Error('no network')
    return part
  }
  const { element } = await mountKit(onFirstUse(loader))
  const retry = await until(() => element.querySelector('button'))
  expect(retry.textContent).toBe('加载失败，点击重试')
  // Set before the click, since the retry calls the same loader again and that reads the flag
  // then.
  isConnected = true
  retry.click()
  await until(() => element.textContent === 'the part')
})
