/*
 * Walks the form screen through a failed load, a retry and a position that comes late, with the
 * outside answers mocked. The submit button must be absent until `load` has succeeded, and a tap
 * on it must send nothing before the address is filled in.
 */
import { ULMLocation } from '#framework'
import { mountKit, settled, until } from '#testing/kit'
import { TemplateFieldType } from '#ui'
import { expect, test, vi } from 'vitest'
import entryScreen from './entryScreen.vue'

test('the form comes once what it needs is there, and goes out once the place is known', async () => {
  // Takes over the callback that the screen hands to `getLocation`, so the test decides when the
  // position arrives.
  let locate = (_lat: number, _lng: number, _address: string) => {}
  vi.spyOn(ULMLocation, 'getLocation').mockImplementation((found) => void (locate = found!))
  const load = vi.fn().mockRejectedValueOnce(new Error('网络超时')).mockResolvedValue(undefined)
  const send = vi.fn().mockResolvedValue(undefined)
  const { element, props } = await mountKit(entryScreen, {
    title: '巡检',
    fields: [{ name: '我的位置', enName: 'address', type: TemplateFieldType.textField, addEdit: 0 }],
    value: { address: '' },
    place: ({ address }: { address: string }) => ({ address }),
    load,
    send,
  })
  const button = (text: string) =>
    [...element.querySelectorAll('button')].find(({ textContent }) => textContent?.includes(text))

  await until(() => button('点击重试'))
  expect(button('提交')).toBeUndefined()
  button('点击重试')!.click()
  await until(() => button('提交'))

  button('提交')!.click()
  await settled()
  expect(send).not.toHaveBeenCalled()
  locate(30, 120, '滨河路18号')
  await until(() => props.value.address)
  button('提交')!.click()
  await until(() => send.mock.calls.length)
})
