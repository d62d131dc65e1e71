import { ULMBase } from '#framework'
import { isReactive, reactive, toRaw } from 'vue'
import type { TemplateField, TemplateRow } from '../../types'
import { dependsOnForm } from '../../utils/optionsQuery'
import { setOptions } from '../cell/options'

/** A field as its group draws it. */
export interface DrawnField {
  /** `enName` and type; a second field of that name (dividers have none) gets a key of its own. */
  key: string
  template: TemplateField
}

/** Calls `onChange` after every change in a field, at any depth; answers how to end that. */
export type WatchField = (field: TemplateField, onChange: () => void) => () => void

interface Held extends DrawnField {
  /** The screen's field, and what it was when it was last looked at. */
  field?: TemplateField
  seen: Record<string, any>
  isChanged?: boolean
  stopWatching?: () => void
}

const isNested = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && value !== null && !(value instanceof Date || value instanceof Blob)

function isSame(a: unknown, b: unknown): boolean {
  if (!isNested(a) || !isNested(b)) return Object.is(a, b)
  const keys = Object.keys(a)
  return keys.length === Object.keys(b).length && keys.every((key) => isSame(a[key], b[key]))
}

const copyOf = <T>(value: T): T => (isNested(value) ? ULMBase.deepCopy(value) : value)

/**
 * The server's options are the copy's own: a list of fields that the screen builds anew has none, and one that two
 * forms share may have those that the other form's values brought.
 */
const keepsOptions = (field: TemplateField, { dataSourceUrl }: Record<string, any>) =>
  !ULMBase.isEmpty(dataSourceUrl) &&
  field.dataSourceUrl === dataSourceUrl &&
  (!field.dataSourceList?.length || dependsOnForm(field))

/**
 * A key of a copy belongs to the screen whenever the screen changes it, and to the group and its cells
 * otherwise: what they wrote outlasts any change that the screen makes elsewhere.
 */
function takeChanges({ template, seen }: Held, field: TemplateField) {
  const isKept = keepsOptions(field, seen)
  const keys = new Set([...Object.keys(seen), ...Object.keys(field)])
  const changed = [...keys].filter((key) => !(key in field) || !isSame(field[key], seen[key]))
  for (const key of changed) {
    if (key in field) seen[key] = copyOf(field[key])
    else delete seen[key]
    if (key === 'dataSourceList' || key === 'optionsQuery') continue
    if (key in field) template[key] = copyOf(field[key])
    else delete template[key]
  }
  if (!isKept && (changed.includes('dataSourceList') || changed.includes('dataSourceUrl'))) {
    setOptions(template, copyOf(field.dataSourceList ?? []), field.optionsQuery)
  }
}

/** Large option trees make looking into a field slow: only one that has changed is looked into again. */
function follow(copy: Held, field: TemplateField, watchField: WatchField) {
  if (copy.field !== field) {
    copy.stopWatching?.()
    copy.stopWatching = watchField(field, () => (copy.isChanged = true))
    copy.field = field
    copy.isChanged = true
  }
  // Nobody tells of changes in a plain record.
  if (!isReactive(field)) copy.isChanged = true
  if (copy.isChanged) takeChanges(copy, toRaw(field))
  // The rules decide anew each time, starting from what the screen says.
  const { template, seen } = copy
  template.isShow = seen.isShow ?? true
  template.required = seen.required
  // A new copy is filled while it is still plain: each write into a reactive one has its price.
  copy.template = reactive(template)
}

const newCopy = (key: string, expand: boolean): Held => ({
  key,
  template: { expand } as unknown as TemplateField,
  seen: {},
})

/** The copies of one group's fields; they last as long as the screen's list has a field of their name and type. */
export function fieldCopies() {
  let held = new Map<string, Held>()
  let units: Held[][] = []

  /** The rows to draw, with the screen's changes taken over; a row in which nothing changed is the same list. */
  return function take(rows: TemplateRow[], isExpanded: boolean, watchField: WatchField): DrawnField[][] {
    const next = new Map<string, Held>()
    units = rows.map((row, position) => {
      const unit = [row].flat().map((field) => {
        let key = `${field.enName}:${field.type}`
        while (next.has(key)) key += '+'
        const copy = held.get(key) ?? newCopy(key, isExpanded)
        next.set(key, copy)
        follow(copy, field, watchField)
        return copy
      })
      const former = units[position] ?? []
      const isSameRow =
        unit.length === former.length &&
        unit.every((copy, place) => copy === former[place] && !copy.isChanged)
      for (const copy of unit) copy.isChanged = false
      return isSameRow ? former : unit
    })
    for (const [key, copy] of held) if (!next.has(key)) copy.stopWatching?.()
    held = next
    return units
  }
}
