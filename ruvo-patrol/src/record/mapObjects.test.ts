/*
 * Checks what the window over a map object says and offers, by running viewOf on objects of
 * several kinds under five tasks. Each row of the table gives part of an object, a task and one
 * expected line: title, state and action texts, joined by spaces. The tasks are built by taskKind
 * itself, so a change there can break rows here too. The last test covers the mode in which a
 * danger is being reported.
 */
import { expect, test } from 'vitest'
import { Kind, viewOf, type MapObject } from './mapObjects'
import { taskKind } from './taskKind'
import type { PatrolPoint, PatrolRecord } from './types'

const daily = taskKind({ templateName: '管线日常巡检', foundWithDev: 1 }, { templateType: 1 })
const pipes = taskKind({ templateName: '管线保养', foundWithDev: 1 }, { templateType: 1 })
/**
 * Differs from pipes only in foundWithDev, which decides the rows without a record: under pipes
 * such a pipeline offers 执行, here it offers nothing.
 */
const ownPipes = taskKind({ templateName: '管线保养', foundWithDev: 0 }, { templateType: 1 })
const around = taskKind({ templateName: '阀井巡查', foundWithDev: 1 }, { templateType: 2 })
const own = taskKind({ templateName: '调压箱巡查', foundWithDev: 0 }, { templateType: 2 })

const thing = { id: 'V1', deviceType: 1, lon: 120, lat: 30, deviceName: '一号阀', deviceTypeDesc: '阀门' }
const record = (status: number, auditStatus = 0) =>
  ({ id: 'J1', recordName: '一号阀巡查', status, auditStatus }) as PatrolRecord
const point = (status: number) => ({ id: 'D1', name: '桥头', status }) as PatrolPoint
const { device, pipeline, areaDevice, deviceWithRecord, deviceWithPoint } = Kind

test.each<[string, Partial<MapObject>, typeof daily, string]>([
  ['an open point', { kind: Kind.point, point: point(2) }, daily, '桥头 未完成 巡检 隐患上报'],
  ['a checked point', { kind: Kind.point, point: point(1) }, daily, '桥头 已完成 查看 隐患上报'],
  [
    'a device with a point',
    { kind: deviceWithPoint, thing, point: point(2) },
    daily,
    '一号阀 未完成 巡检 隐患上报',
  ],
  ['a device on a round', { kind: areaDevice, thing }, daily, '一号阀 隐患上报'],
  ['a pipeline on a round', { kind: pipeline, thing, record: record(1) }, daily, '一号阀 隐患上报'],
  ['a pipeline without record', { kind: pipeline, thing }, pipes, '一号阀 未执行 执行'],
  ['one that the task names', { kind: pipeline, thing }, ownPipes, '一号阀 未执行'],
  ['a done pipeline', { kind: pipeline, thing, record: record(3) }, pipes, '一号阀 已执行 查看'],
  ['a device among pipelines', { kind: areaDevice, thing }, pipes, '一号阀'],
  ['a device around', { kind: areaDevice, thing }, around, '一号阀 未执行 执行'],
  ['one with an open record', { kind: areaDevice, thing, record: record(2) }, around, '一号阀 执行中 执行'],
  [
    'a device of the task',
    { kind: deviceWithRecord, thing, record: record(1) },
    own,
    '一号阀巡查 未执行 执行',
  ],
  ['one without record', { kind: device, thing }, own, '一号阀 未执行'],
  [
    'a rejected record',
    { kind: deviceWithRecord, thing, record: record(1, 2) },
    own,
    '一号阀巡查 未执行 执行 查看审核详情',
  ],
])('%s says and offers what its task needs', (_what, object, task, expected) => {
  const { title, state, actions } = viewOf({ id: 'V1', ...object } as MapObject, task)
  // A missing state is dropped before joining, so "一号阀 隐患上报" in the table stands for an object
  // that has no state.
  const told = [title, state?.name, ...actions.map(({ text }) => text)]
  expect(told.filter(Boolean).join(' ')).toBe(expected)
})

test('while a danger is reported, only its place can be chosen', () => {
  const open = { id: 'D1', kind: Kind.point, point: point(2) }
  // Otherwise this open point would offer 巡检 first; reporting leaves out that action, and the
  // report action changes its wording.
  expect(viewOf(open, daily, true).actions.map(({ text }) => text)).toEqual(['确定并开始隐患上报'])
})
