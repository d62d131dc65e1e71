import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import type { TemplateValue } from '../../types'

/**
 * How the user has found each record when he came to its form. What its choices had filled in, shown or hidden by then
 * is no entry of his.
 */
export function recordStarts() {
  const starts = new WeakMap<TemplateValue, TemplateValue>()
  return {
    of: (record: TemplateValue) => starts.get(toRaw(record)),
    /** Only the first counts. */
    note(record: TemplateValue, start = record) {
      if (!starts.has(toRaw(record))) starts.set(toRaw(record), ULMBase.deepCopy(start))
    },
  }
}
