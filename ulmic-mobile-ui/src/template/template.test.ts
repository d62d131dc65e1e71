/*
 * Checks the pure helpers behind the form's fields: what typing leaves of a text or number, what a
 * mode makes of a field, and how a descriptor's address is split. They need no page, so most cases
 * are tables of input and expected result.
 */
import { expect, test } from 'vitest'
import { acceptNumber } from '../components/quantity/acceptNumber'
import { TemplateFieldType, type TemplateField } from '../types'
import { cutText, filterText, holdNumber } from './input'
import { fieldMode } from './mode'
import { readTemplateUrl } from './url'

test('what a number field takes of a typed text', () => {
  // Further decimals are cut, not rounded, and a second point is dropped. Full-width digits and
  // "。" count as digits and point.
  const decimals = {
    '00012.3456': '12.34',
    '-0.5': '-0.5',
    '1.2.3': '1.23',
    '--5': '-5',
    '12,345.678': '12345.67',
    '１2。5': '12.5',
  }
  // Unfinished numbers such as "-" and "5." stay, so that typing can go on.
  const more = { '-000.5': '-0.5', '007': '7', '-05': '-5', '00': '0', '.5': '.5', '5.': '5.', '-': '-' }
  for (const [text, kept] of Object.entries({ ...decimals, ...more }))
    expect(acceptNumber(text, 2)).toBe(kept)
  // Without a number of decimals the point is dropped and its digits stay: "12.5" becomes "125".
  const whole = { '12.5': '125', '0005': '5', '000': '0', '-00': '-0', '-': '-', '1-2': '12' }
  for (const [text, kept] of Object.entries(whole)) expect(acceptNumber(text)).toBe(kept)
})

test('what a text field takes: no pictographs, all that people write', () => {
  // Digits, "*" and "#" go only as part of a keycap, as "1️⃣" does below.
  const kept = '燃气表，No.12*#｜𠮷 ㎡ ℃ é｜（测试）'
  expect(filterText(kept)).toBe(kept)
  expect(filterText('a😀b👨‍👩‍👧c🏳️‍🌈d❤️e1️⃣f→g①h©i™j')).toBe('abcdefghij')
})

test('a text is cut to its length, never within a character', () => {
  expect(cutText('abcd', 3)).toBe('abc')
  // "𠮷" takes two code units; a cut at 3 would leave its first half, which is removed too.
  expect(cutText('ab𠮷', 3)).toBe('ab')
  expect(cutText('abcd', undefined)).toBe('abcd')
  // "1234.5" keeps three places before the point and what follows it: "123.5". A minus sign takes
  // up a place.
  const numbers = { '-1234': '-12', '1234.5': '123.5', '12.345': '12.345', '12345.6': '123.6' }
  for (const [text, cut] of Object.entries(numbers)) expect(cutText(text, 3, true)).toBe(cut)
})

test('a number field holds a number where a number holds every digit', () => {
  // Up to 15 digits become a number. The 19-digit one would lose digits, and 0.0000001 would be
  // written with an exponent, so both stay text.
  const cases = [
    ['0.50', 0.5],
    ['-', ''],
    ['-.', ''],
    ['', ''],
    [7, 7],
    ['123456789012345', 123456789012345],
    ['6222021234567890123', '6222021234567890123'],
    ['0.0000001', '0.0000001'],
  ]
  for (const [typed, held] of cases) expect(holdNumber(typed)).toBe(held)
})

test('the mode of a form locks, hides and requires its fields', () => {
  const modeOf = (more: Partial<TemplateField>, editFlag: number) => {
    const field = {
      enName: 'f',
      name: 'f',
      type: TemplateFieldType.textField,
      isShow: true,
      required: 1,
      ...more,
    }
    const { isShow, isDisabled, isRequired } = fieldMode(field, editFlag)
    return `${isShow ? 'shown' : 'hidden'}${isDisabled ? ' locked' : ''}${isRequired ? ' required' : ''}`
  }
  expect(modeOf({}, 0)).toBe('shown required')
  expect(modeOf({ addEdit: 0 }, 0)).toBe('shown locked')
  // Only the number 0 locks, not the text "0".
  expect(modeOf({ addEdit: '0' as any }, 0)).toBe('shown required')
  // Hidden by its mode, the field is still required; `isShow: false`, as a rule sets it, lifts
  // that.
  expect(modeOf({ addHidden: 1 }, 0), 'still checked').toBe('hidden required')
  expect(modeOf({ addHidden: 1 }, 1)).toBe('shown required')
  expect(modeOf({ display: 0 }, 1)).toBe('hidden required')
  expect(modeOf({ display: 0, expand: true }, 1)).toBe('shown required')
  expect(modeOf({ isShow: false }, 1)).toBe('hidden')
  expect(modeOf({}, 2)).toBe('shown locked')
  expect(modeOf({ viewEdit: 1 }, 2)).toBe('shown')
  // Mode 3 has no switches of its own: nothing locks, hides or requires.
  expect(modeOf({ addEdit: 0, addHidden: 1 }, 3)).toBe('shown')
})

test('addresses of descriptors are split, not decoded', () => {
  expect(readTemplateUrl('/list')).toEqual({ path: '/list', items: [] })
  // A second "=" makes a third part, an item without "=" has one, and "k=" has an empty second
  // part.
  expect(readTemplateUrl('/list?type=%2F=2&area--region&k=')).toEqual({
    path: '/list',
    items: [
      { text: 'type=%2F=2', parts: ['type', '%2F', '2'] },
      { text: 'area--region', parts: ['area--region'] },
      { text: 'k=', parts: ['k', ''] },
    ],
  })
})
