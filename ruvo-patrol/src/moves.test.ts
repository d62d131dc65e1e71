/*
 * Puts page stacks of plain names and form pages into the runtime and checks how many screens
 * `getBackCount` goes back.
 */
import { ulmic } from '#framework'
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { formPage, getBackCount } from './moves'

test('a chain of forms is left as one', () => {
  startRuntime()
  const back = (...pages: (string | ReturnType<typeof formPage>)[]) => {
    ulmic.runtime.pageList = pages.map((pageUrl) => ({ pageUrl }))
    ulmic.runtime.currentPageIndex = pages.length - 1
    return getBackCount()
  }
  expect(back('PAIndex', 'PATaskList')).toBe(1)
  expect(back('PATaskList', formPage('PANewDeviceMaintain'))).toBe(1)
  expect(back('PATaskList', formPage('PANewDeviceMaintain'), formPage('PADangerReport'))).toBe(2)
  // Counting runs down from the top and stops at the first page that is no form, so the form below
  // PADeviceDetail doesn't count.
  expect(back(formPage('PACreateTask'), 'PADeviceDetail', formPage('PAAddDealEvent'))).toBe(1)
})
