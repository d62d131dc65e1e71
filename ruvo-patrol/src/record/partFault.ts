import { formFault, type TemplateRow } from '#ui'
import { fieldsOf, type FieldContext } from './itemFields'
import type { FormPart } from './form'
import { groupItems } from './groups'

export interface FieldGroup {
  key: string
  title: string
  fields: TemplateRow[]
}

/** The groups of a part that have anything to fill in. */
export const fieldGroups = (
  { items }: FormPart,
  context: FieldContext,
  titles?: Record<string, string>,
): FieldGroup[] =>
  groupItems(items, titles)
    .map(({ key, title, items: own }) => ({
      key,
      title,
      fields: own.flatMap((item) => fieldsOf(item, context)),
    }))
    .filter(({ fields }) => fields.length)

/** What is wrong first in the groups that a form shows: those with a title. */
export const partFault = (part: FormPart, context: FieldContext, titles?: Record<string, string>) =>
  formFault(
    fieldGroups(part, context, titles)
      .filter(({ title }) => title)
      .map(({ fields }) => fields),
    part.value,
  )
