/*
 * Checks which stations of a process are open at first and after taps, by the rows that can be
 * read. `node` builds a station whose rows are numbered texts such as B1 and B2, and `show`
 * returns `rows`, the visible texts, and `tap`, which presses the button of a station and reads
 * them again.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test } from 'vitest'
import processNodes, { type ProcessNode } from './index.vue'

const node = (nodeName: string, rows: number, selected = false): ProcessNode => ({
  nodeName,
  selected,
  detailList: Array.from({ length: rows }, (_, at) => `${nodeName}${at + 1}`),
})

async function show(nodes: ProcessNode[], more: Record<string, any> = {}) {
  // The host writes every reported `open` back into the prop, as `v-model` does; without that a
  // tap would change nothing in the prop.
  const { props, element } = await mountKit<Record<string, any>>(
    processNodes,
    { nodes, 'onUpdate:open': (open: number[]) => (props.open = open), ...more },
    { slots: { default: ({ row }: { row: string }) => row } },
  )
  const rows = () => [...element.querySelectorAll('.tz-process__row')].map((row) => row.textContent).join(' ')
  const tap = async (position: number) => {
    element.querySelectorAll('button')[position].click()
    await settled()
    return rows()
  }
  return { rows, tap }
}

test('a process opens where it stands, and then one station at a time', async () => {
  const { rows, tap } = await show([node('A', 1), node('B', 2, true), node('C', 1, true)])
  expect(rows()).toBe('B1 B2 C1')
  // At first all selected stations are open, B and C. A tap leaves only the tapped one open, and a
  // tap on the open one closes it.
  expect(await tap(0)).toBe('A1')
  expect(await tap(1)).toBe('B1 B2')
  expect(await tap(1)).toBe('')
})

test('with nothing to read there, it stays closed or opens its first station', async () => {
  // B is selected but has no rows, so nothing opens unless `opensFirst` falls back to A.
  const nodes = [node('A', 1), node('B', 0, true)]
  expect((await show(nodes)).rows()).toBe('')
  expect((await show(nodes, { opensFirst: true })).rows()).toBe('A1')
  expect((await show([node('A', 1, true)], { titled: false })).rows()).toBe('A1')
})
