/*
 * Checks the quantity field together with a host that may change what it is told. `show` plays
 * that host: it stores typed wishes capped at `STOCK` and steps as they come, and `type` replaces
 * the text and returns both the field's text and the stored value.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import quantity from './index.vue'

const STOCK = 5

async function show(value: number) {
  const { props, element } = await mountKit<Record<string, any>>(quantity, {
    value,
    onInput: (wanted: number) => (props.value = wanted > STOCK ? STOCK : wanted),
    onStep: (wanted: number) => (props.value = wanted),
  })
  const input = element.querySelector('input')!
  const type = async (text: string) => {
    await userEvent.clear(input)
    await userEvent.keyboard(text)
    await settled()
    return [input.value, props.value]
  }
  return { input, props, type }
}

test('a typed quantity keeps its own text until the field is left', async () => {
  const { input, props, type } = await show(1)
  // The field must keep "2." while 2 is stored. Were the stored number written back, the point
  // would be lost and the next keys would give 225.
  expect(await type('2.')).toEqual(['2.', 2])
  await userEvent.keyboard('25')
  expect([input.value, props.value]).toEqual(['2.25', 2.25])
  expect(await type('.5')).toEqual(['.5', 0.5])
  expect(await type('-3')).toEqual(['3', 3])
  await userEvent.clear(input)
  // An emptied field reports 0 but stays empty, so that a new number can be typed; the 0 appears
  // when the field is left.
  expect([input.value, props.value]).toEqual(['', 0])
  input.blur()
  await settled()
  expect(input.value).toBe('0')
})

test('what the host makes of a wish is shown, also when nothing changes by it', async () => {
  const { type } = await show(STOCK)
  // After "5" the host holds 5. The "6" makes 56, which is capped to 5 again, so the prop does not
  // change and yet the field must go back to "5".
  expect(await type('56')).toEqual(['5', 5])
  expect(await type('7')).toEqual(['5', 5])
})

test('the buttons count in whole steps, without binary losses and not below nothing', async () => {
  const { props } = await show(2.2)
  await page.getByRole('button', { name: '增加' }).click()
  expect(props.value).toBe(3.2)
  props.value = 0.2
  await page.getByRole('button', { name: '减少' }).click()
  // One step down from 0.2 would be -0.8; it ends at 0, where the button disappears.
  expect(props.value).toBe(0)
  await settled()
  expect(page.getByRole('button', { name: '减少' }).query()).toBeNull()
})
