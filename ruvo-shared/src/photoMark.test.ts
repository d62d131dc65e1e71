/*
 * Checks the text written onto photos and the search for the user's position. The framework runs
 * with a real store, while the locating call is replaced by one that answers later, so that a
 * search can be given up before its result arrives.
 */
import { settled } from '#testing'
import { startRuntime } from '#testing/runtime'
import { ULMLocation } from '#framework'
import { expect, test, vi } from 'vitest'
import { markText, takePosition, withPlace } from './photoMark'

const words = { who: '抄表人', when: '拍照时间' }

test('a mark names the user, the household and the place; another place can be put into it', () => {
  const { store } = startRuntime()
  // No user is loaded yet, so there is no mark.
  expect(markText(words)).toBeUndefined()
  store.commit('tolvar/APP_USERINFO', { sysUserId: '7', userName: '林晓舟', jobNumber: 'A12' })
  const mark = markText(words, '明湖苑3栋', '锦江大道')!
  expect(mark).toBe('抄表人：林晓舟（A12）\n拍照时间：__now__\n用户地址：明湖苑3栋\n定位地址：锦江大道')
  // "$&" is special in a replacement text; the place must go in literally, hence also the function
  // here.
  expect(withPlace(mark, '$& 河边')).toBe(mark.replace('锦江大道', () => '$& 河边'))
  expect(withPlace('无', '河边')).toBe('无')
})

test('a position that comes after its record was left is not told', async () => {
  const locate = vi
    .spyOn(ULMLocation, 'getLocation')
    .mockImplementation((ok) => void setTimeout(() => ok?.(1, 2, '河边')))
  const [kept, left] = [vi.fn(), vi.fn()]
  takePosition(kept)
  // The second pair of brackets gives the search up at once, before the delayed answer.
  takePosition(left)()
  await settled()
  expect(kept.mock.calls.map(([{ state, address }]) => [state, address])).toEqual([
    [1, '正在获取当前地理位置信息'],
    [2, '河边'],
  ])
  // Just the "running" state, which is told before `takePosition` returns.
  expect(left).toHaveBeenCalledOnce()
  locate.mockRestore()
})
