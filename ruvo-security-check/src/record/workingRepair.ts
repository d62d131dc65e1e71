import type { Attempt, ULMImageModel } from '#framework'
import type { TemplateOption } from '#ui'
import type { Repair } from './followUpTypes'
import type { RepairProblemModel } from './repairModel'
import type { MeterEntry } from './workingRecord'

type Chosen = TemplateOption[] | string

/** A household's rectification while it is on screen, and in its draft. */
export interface WorkingRepair extends Omit<
  Partial<Repair>,
  | 'problemList'
  | 'meterList'
  | 'signature'
  | 'processState'
  | 'inspectStatus'
  | 'problemRectificationWay'
  | 'problemRectificationProcessResult'
> {
  problemList?: RepairProblemModel
  meterList?: MeterEntry[]
  processState?: Chosen
  inspectStatus?: Chosen
  problemRectificationWay?: Chosen
  problemRectificationProcessResult?: Chosen
  signature?: ULMImageModel | Record<string, never> | 'false' | ''
  signature__replace?: boolean
  longitude?: number
  latitude?: number
  isValidate?: boolean
  /** The inspector has saved or sent it himself. */
  isConfirmed?: boolean
  /** Whether the server may have it already. */
  attempt?: Attempt
  isCache?: boolean
  /** The server has another version, and takes no more of this one. */
  isOverdueData?: boolean
  isUpdateInfo?: boolean
}
