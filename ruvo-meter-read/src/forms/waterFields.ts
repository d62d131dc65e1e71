/*
 * Lists the fields of a single water meter, one list for ordinary meters and one for card meters.
 * Pickers take their options from the caller and start with the first one's value: options '01'
 * and '02' give '01'. That default and the options are merged last, so the extra settings of a
 * picker can't replace them.
 */
import { TemplateFieldType as Type, type TemplateOption, type TemplateRow } from '#ui'
import { edit, field, hidden, type ConditionOption } from './types'

/**
 * Used by each field of both lists. It leaves the done mode unset, so there the form's own setting
 * applies.
 */
const READ_ONLY = edit(0, 0)

const text = (name: string, enName: string) => field(name, enName, Type.textField, READ_ONLY)

/** The first choice until there is another. */
const choice = (name: string, enName: string, options: TemplateOption[], more = {}) =>
  field(name, enName, Type.pickerField, READ_ONLY, more, {
    dataSourceList: options,
    defaultValue: options[0]?.value ?? '',
  })

/** A meter for water. */
export const getNormalTempletDetailList = (
  conditions: ConditionOption[],
  readWays: TemplateOption[],
): TemplateRow[] => [
  text('上次', 'lastMeterNum'),
  text('本次', 'thisMeterNum'),
  text('用量', 'usedQuantity'),
  field('拍照', 'photoList', Type.photoField, READ_ONLY),
  choice('抄表情况', 'thisReadCondition', conditions),
  text('安装位置', 'installPosition'),
  choice('抄表方式', 'thisReadWay', readWays),
]

/** A meter for water with a card. */
export const getICTempletDetailList = (
  meterStates: TemplateOption[],
  conditions: ConditionOption[],
): TemplateRow[] => [
  text('累购量', 'totalIcBuyQuantity'),
  text('本次', 'thisMeterNum'),
  text('上次购买量', 'lastBuyQuantity'),
  text('上次购买日期', 'lastBuyDate'),
  field('拍照', 'photoList', Type.photoField, READ_ONLY),
  choice('抄表状态', 'thisMeterState', meterStates),
  choice('抄表情况', 'thisReadCondition', conditions, hidden(true)),
]
