import { markRaw } from 'vue'
import { formatTime } from '../time'
import { asModel, deleteDraft, keepDraft, sameDraft, writeDraft } from './drafts'
import type { ModelClass } from './model'
import { openStore, type Store } from './store'

type Row = Record<string, any>

/** What is known of a record's draft. It stands beside the record: in its screen's data, or with it in one object. */
export interface Drafted {
  /** The record as it came from the server, in the same shape: nothing is kept before it is there. */
  origin?: Row
  /** As last read or written, if there is one. */
  draft?: Row
  /** The record as it was when it could not be sent: it may be at the server, and many have no draft. */
  tried?: Row
  /** The device did not take the last draft: what was typed stands only on the screen. */
  isUnsaved?: boolean
  /** The user has not been told yet that his draft was kept. */
  isKeptUnasked?: boolean
  /** Sent or given up: nothing of it is kept any more. */
  isSent?: boolean
}

/** For a screen's data, and whenever it turns to another record. */
export const noDraft = () => ({
  origin: undefined as Row | undefined,
  draft: undefined as Row | undefined,
  tried: undefined as Row | undefined,
  isUnsaved: false,
  isKeptUnasked: false,
  isSent: false,
})

interface VisitTime<V> {
  field: string
  /** What has the field, where that is not the record itself. */
  entries?: (record: Row) => Row[]
  /** The time was set by something else than the last entry. */
  isFixed?: (record: Row, visit: V) => boolean
}

interface Rules<V> {
  model: (visit: V) => ModelClass
  /** The record as it is worked on; none while it has no key. */
  record: (visit: V) => Row | undefined
  /** Whether the user may change the record: the draft of any other is none of the screen's business. */
  isOpen?: (visit: V) => boolean
  /** The record as its draft holds it. */
  read?: (visit: V) => Row
  /** Whether nothing of the record is worth a draft; by default it is compared with the server's. */
  isUntouched?: (visit: V) => boolean
  /** Adds what only the stored draft is to carry, such as the time of writing. */
  stamp?: (draft: Row, visit: V) => void
  /** Where the record tells when the visit was: when something was last entered, whoever sends it later. */
  time?: VisitTime<V>
  store?: () => Store
}

interface Moment {
  model: ModelClass
  place: Store
  /** Whether the visit is still about the same record, which was not loaded anew either. */
  isThere: () => boolean
}

/**
 * Keeps what users enter into one kind of record until it has been sent. Drafts are written, and deleted, one after
 * another: none comes back after its deletion.
 */
export function draftKeeper<V extends Drafted>(rules: Rules<V>) {
  const { isOpen = () => true, read = (visit: V) => rules.record(visit)!, store = openStore, time } = rules
  const sending = new WeakSet<Drafted>()
  let writing: Promise<unknown> = Promise.resolve()

  /** `run` is given the model and the store of this moment: it may have to wait, while another screen comes. */
  function inTurn<T>(visit: V, run: (moment: Moment) => Promise<T>): Promise<T> {
    const record = rules.record(visit)
    const isThere = () => rules.record(visit) === record
    const moment = { model: rules.model(visit), place: store(), isThere }
    const turn = writing.then(
      () => run(moment),
      () => run(moment),
    )
    writing = turn
    return turn
  }
  const timed = (record: Row) => time?.entries?.(record) ?? [record]
  /** Whether the record has the time of what was entered last. */
  const isTimed = (visit: V, record: Row) =>
    timed(record).every((entry) => entry[time!.field]) &&
    [visit.draft, visit.tried].some((one) => !keeper.differs(visit, one))
  function setTime(record: Row, visit: V) {
    if (!time || time.isFixed?.(record, visit)) return
    const now = formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')
    for (const entry of timed(record)) entry[time.field] = now
  }
  function takeTime(record: Row, kept: Row) {
    if (!time) return
    const from = timed(kept)
    timed(record).forEach((entry, at) => (entry[time.field] = from[at][time.field]))
  }

  /** What only a stored draft carries. */
  function stamp(draft: Row, visit: V) {
    rules.stamp?.(draft, visit)
    // By its time the server's answer is known again.
    if (!sending.has(visit) && keeper.differs(visit, visit.tried)) setTime(draft, visit)
  }

  const keeper = {
    differs(visit: V, other?: object) {
      return !other || !sameDraft(rules.model(visit), read(visit), other)
    },
    isUntouched: (visit: V): boolean => rules.isUntouched?.(visit) ?? !keeper.differs(visit, visit.origin),
    /** Whether the user has been told that all this is kept. */
    isKnownKept: (visit: V) =>
      !visit.isKeptUnasked && !visit.isUnsaved && !keeper.differs(visit, visit.draft),
    /**
     * Keeps what was entered, or takes the draft away when nothing of it is left. Answers whether the device has done
     * so. `isNew`: something has changed that drafts are not compared by.
     */
    keep(visit: V, isNew = false): Promise<boolean> {
      const state: Drafted = visit
      const record = rules.record(visit)
      if (!record || !state.origin || state.isSent || !isOpen(visit)) return Promise.resolve(true)
      return inTurn(visit, async ({ model, place, isThere }) => {
        // It may have been sent, given up, or left for the next, while this draft was waiting.
        if (state.isSent || !isThere()) return true
        const last = state.draft as InstanceType<ModelClass> | undefined
        let [draft, isUnsaved]: [Row | undefined, boolean] = [last, false]
        try {
          draft = await keepDraft({
            model,
            record: read(visit),
            origin: state.origin!,
            last,
            isNew: isNew || state.isUnsaved,
            isUntouched: rules.isUntouched?.(visit),
            stamp: (draft) => stamp(draft, visit),
            store: place,
          })
          if (draft) takeTime(record, draft)
        } catch (failure) {
          console.error(failure)
          isUnsaved = true
        }
        if (isThere()) Object.assign(state, { draft: draft && markRaw(draft), isUnsaved })
        return !isUnsaved
      })
    },
    /** The same though nobody has asked for it: whoever asks later is still told that it was kept. */
    async keepUnasked(visit: V) {
      const { origin, draft } = visit
      await keeper.keep(visit)
      const state: Drafted = visit
      if (state.origin === origin && state.draft && state.draft !== draft) state.isKeptUnasked = true
    },
    /**
     * The draft that the device does not have yet, for a screen whose data don't hold the record: an app that ends has
     * no time to write it.
     */
    unwritten(visit: V): Row | undefined {
      const { origin, draft, isSent, isUnsaved }: Drafted = visit
      if (!rules.record(visit) || !origin || isSent || !isOpen(visit) || keeper.isUntouched(visit)) return
      if (!isUnsaved && !keeper.differs(visit, draft)) return
      const copy = asModel(rules.model(visit), read(visit))
      stamp(copy, visit)
      return markRaw(copy)
    },
    /** After a step of a chain: what has gone through is marked in the draft as well, if there is one. */
    rewrite(visit: V): Promise<void> {
      const state: Drafted = visit
      return inTurn(visit, async ({ model, place, isThere }) => {
        if (!state.draft || state.isSent || !isThere()) return
        const draft = asModel(model, read(visit))
        rules.stamp?.(draft, visit)
        const written = await writeDraft(model, draft, place)
        if (isThere()) state.draft = markRaw(written)
      })
    },
    /** What the server has, or nobody wants, is no draft any more. */
    forget(visit: V): Promise<void> {
      const state: Drafted = visit
      state.isSent = true
      if (!rules.record(visit)) return Promise.resolve()
      const key = read(visit)
      return inTurn(visit, async ({ model, place, isThere }) => {
        if (isThere()) state.isUnsaved = false
        await deleteDraft(model, key, place)
        if (isThere()) state.draft = undefined
      })
    },
    /**
     * Sends a record: `run` is given what marks each step that has gone through. A record that is sent once more as it
     * was keeps its time.
     */
    async send(visit: V, run: (keepStep: () => Promise<void>) => Promise<unknown>) {
      const state: Drafted = visit
      const record = rules.record(visit)
      if (record && time && !isTimed(visit, record)) setTime(record, visit)
      sending.add(visit)
      try {
        // Whatever ends the app from here on finds all that was typed.
        await keeper.keep(visit)
        await run(() => keeper.rewrite(visit))
      } catch (failure) {
        if (time) state.tried = markRaw(asModel(rules.model(visit), read(visit)))
        throw failure
      } finally {
        sending.delete(visit)
      }
      await keeper.forget(visit).catch(console.error)
    },
  }
  return keeper
}
