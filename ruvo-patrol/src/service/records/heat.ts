import { askServer } from '#framework'
import { textOf } from '../../record/answers'
import { makePart, type FormPart, type FormStart } from '../../record/form'
import type { Id } from '../../record/types'

/** Has anything been typed that is still to be sent? */
export const hasNewFigures = (parts: FormPart[], start: FormStart) =>
  parts.some(({ items, value }) => {
    const before = makePart(items, start).value
    return items.some((item) => item.canEdit === true && textOf(item, value) !== textOf(item, before))
  })

/** The figures of a heat station go out on their own. Then they can't be changed any more; what was refused can. */
export async function sendFigures(id: Id, parts: FormPart[]) {
  const sent = parts.map(({ items, value }) =>
    items.map((item) => ({ ...item, canEdit: false, value: textOf(item, value) })),
  )
  const params = { id, recordContent: JSON.stringify(sent.flat()) }
  await askServer({ url: '/app/record/addElectricityStatistics', params })
  parts.forEach((part, at) => (part.items = sent[at]))
}
