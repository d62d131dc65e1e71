import { ULMBase } from '#framework'
import type { TemplateField, TemplateRelation, TemplateRelationTarget } from '../types'

const patterns = new Map<string, RegExp | undefined>()

function compile(text: string) {
  try {
    return new RegExp(text)
  } catch {
    return undefined
  }
}

/** The pattern may match anywhere in the text; one that is no regular expression never does. */
export function relationMatches({ relationValue }: TemplateRelation, text: string): boolean {
  const key = String(relationValue)
  if (!patterns.has(key)) patterns.set(key, compile(key))
  return patterns.get(key)?.test(text) ?? false
}

/** What a rule does to the field it names: sets its `required`, switches its options, or shows and hides it. */
export function targetKind(target: TemplateRelationTarget): 'required' | 'options' | 'show' {
  if (typeof target.required === 'number') return 'required'
  const hasList = !ULMBase.isEmpty(target.addSubList) || !ULMBase.isEmpty(target.removeSubList)
  return hasList ? 'options' : 'show'
}

interface ShowRule {
  owner: string
  relation: TemplateRelation
  names: string[]
}

function showRules(fields: TemplateField[]): ShowRule[] {
  return fields.flatMap(({ enName: owner, relationList }) =>
    (relationList ?? []).map((relation) => ({
      owner,
      relation,
      names: (relation.enNameList ?? [])
        .filter((target) => targetKind(target) === 'show')
        .map((target) => target.relationEnName),
    })),
  )
}

/**
 * The fields that the rules hide, judged by what the form submits. Owners are taken in list order, and one that
 * is hidden by then counts as empty. A field stays shown while any rule that names it matches.
 */
export function hiddenNames(fields: TemplateField[], submission: Record<string, any>): Set<string> {
  const hidden = new Set<string>()
  const rules = showRules(fields)
  const rulesByName = new Map<string, ShowRule[]>()
  for (const rule of rules) {
    for (const name of rule.names) {
      const others = rulesByName.get(name)
      if (others) others.push(rule)
      else rulesByName.set(name, [rule])
    }
  }
  const matches = ({ owner, relation }: ShowRule) => {
    const value = hidden.has(owner) ? '' : submission[owner]
    return value != null && relationMatches(relation, String(value))
  }
  for (const rule of rules) {
    if (matches(rule)) continue
    for (const name of rule.names) {
      if (!hidden.has(name) && !rulesByName.get(name)!.some(matches)) hidden.add(name)
    }
  }
  return hidden
}
