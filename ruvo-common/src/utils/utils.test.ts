/*
 * Pins down the date helpers and the link helpers of the common utilities: how times are
 * subtracted and compared, how a link is split into a screen name and parameters, and how values
 * are escaped when added to an address.
 */
import { expect, test } from 'vitest'
import { compareDate, getDateDiff, getHourAndMinute, getNowDateTime } from '.'
import { appendQuery, parseMenuLink, parseMessageLink } from './screenLink'

test('times are compared and subtracted as local time', () => {
  // The result is the second time minus the first, in hours with two decimals.
  expect(getDateDiff('2024-01-05 08:00:00', '2024-01-05 09:30:00')).toBe('1.50')
  expect(getDateDiff('2024-01-05 09:30', '2024-01-05 08:00')).toBe('-1.50')
  expect(compareDate('2024-01-05', '2024-01-05 00:00')).toBe(0)
  expect(compareDate('2024-01-06', '2024-01-05')).toBe(1)
  // Texts that are no dates don't count as equal, even to themselves.
  expect(compareDate('?', '?')).toBe(-1)
  expect(getHourAndMinute('2024-01-05 08:30:00')).toBe('08:30')
  expect(getHourAndMinute('08:30')).toBe('08:30')
  expect(getNowDateTime()).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
})

test('menus and messages name a screen and its parameters, each in its own way', () => {
  expect(parseMenuLink('COSummary')).toEqual({ name: 'COSummary', params: {} })
  expect(parseMenuLink('PAIndex?a=1&b&c=2=3')).toEqual({ name: 'PAIndex', params: { a: '1' } })
  // Unlike a menu link, a message link keeps a bare name as empty text and cuts a value at its
  // second equals sign.
  expect(parseMessageLink('PAIndex?a=1&b&c=2=3&=4')).toEqual({
    name: 'PAIndex',
    params: { from: 'Message', a: '1', b: '', c: '2' },
  })
  expect(parseMessageLink('SCTaskRecord?taskRecordId=77').params).toEqual({
    from: 'Message',
    taskRecordId: '77',
    type: 'message',
    currentIndex: 0,
    taskRecordIdList: ['77'],
  })
  expect(parseMessageLink('SCTaskRecord').params!.taskRecordIdList).toEqual([0])
})

test('a value added to an address never ends early', () => {
  expect(appendQuery('x.html', { name: 'A&B#1', logo: undefined })).toBe('x.html?name=A%26B%231&logo=')
  expect(appendQuery('x.html?a=1', { b: 'é=/' })).toBe('x.html?a=1&b=é=/')
  // encodeURI leaves & as it is, so the %26 has to come from appendQuery itself.
  expect(appendQuery('x', { b: '燃 气&' }, encodeURI)).toBe('x?b=%E7%87%83%20%E6%B0%94%26')
})
