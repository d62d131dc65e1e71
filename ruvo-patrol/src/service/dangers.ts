import type { FieldContext } from '../forms/itemFields'
import type { Id, TemplateItem } from '../record/types'
import { dictionary, getIssueList } from './options'
import { resultOf } from './server'

/** What an abnormal answer needs to become a hidden danger. */
export async function issueContext(items: TemplateItem[]): Promise<FieldContext['issues']> {
  if (!items.some(({ asIssue }) => asIssue)) return undefined
  const [kinds, priorities] = await Promise.all([getIssueList(), dictionary('issuePriority')])
  return { names: Object.fromEntries(kinds.map(({ value, name }) => [value, name])), priorities }
}

/** An event with its task and its form: by its own id, or by that of the danger that has become it. */
export const eventDetail = (what: { id: Id; recordId?: Id } | { originId: Id }) =>
  resultOf<Record<string, any> | null>('/app/event/getTaskRelevantInfoById', what)
