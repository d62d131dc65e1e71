/*
 * Opens the safety briefing in a running app, with the server request replaced by a mock, and
 * looks at what reaches the document.
 */
import { ULMNet } from '#framework'
import { startApp, until } from '#testing'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { briefCustomer } from './briefing'

test('rules pasted from a word processor change nothing but themselves', async () => {
  await startApp({ screens: { Record: { render: () => h('div') } } })
  const content =
    '<style>.tz-footer { display: none }</style><b>用气须知</b><form action="https://example.com"><input /></form>'
  // The answer is handed over while the request is being made, so the dialog needs no server.
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((_options, success) => {
    success?.({ result: { title: '安全宣讲', content } } as any)
    return undefined
  })
  briefCustomer(false)
  // The bold heading outlives the cleaning, and its parent is the element that holds the rules.
  const rules = await until(() => document.querySelector('.van-dialog__message b')?.parentElement)
  expect(rules.querySelector('style, form')).toBeNull()
})

test('who wants to sign sees that the rules are still on their way', async () => {
  await startApp({ screens: { Record: { render: () => h('div') } } })
  // The success callback isn't called, so the briefing stays at its loading toast.
  vi.spyOn(ULMNet, 'doRequest').mockReturnValue(undefined)
  briefCustomer(false)
  await until(() => document.querySelector('.van-toast--loading'))
})
