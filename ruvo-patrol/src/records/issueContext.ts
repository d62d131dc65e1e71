/*
 * Gathers the names of danger kinds and the priorities to choose from, for forms that can report a
 * danger.
 */
import { getIssueList, queryOneDic } from '../dictionaries'
import type { TemplateItem } from '../types'
import type { FieldContext } from './fields'

/** What an abnormal answer needs to become a hidden danger. */
export async function issueContext(items: TemplateItem[]): Promise<FieldContext['issues']> {
  if (!items.some(({ asIssue }) => asIssue)) return undefined
  // Both are asked for at once; if either request fails, the whole call rejects.
  const [kinds, entries] = await Promise.all([getIssueList(), queryOneDic('issuePriority')])
  return {
    names: Object.fromEntries(kinds.map(({ value, name }) => [value, name])),
    priorities: entries.map(({ id: value, dicValue: label, isDefault }) => ({ label, value, isDefault })),
  }
}
