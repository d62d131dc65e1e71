import type { TemplateField, TemplateRow } from '../types'

/** The fields of a template answer: a list of entries whose field lists belong together. */
export function joinTemplates(result: unknown): TemplateField[] {
  if (!Array.isArray(result)) return []
  return result.flatMap((entry) => entry?.templetDetailList ?? [])
}

export const flattenUnits = (rows?: TemplateRow[] | null): TemplateField[] => (rows ?? []).flat()

/** Fields inside a row of several are not found. */
export function findField(rows: TemplateRow[], enName: string): TemplateField | undefined {
  return rows.find((row): row is TemplateField => !Array.isArray(row) && row.enName === enName)
}
