import { ULMBase } from '#framework'
import { reactive, toRaw } from 'vue'
import { TemplateFieldType, type TemplateField, type TemplateRow } from '../../types'
import { prepareBranches } from '../../utils/options'

/** A field as its group draws it. */
export interface DrawnField {
  /** `enName`; a second field of that name (dividers have none) gets a key of its own. */
  key: string
  template: TemplateField
}

interface Held extends DrawnField {
  /** The screen's field when it was last looked at. */
  seen: Record<string, any>
}

const isNested = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && value !== null && !(value instanceof Date || value instanceof Blob)

function isSame(a: unknown, b: unknown): boolean {
  if (!isNested(a) || !isNested(b)) return Object.is(a, b)
  const keys = Object.keys(a)
  return keys.length === Object.keys(b).length && keys.every((key) => isSame(a[key], b[key]))
}

const copyOf = <T>(value: T): T => (isNested(value) ? ULMBase.deepCopy(value) : value)

/** New options, or none: then the field's cell asks the server for them. */
function setOptions(template: TemplateField, options: any[]) {
  const { type, dataSourceUrl } = template
  template.dataSourceList = type === TemplateFieldType.branchCascadeField ? prepareBranches(options) : options
  template.finishState = options.length || ULMBase.isEmpty(dataSourceUrl) ? 2 : 0
}

/**
 * A key of a copy belongs to the screen whenever the screen changes it, and to the group and its cells
 * otherwise: what they wrote outlasts any change that the screen makes elsewhere.
 */
function takeChanges({ template, seen }: Held, field: TemplateField) {
  const keys = new Set([...Object.keys(seen), ...Object.keys(field)])
  const changed = [...keys].filter((key) => !(key in field) || !isSame(field[key], seen[key]))
  for (const key of changed) {
    if (key in field) {
      seen[key] = copyOf(field[key])
      template[key] = copyOf(field[key])
    } else {
      delete seen[key]
      delete template[key]
    }
  }
  // The rules decide anew each time, starting from what the screen says.
  if ('isShow' in field) template.isShow = field.isShow
  if ('required' in field) template.required = field.required
  if (changed.includes('dataSourceList') || changed.includes('dataSourceUrl')) {
    setOptions(template, template.dataSourceList ?? [])
  }
  template.isShow ??= true
}

/** The copies of one group's fields; they last as long as the screen's list has a field of their name. */
export function fieldCopies() {
  let held = new Map<string, Held>()

  return {
    /** The rows to draw, with the screen's changes taken over. */
    take(rows: TemplateRow[], isExpanded: boolean): DrawnField[][] {
      const next = new Map<string, Held>()
      const units = rows.map((row) =>
        [row].flat().map((field) => {
          let key = `${field.enName}`
          while (next.has(key)) key += '+'
          const kept = held.get(key) ?? {
            key,
            template: reactive({ expand: isExpanded }) as unknown as TemplateField,
            seen: {},
          }
          next.set(key, kept)
          takeChanges(kept, toRaw(field))
          return kept
        }),
      )
      held = next
      return units
    },

    /** The options hang on a value that has changed: they go, also from the screen's list, and are asked for anew. */
    dropOptions({ key, template }: DrawnField, rows: TemplateRow[]) {
      for (const field of rows.flat()) {
        if (field.enName === template.enName && field.dataSourceList?.length) field.dataSourceList = []
      }
      const { seen } = held.get(key)!
      if (seen.dataSourceList) seen.dataSourceList = []
      setOptions(template, [])
    },
  }
}
