import type { FieldContext } from '../record/itemFields'
import { nameDangers, type FormPart } from '../record/form'
import type { Id, TemplateItem } from '../record/types'
import { dictionary, getIssueList } from './options'
import { resultOf } from './server'

/** What a form begins with whose abnormal answers become hidden dangers. */
export const issuesFor = (items: TemplateItem[]): FieldContext['issues'] =>
  items.some(({ asIssue }) => asIssue) ? { priorities: [] } : undefined

/** Brings the words for the dangers of a form, unless they are there. Only an abnormal answer has to wait for them. */
export async function prepareDangers(part: FormPart, { issues }: FieldContext) {
  if (!issues) return
  if (!issues.names) {
    const [kinds, priorities] = await Promise.all([getIssueList(), dictionary('issuePriority')])
    const names = Object.fromEntries(kinds.map(({ value, name }) => [value, name]))
    Object.assign(issues, { names, priorities })
  }
  nameDangers(part, issues)
}

/** An event with its task and its form: by its own id, or by that of the danger that has become it. */
export const eventDetail = (what: { id: Id; recordId?: Id } | { originId: Id }) =>
  resultOf<Record<string, any> | null>('/app/event/getTaskRelevantInfoById', what)
