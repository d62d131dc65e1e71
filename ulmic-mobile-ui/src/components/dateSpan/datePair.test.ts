/*
 * Checks the messages of two linked date fields, and those for a span that is about to be asked
 * for. Each case fills a form, runs the checks of both fields and compares the two messages, start
 * field first.
 */
import { expect, test } from 'vitest'
import { datePair, spanProblem } from './datePair'

const messagesOf = (from: string, to: string, rules?: Parameters<typeof datePair>[3]) => {
  const form = { from, to }
  const pair = datePair(
    () => form,
    { enName: 'from', name: '开始日期' },
    { enName: 'to', name: '结束日期' },
    rules,
  )
  // These fields bring no checks of their own, so the pair's check is the first. It reads both
  // dates from the form, which is why its value argument may be undefined.
  return pair.map(({ name, checkFuncList }) => checkFuncList![0]!(name, undefined))
}

test('two dates of a form object to each other', () => {
  const month = { maxDays: 30 }
  const own = { messages: ['晚了', '早了'] as [string, string] }
  // With a limit of 30, March 1 to 30 is 29 days apart and passes; March 1 to 31 is 30 apart and
  // fails.
  const cases: [string, string, Parameters<typeof datePair>[3], string, string][] = [
    ['', '2024-03-01', undefined, '', ''],
    ['2024-03-01', '2024-03-01', undefined, '', ''],
    ['2024-03-02', '2024-03-01', undefined, '开始日期不能大于结束日期！', '结束日期不能小于开始日期！'],
    ['2024-03-02', '2024-03-01', own, '晚了', '早了'],
    ['', '', month, '', ''],
    ['', '2024-03-01', month, '开始日期不能为空！', ''],
    ['2024-03-01', '', month, '', '结束日期不能为空！'],
    ['2024-03-01', '2024-03-30', month, '', ''],
    [
      '2024-03-01',
      '2024-03-31',
      month,
      '开始日期与结束日期不能超过30天！',
      '结束日期与开始日期不能超过30天！',
    ],
  ]
  for (const [from, to, rules, ...messages] of cases) {
    expect(messagesOf(from, to, rules), `${from}–${to}`).toEqual(messages)
  }
})

test('a span to ask for has both dates in their order', () => {
  expect(spanProblem('', '2024-03-01')).toBe('请选择开始时间')
  expect(spanProblem('2024-03-01', '')).toBe('请选择结束时间')
  expect(spanProblem('2024-03-02', '2024-03-01')).toBe('开始时间不能大于结束时间')
  expect(spanProblem('2024-03-01', '2024-03-01')).toBe('')
})
