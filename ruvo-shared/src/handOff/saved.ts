import { formatTime, ULMStorage } from '#framework'

/**
 * A value that one screen leaves for the next at the same door. It names whom it belongs to and when it was
 * written, so that no other customer and no later visit can take it.
 */
export interface HandOff {
  owner?: string
  /** Milliseconds. */
  time?: number
}

/** Goes on in any case: a full store must not keep the user on a screen. */
export const leave = <T extends HandOff>(name: string, value: T) =>
  new Promise<boolean>((done) => ULMStorage.putSavedValue(name, value, (ok) => done(ok)))

export const find = <T extends HandOff>(name: string) =>
  new Promise<T | undefined>((done) => ULMStorage.getSavedValue(name, (value) => done(value || undefined)))

export const forget = (name: string) =>
  new Promise<void>((done) => ULMStorage.removeSavedValue(name, () => done()))

/** A value without a time was written a moment ago. */
export const isOfToday = ({ time }: HandOff) => !time || formatTime(time) === formatTime()
