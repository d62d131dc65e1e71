import type { Attempt, ULMImageModel } from '#framework'
import { Utils } from '#ui'
import type { RecordForm } from '../../forms/recordForm'
import { Access, accessLevel, formMode } from '../../record/access'
import { isFlag, type EntryParams } from '../../record/entry'
import { securityCheckStates } from '../../record/states'
import type { Stuff } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'
import { tenantFlags } from '../../state'
import { newVisit, type Visit } from '../../service/visit'
import type { Reference } from './reference'

/** A household's inspection, from the load that brings it to the moment when the server has it. */
export interface Inspection extends Visit {
  item: WorkingRecord
  /** How the screen was opened: what may be done depends on it. */
  params: EntryParams
  form?: RecordForm
  reference?: Reference
  photoCounts: Record<string, number>
  /** Goes along with photos, and with those of the responsible. */
  otherData: Record<string, any>
  responsibleData: Record<string, any>
  locating: number
  /** The form as it stood before the inspector entered anything, where that is not the server's. */
  untouched?: object
  /** The record is there, and what the load has brought counts as known. */
  isReady: boolean
  /** Judged once, when the record is loaded: nobody is locked out while he types. */
  isExpired: boolean
  /** No draft may be kept now: what was typed stands only on the screen. */
  isBarred: boolean
  /** The server's record has moved on since the draft was begun. */
  isOverdue: boolean
  /** The ids of the customer's tags, and of those ticked in their dialog. */
  tags: { known: string[]; ticked: string[] }
  attachments: { photos: ULMImageModel[]; canCancel: boolean }
  /** Why it is not known what the household has bought. */
  totalProblem: string
  stuffList: Stuff[]
  payTypeList: string[]
  /** Giving up a visit outside any plan: the server may know of it already. */
  cancellation: Attempt
}

export const newInspection = (params: EntryParams, before?: object) =>
  newVisit<Inspection>(
    {
      params,
      photoCounts: {},
      otherData: {},
      responsibleData: {},
      locating: 0,
      isReady: false,
      isExpired: false,
      isBarred: false,
      isOverdue: false,
      tags: { known: [], ticked: [] },
      attachments: { photos: [], canCancel: true },
      totalProblem: '',
      stuffList: [],
      payTypeList: [],
      cancellation: {},
    },
    before,
    ['isBarred', 'tags', 'attachments', 'cancellation'],
  )

export const isFromHistory = ({ params }: Inspection) => isFlag(params.fromScatteredHistory)

export const accessTo = (visit: Inspection) =>
  accessLevel(visit.item, {
    tenantFlag: tenantFlags(),
    isAbandoned: isFlag(visit.params.isAbandoned),
    fromScatteredHistory: isFromHistory(visit),
    isExpired: visit.isExpired,
  })

export const isEditable = (visit: Inspection) => visit.isReady && accessTo(visit) === Access.edit

/** The mode of the form's fields. */
export const modeOf = (visit: Inspection) => formMode(visit.item, accessTo(visit))

/** How the visit has ended; not a number while nothing was chosen. */
export const stateOf = ({ form, item }: Inspection) =>
  form ? parseInt(Utils.getTemplateData(form.safecheckState, item).safecheckState) : NaN

/** The dangers are looked for one by one. */
export const isSafetyChecked = (visit: Inspection) =>
  securityCheckStates(tenantFlags()).includes(stateOf(visit))
