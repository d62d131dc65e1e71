/*
 * Checks which options of a small two-level tree a search text leaves, and in which shape.
 */
import { expect, test } from 'vitest'
import type { TemplateOption } from '../../types'
import { filterDataSourceList } from './optionTree'

const tree: TemplateOption[] = [
  {
    label: '城东',
    value: 'E',
    disabled: true,
    ext: '1',
    children: [
      { label: '钟楼街', value: 'E1' },
      { label: '花园路', value: 'E2', disabled: true },
    ],
  },
  { label: '花园', value: 'G' },
]
const [east, garden] = tree
const [, road] = east.children!

// In the second search 花园路 is found under 城东, whose copy keeps the requested `disabled` but loses
// `ext`; 花园 itself matches and comes back whole.
test.each([
  ['no text', '', tree],
  ['a parent, whole', '城东', [east]],
  [
    'leaves, under copies of their parents',
    '花园',
    [{ label: '城东', value: 'E', disabled: true, children: [road] }, garden],
  ],
  ['nothing', '城西', []],
])('a search finds %s', (_what, text, found) => {
  expect(filterDataSourceList(tree, text, ['disabled'])).toEqual(found)
})
