/*
 * Builds the rows of a meter's balance form for one of four kinds of meter. `ROWS` fixes which
 * fields a kind has and in what order, `TITLES` names them, and the tenant's flags rename, hide or
 * lock them. `balanceForm` turns each name into a field: direction and readings can be entered,
 * the rest is read-only. A pair in `ROWS` comes out as a nested array.
 */
import {
  flagExtra,
  flagOn,
  TemplateFieldType,
  type TemplateField,
  type TemplateOption,
  type TemplateRow,
  type TenantFlagMap,
} from '#ui'
import { editable, hidden } from './switches'

const { clickField, numberField, radioField, textField } = TemplateFieldType

/** By the kind of meter: its name, and what its fields are called. */
export const BALANCE_KINDS: Record<number, string> = {
  1: 'IC卡气量表',
  2: 'IC卡金额表',
  3: '物联网表',
  4: '后付费表',
}

/**
 * The defaults per kind. The same field can be called differently: `startMeterReading` is 启用表底 for
 * kinds 1 and 3 but 启用表读数 for kind 4.
 */
const TITLES: Record<number, Record<string, string>> = {
  1: {
    totalBuygasQuantity: '累购量',
    startMeterReading: '启用表底',
    inletDirection: '表方向',
    meterBalanceQuantity: '表端余量',
    wordWheelQuantity: '字轮数',
    realityBalanceQuantity: '实际余量',
    difference: '差量',
  },
  2: {
    totalBuygasAmt: '累购金额',
    inletDirection: '表方向',
    meterBalanceAmt: '表端余额',
    liquidCrystalQuantity: '液晶数',
    wordWheelQuantity: '字轮数',
    realityBalanceAmt: '实际余额',
    imbalance: '差额',
  },
  3: {
    totalBuygasQuantity: '累购量',
    startMeterReading: '启用表底',
    totalBuygasAmt: '累购金额',
    lastChargingMeterReading: '最后计费表底',
    lastSettleDate: '最后计费日期',
    communicationTime: '最后通讯日期',
    totalUsedQty: '累用气量',
    inletDirection: '表方向',
    meterBalanceAmt: '表端余额',
    wordWheelQuantity: '字轮数',
    liquidCrystalQuantity: '液晶数',
    imbalance: '差额',
    difference: '差量',
  },
  4: {
    startMeterReading: '启用表读数',
    wordWheelQuantity: '字轮数',
    lastChargingMeterReading: '最后计费读数',
  },
}

/** Two fields side by side stand in a list of their own. */
const ROWS: Record<number, (string | string[])[]> = {
  1: [
    ['totalBuygasQuantity', 'startMeterReading'],
    'inletDirection',
    'meterBalanceQuantity',
    'wordWheelQuantity',
    ['realityBalanceQuantity', 'difference'],
  ],
  2: [
    'totalBuygasAmt',
    'inletDirection',
    'meterBalanceAmt',
    'liquidCrystalQuantity',
    'wordWheelQuantity',
    ['realityBalanceAmt', 'imbalance'],
  ],
  3: [
    ['totalBuygasQuantity', 'startMeterReading'],
    'totalBuygasAmt',
    'lastChargingMeterReading',
    'lastSettleDate',
    'communicationTime',
    'totalUsedQty',
    'inletDirection',
    'meterBalanceAmt',
    'wordWheelQuantity',
    'liquidCrystalQuantity',
    ['imbalance', 'difference'],
  ],
  4: ['startMeterReading', 'wordWheelQuantity', 'lastChargingMeterReading'],
}

/** A card can be overdrawn; nothing else that a meter shows is below zero. */
const CARD_BALANCE = 'meterBalanceQuantity'
/**
 * A name missing from this list, apart from `inletDirection`, becomes a read-only field.
 */
export const ENTERED = [CARD_BALANCE, 'wordWheelQuantity', 'meterBalanceAmt', 'liquidCrystalQuantity']
/**
 * These are read-only as well, but clickable and red, unlike the plain text of what is already
 * known.
 */
const RESULTS = ['realityBalanceQuantity', 'realityBalanceAmt', 'difference', 'imbalance']
/** Without these a meter has no balance at all, whatever the tenant wants. */
const ALWAYS_NEEDED: Record<number, string> = { 2: 'liquidCrystalQuantity', 4: 'wordWheelQuantity' }

interface BalanceOptions {
  inletDirections: TemplateOption[]
  /** The tenant wants balances in this state. */
  isRequired: boolean
  /** The billing side knows what networked meters have left. */
  isMoneyKnown?: boolean
}

function titlesOf(tenantFlag: TenantFlagMap, kind: number) {
  // The tenant's own titles, one object per kind of meter; without any, the defaults stand.
  const own: Record<string, unknown>[] =
    flagExtra(tenantFlag, 'customizeFieldTitleConfig').meterQuantityField ?? []
  const named = own.filter(({ meterBigType }) => Number(meterBigType) === kind)
  // Merged into a new object, so `TITLES` stays unchanged. Later objects win, and a title left out
  // keeps its default.
  return Object.assign({}, TITLES[kind], ...named) as Record<string, string>
}

/**
 * Whether the tenant's flags hide a field. The direction has to be switched on. `totalUsedQty`
 * needs its own flag and also goes with the general hiding flag. That flag otherwise touches one
 * field per kind: `meterBalanceAmt` goes for kind 3 but stays for kind 2.
 */
function isAway(tenantFlag: TenantFlagMap, kind: number, enName: string) {
  const hides = flagOn(tenantFlag, 'appMeterBalanceHideFieldFlag')
  if (enName === 'inletDirection') return !flagOn(tenantFlag, 'meterBalanceModifyDirection')
  if (enName === 'totalUsedQty') return hides || !flagOn(tenantFlag, 'blackRulesQuorlan')
  return (
    hides &&
    ((kind === 1 && enName === 'totalBuygasQuantity') || (kind === 3 && enName === 'meterBalanceAmt'))
  )
}

/** The fields of a meter's balance: what the billing side knows, what the meter shows, and what that makes. */
export function balanceForm(tenantFlag: TenantFlagMap, kind: number, options: BalanceOptions): TemplateRow[] {
  // `kind` has to be 1 to 4, because `ROWS[kind]` is mapped below without a fallback.
  const titles = titlesOf(tenantFlag, kind)
  const field = (enName: string): TemplateField => {
    const base = { enName, name: titles[enName], ...hidden(isAway(tenantFlag, kind, enName)) }
    const isDirection = enName === 'inletDirection'
    if (!isDirection && !ENTERED.includes(enName)) {
      const isResult = RESULTS.includes(enName)
      const look = isResult ? { type: clickField, valueClass: 'calculator-font-red' } : { type: textField }
      return { ...base, ...look, ...editable(0, 0) }
    }
    // A hidden field isn't demanded, since nobody could fill it in. For kind 2 with `isRequired`
    // false, `liquidCrystalQuantity` still gives 1 and `wordWheelQuantity` gives 0.
    const required = Number(
      (options.isRequired && !isAway(tenantFlag, kind, enName)) || ALWAYS_NEEDED[kind] === enName,
    )
    // Only the amount of a networked meter can be known beforehand. It is locked when the tenant's
    // flag is on too; with either condition missing it stays open for entry.
    const isGiven = kind === 3 && enName === 'meterBalanceAmt' && !!options.isMoneyKnown
    const canEdit = Number(!(isGiven && flagOn(tenantFlag, 'blackRulesQuorlan')))
    // Readings take two decimals and no sign, except the card balance, which may be negative.
    const entry = isDirection
      ? { type: radioField, dataSourceList: options.inletDirections }
      : { type: numberField, decimalLength: 2, unsigned: enName !== CARD_BALANCE, placeholder: '请输入' }
    return { ...base, ...entry, ...editable(canEdit, canEdit), required }
  }
  return ROWS[kind].map((row) => (Array.isArray(row) ? row.map(field) : field(row)))
}
