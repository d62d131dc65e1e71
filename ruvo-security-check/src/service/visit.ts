import { asModel, noDraft, toast, ULMBase, type Drafted, type draftKeeper, type ModelClass } from '#framework'
import { keepOrAsk } from '#ui'
import { markRaw, reactive } from 'vue'
import type { Id } from '../record/types'

type Row = Record<string, any>

/**
 * A household as one load has brought it onto its screen. Each load makes a new one: what is answered late fills the
 * one that it was asked for, and nobody sees it any more.
 */
export interface Visit extends Drafted {
  /** As shown and typed into. */
  item: Row & { taskRecordId?: Id }
  /** The time worked for it. */
  clock: { seconds: number }
  isTiming: boolean
  /** Whether messages stand at the fields. */
  checkFlag: number
}

/** What a screen keeps of every visit; the rest is made anew with each load. */
const KEPT = ['item', 'tried', 'isUnsaved', 'isKeptUnasked']

/**
 * A visit that is still to be loaded. `before` is what its screen has kept, be it from another screen's time or from
 * the stored stack; `kept` names what that is besides.
 */
export function newVisit<V extends Visit>(
  own: Omit<V, keyof Visit>,
  before: object = {},
  kept: string[] = [],
) {
  const names = [...KEPT, ...kept]
  return reactive({
    item: {},
    ...noDraft(),
    clock: { seconds: 0 },
    isTiming: false,
    checkFlag: 0,
    ...own,
    ...ULMBase.pick(before, ...names),
    /** Forms and lists can be had again, and would fill the store. */
    toJSON() {
      return ULMBase.pick(this, ...names)
    },
  }) as unknown as V
}

/** What a kind of visits does in its own way. */
export interface VisitRules<V extends Visit> {
  drafts: ReturnType<typeof draftKeeper<V>>
  model: (visit: V) => ModelClass
  isEditable: (visit: V) => boolean
  /** Why it can't be sent yet. From then on the fields tell as well, and lists whether the record is complete. */
  faultOf: (visit: V) => string
  /** The user says that this is what he has to tell of the visit. */
  confirm?: (visit: V) => void
  stopClock: (visit: V) => void
  /** Answers whether the device has taken what was typed. `isTimed`: work for it goes on elsewhere. */
  keep: (visit: V, isTimed?: boolean) => Promise<boolean>
  send: (visit: V) => Promise<unknown>
  /** Something for whoever visits the customer next. */
  handOn?: (visit: V) => Promise<unknown>
}

/** Keeps the draft before the record is left; a device that does not take it makes the user decide. */
export async function keepAndGo<V extends Visit>(rules: VisitRules<V>, visit: V, isTimed = false) {
  rules.faultOf(visit)
  rules.stopClock(visit)
  return keepOrAsk(() => rules.keep(visit, isTimed))
}

/**
 * Takes over what has become of the customer, or of his meters. What is at the server already is no change of the
 * record; the rest travels with its draft.
 */
export async function correct<V extends Visit>(
  { drafts, model }: VisitRules<V>,
  visit: V,
  values: object,
  isSent: boolean,
) {
  Object.assign(visit.item, values)
  if (!isSent) {
    // A second correction may differ from the first in nothing that drafts are compared by.
    if (await drafts.keep(visit, true)) toast.success('保存成功')
    else toast.fail('暂存失败')
    return
  }
  const sent: Row = asModel(model(visit), { ...visit.origin, ...values })
  // Another meter's correction may still wait for the record to be sent.
  for (const { data } of sent.meterList ?? []) delete data.isUpdateInfo
  visit.origin = markRaw(sent)
  toast.success('修改成功')
  await drafts.rewrite(visit).catch(console.error)
}
