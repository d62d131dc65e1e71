/*
 * Checks in a running app that overlayDrafts takes a reader's entries from the stored draft but
 * the customer's place from the list.
 */
import { ulmic, writeDraft } from '#framework'
import { startApp } from '#testing'
import { expect, test } from 'vitest'
import { TaskRecordCacheModel } from '../models'
import type { Customer } from '../record/types'
import { overlayDrafts } from './drafts'

test('a customer who was read stands where the reader has put him since', async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', `reader-${Date.now()}`)
  const customer = { taskId: 3, innerUserNo: 'A', recordList: [{ taskRecordId: 9 }], sortNo: 2 }
  await writeDraft(TaskRecordCacheModel, { ...customer, userName: '许怀瑾' })
  // The draft was stored with sortNo 2 and the list says 7.5, so the two sources can be told
  // apart.
  const [shown] = await overlayDrafts([{ ...customer, sortNo: 7.5 } as unknown as Customer])
  expect(shown).toMatchObject({ isCache: true, userName: '许怀瑾', sortNo: 7.5 })
})
