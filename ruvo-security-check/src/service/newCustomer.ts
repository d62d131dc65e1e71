import { askServer } from '#framework'
import type { Id } from '../record/types'

const ask = async <T>(path: string, params: Record<string, any>) => {
  const options = { url: `/safecheck/mobile/${path}`, params, prefixName: 'safechecknew' }
  return (await askServer<T | null>(options, { unanswered: '提交超时' })).result
}

/** Those of the tags that other meters carry already. */
export const boundTags = async (rfIds: string) =>
  (await ask<string[]>('scatter/isRfIdRepeat', { rfIds })) ?? []

/** Answers the inspection that was made for the new customer. */
export const addCustomer = async (request: object) =>
  (await ask<{ taskRecordId?: Id }>('user/addUser', { reqJson: JSON.stringify(request) }))?.taskRecordId
