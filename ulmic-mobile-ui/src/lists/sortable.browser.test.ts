/*
 * Drags the rows of a real list in a browser and checks after each drag that the data and the
 * drawn text have the same order. The list is drawn from the array, so a row that the drag left in
 * its new place by itself would show up as a difference.
 */
import { settled } from '#testing'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { createApp, h, reactive } from 'vue'
import { sortable } from './sortable'

test('a list shows its data in order after rows were dragged', async () => {
  const rows = reactive(['a', 'b', 'c'])
  const place = document.body.appendChild(document.createElement('div'))
  const style = 'height: 50px'
  createApp({ render: () => h('ul', [rows.map((key) => h('li', { key, style }, key))]) }).mount(place)
  const list = place.querySelector('ul')!
  const drags: boolean[] = []
  await sortable(list, {
    onMove: (from, to) => rows.splice(to, 0, ...rows.splice(from, 1)),
    onDrag: (isDragging) => drags.push(isDragging),
  })

  // From, to and the order afterwards. Each drag begins with the order before it: 0 to 2 on "acb"
  // takes out the "a" and puts it last, "cba".
  const moves = [
    [1, 2, 'acb'],
    [0, 2, 'cba'],
    [2, 0, 'acb'],
  ] as const
  for (const [from, to, order] of moves) {
    // Rows are 50px high: the drop lands in the far part of the target, as seen from where the row
    // comes.
    const targetPosition = { x: 20, y: to > from ? 45 : 5 }
    await userEvent.dragAndDrop(list.children[from], list.children[to], { targetPosition })
    // Rows that still slide to their places take no other one.
    await settled(250)
    expect([rows.join(''), list.textContent]).toEqual([order, order])
  }
  expect(drags).toEqual([true, false, true, false, true, false])
})
