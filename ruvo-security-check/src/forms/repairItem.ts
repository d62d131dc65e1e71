/*
 * Builds the fields of one danger in a follow-up: its state with photos, and what the inspection
 * found. The state part can be edited depending on whether the danger is settled, while the
 * finding part is closed throughout. A repairer gets the state first and then the finding; a
 * supervisor gets the finding first, then the state and a remark of their own. The labels and
 * photo rules change with the same isInspect flag.
 */
import { SWITCH_OPTIONS, TIMES } from '#shared'
import { flagOn, TemplateFieldType, type TemplateField, type TenantFlagMap } from '#ui'
import type { RepairProblem } from '../record/followUpTypes'
import type { ObjectGroup } from '../record/itemTypes'
import { changeWay, measures } from './subFields'
import { editable, photoRules } from './switches'

const { numberField, photoField, scanField, switchField, textField, timeField } = TemplateFieldType

const MOST_PHOTOS = 3
/**
 * Compared as a string, and also the value that ties the photos to the state; it must agree with
 * the numeric 2 in the options of finishState.
 */
const PUT_RIGHT = '2'
const REJECTED = '3'

export interface RepairAround {
  tenantFlag: TenantFlagMap
  /** The audit has sent the record back: what was put right can be changed again. */
  auditState?: number | string
  changeWayList: { dictId: number | string; dictName: string }[]
  photoOtherData?: Record<string, any>
  photoCountsObj?: Record<string, number>
  /** The templates of the customer's gas type. */
  problemTemplates: ObjectGroup[]
  isInspect?: boolean
}

/**
 * Marks a field as belonging to the one above it; the danger's own answer and its state go without
 * it.
 */
const SUB = { class: 'subItem' }
const closed = editable(0, 0)

/**
 * Picks the input for showing the inspector's answer from the number in editType. For example, 0
 * gives a switch and 10 a number with two decimals, while a number with no case of its own falls
 * through to plain text.
 */
function answerKind(editType: number): Partial<TemplateField> & { type: number } {
  if (editType === 0) return { type: switchField, dataSourceList: SWITCH_OPTIONS }
  if (TIMES[editType]) return { type: timeField, timeType: TIMES[editType] }
  if (editType === 9) return { type: scanField }
  return editType === 10 ? { type: numberField, decimalLength: 2 } : { type: textField }
}

function stateFields(problem: RepairProblem, around: RepairAround): TemplateField[] {
  const { tenantFlag, isInspect, photoCountsObj, photoOtherData, auditState } = around
  // Both sides are turned into strings because either may arrive as a number or a string. With
  // finishState 2 and no auditState the danger is settled and its fields close; with auditState 3
  // the same danger opens again.
  const isSettled = String(problem.finishState) === PUT_RIGHT && String(auditState) !== REJECTED
  const rules = editable(Number(!isSettled), Number(!isSettled))
  // Ties the photos to the state of being put right. A supervisor's form leaves this relation out,
  // so there the photos do not depend on the state.
  const showsPhotos = { relationValue: PUT_RIGHT, enNameList: [{ relationEnName: 'appFinishPhotos' }] }
  return [
    {
      enName: 'finishState',
      name: '状态',
      type: switchField,
      ...rules,
      dataSourceList: [
        { title: '待整改', value: 1, color: '#459dee' },
        { title: '已整改', value: 2, color: '#07C160' },
      ],
      relationList: isInspect ? [] : [showsPhotos],
    },
    {
      enName: 'appFinishPhotos',
      name: isInspect ? '督查照片' : '处理照片',
      type: photoField,
      ...SUB,
      ...rules,
      ...photoRules(tenantFlag),
      fieldLength: photoCountsObj?.defectTreatmentList ?? MOST_PHOTOS,
      otherData: photoOtherData,
    },
  ]
}

/** What the inspection has found; nobody changes it any more. */
function findingFields(problem: RepairProblem, around: RepairAround): TemplateField[] {
  const { tenantFlag, changeWayList, problemTemplates } = around
  const { objectId, parentId, descString, editType, nextRectDate } = problem
  // Looks for the danger's template in two steps, first the group by parentId and then the item by
  // objectId, comparing ids as strings. If either is not found, the template is undefined and the
  // measures are left out.
  const group = problemTemplates.find((entry) => String(entry.objectId) === String(parentId))
  const template = group?.childNodeList.find((entry) => String(entry.objectId) === String(objectId))
  // The date needs both the tenant's flag and a value on the danger, so a danger without a date
  // gets no empty field.
  const isDated = flagOn(tenantFlag, 'estimateRectificationDateFlag') && !!nextRectDate
  const fields: (TemplateField | false)[] = [
    { enName: String(objectId), name: descString, ...answerKind(editType), ...closed },
    // The first of the possible ways is not one that somebody has chosen.
    { ...changeWay(problem, { changeWayList }), ...closed, defaultValue: '' },
    !!template?.changeMeasure && measures(template.changeMeasure),
    isDated && {
      enName: 'nextRectDate',
      name: '预计整改时间',
      type: timeField,
      clearable: false,
      ...SUB,
      ...closed,
    },
    {
      enName: 'recordPhotoList',
      name: '照片',
      type: photoField,
      ...SUB,
      ...closed,
      save: photoRules(tenantFlag).save,
    },
    { enName: 'remark', name: '备注', type: textField, ...SUB, ...closed },
  ]
  // Removes the false entries that stand for measures or a date that do not apply.
  return fields.filter((field) => !!field)
}

/** The fields of one danger that is to be put right, or was. */
export function getRepairProblemTemplate(problem: RepairProblem, around: RepairAround): TemplateField[] {
  const states = stateFields(problem, around)
  const finding = findingFields(problem, around)
  if (!around.isInspect) return [...states, ...finding]
  // Open to editing even when the danger is settled and its state fields are closed.
  const remark = { enName: 'handleRemark', name: '督查备注', type: textField, ...SUB, ...editable(1, 1) }
  return [...finding, ...states, remark]
}
