/*
 * Checks which actions a device offers, and in what order, for its kind and the user's rights.
 */
import { expect, test } from 'vitest'
import { deviceActions } from './actions'

const all = { showCreatTask: true, showCreatEvent: true, showTips: true }

// An empty text as rights grants nothing, so 新建任务 goes. Kind "2" is neither by tasks nor by events
// and keeps only the execution record, whatever the rights.
test.each([
  ['0', all, '地图定位 新建任务 关联任务 执行记录'],
  ['0', '', '地图定位 关联任务 执行记录'],
  ['1', all, '新建事件 关联事件 执行记录 操作规程 风险提示'],
  ['2', all, '执行记录'],
] as const)('a device of kind %s offers what the user may do', (qrcodeSystemType, rights, names) => {
  const device = { deviceId: 'R1', lat: 30, lon: 120, qrcodeSystemType }
  expect(
    deviceActions(device, rights)
      .map(({ name }) => name)
      .join(' '),
  ).toBe(names)
})
