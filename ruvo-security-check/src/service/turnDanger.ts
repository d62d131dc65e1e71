/*
 * Fetches the choices for handing dangers over and sends the finished form. `turnOptions` loads
 * handler groups and work order types and turns both into options that may have children. The
 * tenant's switches decide whether people appear below their groups, and which of two shapes the
 * types are read in.
 */
import type { TemplateOption, TenantFlagMap } from '#ui'
import { hasTypeTree, turnsToPerson } from '../forms/turnForm'
import type { Id } from '../record/types'
import { call } from './server'

/**
 * In milliseconds, and only for handing over; the two lists are fetched without a limit of their
 * own.
 */
const TURN_TIME_OUT = 30_000

interface HandlerGroup {
  handlerGroupId: Id
  handlerGroupName: string
  handleUserList?: { handlerUserId: Id; handlerUserName: string }[] | null
}

/**
 * Nested to any depth, unlike `TypeRow`, which has one level below it.
 */
interface TypeNode {
  id: Id
  name: string
  childWorkorderTypeList?: TypeNode[] | null
}

interface TypeRow {
  id: Id
  typeName: string
  woTypes?: { id: Id; typeName: string }[] | null
}

type Option = TemplateOption & { children?: Option[] }

/**
 * An option without children gets no `children` key at all, not an empty list. The default covers
 * undefined, which is also what `?.map` makes of a null list.
 */
const withChildren = (option: TemplateOption, children: Option[] = []): Option =>
  children.length ? { ...option, children } : option

/**
 * Calls itself for each level, and ends where a node has no list or an empty one.
 */
const treeOption = ({ id, name, childWorkorderTypeList }: TypeNode): Option =>
  withChildren({ label: name, value: id }, childWorkorderTypeList?.map(treeOption))

/** A type often repeats the name of its group before its own. */
const rowOption = ({ id, typeName, woTypes }: TypeRow): Option =>
  withChildren(
    { label: typeName, value: id },
    woTypes?.map((type) => ({ label: type.typeName.replace(`${typeName}-`, ''), value: type.id })),
  )

/**
 * A null result counts as an empty list, but a failed call still rejects.
 */
const listOf = async <T>(path: string) => (await call<T[] | null>(`workOrder/${path}`)).result ?? []

/** Who takes over dangers, and as what. */
export async function turnOptions(tenantFlag: TenantFlagMap) {
  // Both lists are asked for at once; if one fails, the whole call fails.
  const [groups, types] = await Promise.all([
    listOf<HandlerGroup>('handlerGroupList'),
    listOf<TypeNode & TypeRow>('workOrderTypeList'),
  ])
  const isPerson = turnsToPerson(tenantFlag)
  return {
    groups: groups.map(({ handlerGroupId: value, handlerGroupName: label, handleUserList }) => {
      const people = handleUserList?.map((user) => ({
        label: user.handlerUserName,
        value: user.handlerUserId,
      }))
      // Where dangers don't turn to a person, the group itself is the last choice, even if its
      // people are known.
      return withChildren({ label, value }, isPerson ? people : undefined)
    }),
    types: types.map(hasTypeTree(tenantFlag) ? treeOption : rowOption),
  }
}

export const turnDangers = (body: Record<string, any>) =>
  call('hiddenDanger/turnDanger', { reqJson: JSON.stringify(body) }, { timeout: TURN_TIME_OUT })
