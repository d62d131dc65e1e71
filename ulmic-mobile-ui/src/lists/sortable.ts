import { later } from '#framework'

const loadSorting = later(() => import('sortablejs'))

/** A finger that moves earlier scrolls the list. */
const HOLDING = 300

export interface SortableOptions {
  /** Selector of the cell by which a row is dragged; without one the whole row, once it was held for a moment. */
  handle?: string
  onMove: (from: number, to: number) => void
  /** A drag begins or is over, wherever the row was dropped: a list that can be pulled rests meanwhile. */
  onDrag?: (isDragging: boolean) => void
}

/** Lets the user drag the rows of a list. Answers the operation that takes it down again. */
export async function sortable(list: HTMLElement, { handle, onMove, onDrag }: SortableOptions) {
  const { default: Sortable } = await loadSorting()
  // Held for long, its text would be marked in place of being dragged.
  if (!handle) Object.assign(list.style, { userSelect: 'none', webkitUserSelect: 'none' })
  let below: Node | null = null
  const sorting = Sortable.create(list, {
    handle,
    animation: 200,
    easing: 'ease-in-out',
    delay: handle ? 0 : HOLDING,
    delayOnTouchOnly: true,
    // Pointers end without a word when the list scrolls, and the next drag would be refused.
    ...{ supportPointer: false },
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
