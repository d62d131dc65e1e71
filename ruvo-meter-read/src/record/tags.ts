import type { TemplateOption } from '#ui'
import type { Reading } from './reading'
import type { Customer } from './types'

/** A customer's tags: ticked ids, and the texts beside his name. */
export interface Tags {
  ticked: string[]
  texts: string[]
}

const listOf = (text?: string) => (text ? text.split(',') : [])

/** Tags that were chosen without a network hide the server's, until it has them. */
export function shownTags({ item, origin }: Pick<Reading, 'item' | 'origin'>, offline: boolean): Tags {
  if (item.offlineTagIds === (origin.tagIds ?? '')) {
    delete item.offlineTagIds
    delete item.offlineTags
  }
  const known: Partial<Customer> = offline ? item : origin
  return {
    ticked: listOf(item.offlineTagIds ?? known.tagIds),
    texts: listOf(item.offlineTags ?? known.tag),
  }
}

/** Ticked tags as they are kept, in the order of the options. */
export function tagTexts(ticked: string[], options: TemplateOption[]) {
  const chosen = options.filter(({ value }) => ticked.includes(String(value)))
  return { tagIds: ticked.join(), texts: chosen.map(({ label }) => label) }
}
