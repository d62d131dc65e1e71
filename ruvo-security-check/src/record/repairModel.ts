/*
 * Holds the dangers of a household as an editable model and turns them back into rows for sending.
 * getRepairProblemListData gives each danger a key under which its template and its answers are
 * stored; hasOpenDanger and repairRows later join the two by that key. The key begins with the
 * object's id, which repairRows reads back from it.
 */
import { ULMBase } from '#framework'
import type { ItemEntry, RecordItemModel } from '#shared'
import { Utils } from '#ui'
import { getRepairProblemTemplate, type RepairAround } from '../forms/repairItem'
import type { RepairGroup, RepairProblem } from './followUpTypes'
import type { Id } from './types'

const OPEN = '1'

/** A danger's fields, with the id of its own row at the server. */
export type RepairEntry = ItemEntry & { problemId: Id }

/** The dangers of a household while they are worked on, by key. */
export interface RepairProblemModel extends RecordItemModel {
  templatesMap: Record<string, RepairEntry>
}

/**
 * The finding arrives as objectSubVal but is edited in a field named after the object's id, so it
 * is stored under that name first. Only fields of the template are carried over.
 */
function answerOf({ dataSource }: ItemEntry, problem: RepairProblem) {
  const stored = { ...problem, [String(problem.objectId)]: problem.objectSubVal } as Record<string, any>
  const held = Object.fromEntries(dataSource.map(({ enName }) => [enName, stored[enName]]))
  Utils.resetTemplatesData(dataSource, held)
  Utils.setTemplatesDefaultData(dataSource, held)
  return held
}

/** Two heaters may have the same danger: the second gets a key of its own, which begins with the same id. */
function freeKey(model: RepairProblemModel, objectId: Id) {
  // For id 7 the keys run 7, 7-1, 7-2.
  let key = String(objectId)
  for (let number = 1; model.templatesMap[key]; number++) key = `${objectId}-${number}`
  return key
}

export function getRepairProblemListData(groups: RepairGroup[], around: RepairAround): RepairProblemModel {
  const model: RepairProblemModel = { value: {}, templatesMap: {}, parentGroupList: [] }
  for (const { objectId, objectName, childNodeList } of groups) {
    const dataSourceObjs = (childNodeList ?? []).map((problem) => {
      const key = freeKey(model, problem.objectId)
      const dataSource = getRepairProblemTemplate(problem, around)
      const entry = { key, title: problem.descString, dataSource, problemId: problem.problemId }
      // Must be stored before the next danger is handled, because freeKey looks here for keys
      // already taken.
      model.templatesMap[key] = entry
      model.value[key] = answerOf(entry, problem)
      return entry
    })
    model.parentGroupList.push({ title: objectName, key: objectId, sortNo: 0, dataSourceObjs })
  }
  return model
}

/**
 * Each danger's template must have a finishState field, since the result is used unchecked.
 */
const stateField = ({ dataSource }: ItemEntry) => dataSource.find(({ enName }) => enName === 'finishState')!

/**
 * Without a model there is nothing open.
 */
export const hasOpenDanger = (model?: RepairProblemModel) =>
  Object.entries(model?.templatesMap ?? {}).some(([key, entry]) => {
    // A state not yet chosen counts as open.
    const { finishState } = Utils.getTemplateData(stateField(entry), model!.value[key])
    return String(finishState || OPEN) === OPEN
  })

/** The dangers as they are sent. */
export const repairRows = ({ value, templatesMap }: RepairProblemModel) =>
  Object.entries(value).flatMap(([key, held]) => {
    // Answers whose template is gone aren't sent.
    const entry = templatesMap[key]
    if (!entry) return []
    // Turns 7-1 back into 7, so ids must not contain a hyphen themselves. The finding is then
    // taken out of the answers under this name, and the id is sent as objectId.
    const [objectId] = key.split('-')
    const answers = ULMBase.omit(Utils.getTemplatesData(entry.dataSource, held), objectId)
    return [{ ...answers, objectId, problemId: entry.problemId }]
  })
