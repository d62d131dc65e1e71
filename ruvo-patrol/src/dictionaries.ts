import { listOf, resultOf } from './questions'
import type { DictionaryEntry, Id, IssueKind, SubTemplate, Template } from './types'

export const getTemplate = () => listOf<Template>('/app/templateList')

/** The forms within a template; most have none. */
export const getSubTemplate = (id: Template['id']) => listOf<SubTemplate>('/app/subTemplateList', { id })

/** The entries of "issuePriority", "eventPriority" or another dictionary. */
export async function queryOneDic(name: string) {
  const all = await resultOf<Record<string, DictionaryEntry[]> | null>('/app/queryAllDic')
  return all?.[name] ?? []
}

export const getIssueList = (method: 'get' | 'post' = 'get') =>
  listOf<IssueKind>('/patrolIssue/app/issueConfigList', {}, method)

/** The kinds of events; each is dealt with by a form of its own. */
export interface EventType {
  id: Id
  eventType: string
}

export const getEventTypes = () => listOf<EventType>('/app/event/getEventType')
