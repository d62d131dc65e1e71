import { ULMBase } from '#framework'
import {
  TemplateFieldType,
  type TemplateField,
  type TemplateOption,
  type TemplateRow,
  type TemplateValue,
} from '../../types'
import { Utils } from '../../utils'
import { clearTemplateData } from '../../utils/normalise'
import { sameText } from '../../utils/options'
import { findField } from '../fields'

const findByKey = (rows: TemplateRow[], key: string) =>
  rows.find((row): row is TemplateField => !Array.isArray(row) && row.key === key)

/** Fields, by key, that a choice decides over, and those of them that it hides. */
function linkedKeys({ controlOthersHideTargetKeys }: TemplateField, chosen: unknown) {
  const links = Object.entries(controlOthersHideTargetKeys ?? {})
  return {
    named: new Set(links.flatMap(([, keys]) => keys)),
    hidden: new Set(links.filter(([value]) => value === chosen).flatMap(([, keys]) => keys)),
  }
}

const HIDING: number[] = [TemplateFieldType.pickerField, TemplateFieldType.radioField]

/** Shows and hides fields as the choices of a record have it. */
export function followChoices(fields: TemplateField[], form: TemplateValue, targets = fields) {
  for (const owner of fields) {
    if (!HIDING.includes(owner.type)) continue
    const held = form[owner.enName]
    const chosen = Array.isArray(held) ? held[0]?.value : held
    if (!chosen || !owner.controlOthersHideTargetKeys) continue
    const { named, hidden } = linkedKeys(owner, chosen)
    for (const field of targets) if (field.key && named.has(field.key)) field.isShow = !hidden.has(field.key)
  }
}

/**
 * Hides and empties the fields that the chosen value names; those that only other values name are shown.
 * Answers whether a value was emptied.
 */
export function controlOthersHideTargetKeysFn(
  field: TemplateField,
  rows: TemplateRow[],
  form: TemplateValue,
  chosen: unknown,
): boolean {
  const { named, hidden } = linkedKeys(field, chosen)
  let isEmptied = false
  for (const key of named) {
    const target = findByKey(rows, key)
    if (!target) continue
    const isShow = !hidden.has(key)
    if (target.isShow !== isShow) target.isShow = isShow
    if (isShow || ULMBase.isEmpty(form[target.enName])) continue
    clearTemplateData(target, form)
    isEmptied = true
  }
  return isEmptied
}

/**
 * Fills the named fields from the chosen option. What the option before it had put there gives way to a new
 * choice; what was typed stays.
 */
export function controlOthersViewTargetKeysFn(
  field: TemplateField,
  rows: TemplateRow[],
  form: TemplateValue,
  chosen: unknown,
  isNewChoice: boolean,
) {
  const names = field.controlOthersViewTargetKeys ?? []
  const options: TemplateOption[] = field.dataSourceList ?? []
  const option = names.length ? options.find(({ value }) => value === chosen) : undefined
  if (!option) return
  for (const name of names) {
    const target = findField(rows, name)
    if (!target) continue
    const given = option[name] || ''
    const former = target.defaultValue ?? ''
    if (target.defaultValue !== given) target.defaultValue = given
    if (isNewChoice && sameText(Utils.getTemplateData(target, form)[name] ?? '', former)) {
      form[name] = given
      Utils.resetTemplateData(target, form)
    } else {
      Utils.setTemplateDefaultData(target, form)
    }
  }
}
