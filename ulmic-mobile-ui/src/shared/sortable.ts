export interface SortableOptions {
  /** Selector of the cell by which a row is dragged; without one the whole row. */
  handle?: string
  onMove: (from: number, to: number) => void
}

/** Lets the user drag the rows of a list. Answers the operation that takes it down again. */
export async function sortable(list: HTMLElement, { handle, onMove }: SortableOptions) {
  const { default: Sortable } = await import('sortablejs')
  const sorting = Sortable.create(list, {
    handle,
    animation: 200,
    easing: 'ease-in-out',
    onEnd: ({ oldIndex, newIndex }) => {
      if (oldIndex !== undefined && newIndex !== undefined && oldIndex !== newIndex)
        onMove(oldIndex, newIndex)
    },
  })
  return () => sorting.destroy()
}
