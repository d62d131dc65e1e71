/*
 * Builds the three fields of the form that makes a work order: who handles it, its type and a
 * remark. Tenant flags choose between group and person and decide whether a default type is looked
 * up. Both defaults come out of the lists that the caller passes in, with an empty string when
 * nothing fits.
 */
import {
  flagExtra,
  flagOn,
  TemplateFieldType,
  type TemplateField,
  type TemplateOption,
  type TenantFlagMap,
} from '#ui'
import { checkCharacters } from './customerForm'
import { voiceInput } from './switches'

type Options = (TemplateOption & { children?: TemplateOption[] })[]

const TREE = 1

/** Handing over goes to a person, not to his group. */
export const turnsToPerson = (tenantFlag: TenantFlagMap) => flagOn(tenantFlag, 'problemTurnWorkSysUserFlag')

/** The types of work orders come as a tree of any depth. */
export const hasTypeTree = (tenantFlag: TenantFlagMap) =>
  Number(flagExtra(tenantFlag, 'problemTurnWorkDeviceAndEdition').edition) === TREE

function usualType(types: Options, tenantFlag: TenantFlagMap) {
  if (hasTypeTree(tenantFlag)) return ''
  const { woTypeLevel, workerType } = flagExtra(tenantFlag, 'woTypeLevelConfig')
  // At level 2 only the children are searched, so a top-level type can't become the default; a
  // type without children adds nothing.
  const offered = woTypeLevel === 2 ? types.flatMap(({ children }) => children ?? []) : types
  // Matches by label and returns the value: workerType 'A' and an offered { label: 'A', value: '7'
  // } give '7'. Without a level nothing is looked up.
  return (woTypeLevel && offered.find(({ label }) => label === workerType)?.value) || ''
}

/** What a work order is made with from hidden dangers. */
export function getTurnProblemTemplate(
  groups: Options,
  types: Options,
  tenantFlag: TenantFlagMap,
  commonTenantFlag?: TenantFlagMap,
): TemplateField[] {
  const cascade = { type: TemplateFieldType.cascadeField, showSearchbar: true }
  const [first] = groups
  // Only the first group is asked for a default person; if it has no children the default stays
  // empty, even when later groups have some.
  const handler = turnsToPerson(tenantFlag)
    ? { enName: 'handlerUser', name: '维修部门人', defaultValue: first?.children?.[0]?.value ?? '' }
    : { enName: 'handlerGroup', name: '维修部门', defaultValue: first?.value ?? '' }
  return [
    { ...handler, ...cascade, dataSourceList: groups },
    {
      enName: 'thirdType',
      name: '工单类型',
      ...cascade,
      dataSourceList: types,
      defaultValue: usualType(types, tenantFlag),
    },
    {
      enName: 'remark',
      name: '备注',
      type: TemplateFieldType.textField,
      placeholder: '请输入备注',
      voice: voiceInput(commonTenantFlag),
      checkFuncList: [checkCharacters],
    },
  ]
}
