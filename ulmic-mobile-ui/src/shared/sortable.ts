import { later } from '#framework'

const loadSorting = later(() => import('sortablejs'))

export interface SortableOptions {
  /** Selector of the cell by which a row is dragged; without one the whole row. */
  handle?: string
  onMove: (from: number, to: number) => void
  /** A drag begins or is over, wherever the row was dropped: a list that can be pulled rests meanwhile. */
  onDrag?: (isDragging: boolean) => void
}

/** Lets the user drag the rows of a list. Answers the operation that takes it down again. */
export async function sortable(list: HTMLElement, { handle, onMove, onDrag }: SortableOptions) {
  const { default: Sortable } = await loadSorting()
  let below: Node | null = null
  const sorting = Sortable.create(list, {
    handle,
    animation: 200,
    easing: 'ease-in-out',
    onStart({ item }) {
      below = item.nextSibling
      onDrag?.(true)
    },
    onEnd({ item, oldIndex, newIndex }) {
      onDrag?.(false)
      // The row itself goes back: it moves with the list's data, whose drawing relies on the order it left.
      if (below?.parentNode === list) list.insertBefore(item, below)
      if (oldIndex !== undefined && newIndex !== undefined && oldIndex !== newIndex)
        onMove(oldIndex, newIndex)
    },
  })
  return () => sorting.destroy()
}
