/*
 * Reopens one mounted dialog for the same customer and then for another, and reads `remark` after
 * each opening.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test } from 'vitest'
import pullBlack from './pullBlack.vue'

test('a reason that was typed for one customer stays his, also when his dialog was closed by a new start', async () => {
  const { component, props } = await mountKit(pullBlack, { show: false, userNo: '10017', reasons: [] })
  const open = async (userNo: string) => {
    // Closing and the new number arrive in one update, so the dialog can't count on being open
    // when the customer changes.
    Object.assign(props, { show: false, userNo })
    await settled()
    props.show = true
    await settled()
    return component().value.remark
  }
  await open('10017')
  component().value.remark = '多次拒绝安检'
  expect(await open('10017')).toBe('多次拒绝安检')
  expect(await open('10018')).toBeUndefined()
})
