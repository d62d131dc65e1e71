/*
 * Checks the order of the blocks that lastReadingBlocks builds for one meter with the account
 * section switched on, and a few of their rows. Rows become objects from title to value, so a
 * row's place within its section doesn't matter here.
 */
import { expect, test } from 'vitest'
import type { Customer } from '../../record/types'
import { lastReadingBlocks } from './blocks'

const meter = {
  meterNo: '7',
  thisMeterNum: 12,
  thisReadCondition: '02',
  thisReadConditionStr: '估抄',
  meterCaseNo: 'X7',
  signature: 'false',
}

test('the last reading shows all fields of its sections, choices as texts, and a refused signature', () => {
  const flags = { accountMaintenanceFlag: true, collectMeterBox: { onOff: true, extra: '2' } }
  const blocks = lastReadingBlocks({ ...meter, recordList: [meter] } as unknown as Customer, flags)
  // The customer's block comes first and is skipped, so these names depend on the block order
  // asserted below.
  const [, reading, account, signature] = blocks.map(({ dataSource }) =>
    Object.fromEntries(dataSource[0].dataSource.map(({ title, value }) => [title, value])),
  )
  expect(blocks.map(({ title }) => title)).toEqual([
    '用户信息',
    '抄表信息',
    '信息采集',
    '附加信息',
    '抄表员信息',
  ])
  expect(reading).toMatchObject({ 表号: '7', 表箱号: 'X7', 抄表情况: '估抄' })
  expect(reading).not.toHaveProperty('本次抄表')
  expect(account).toHaveProperty('保险')
  expect(signature).toEqual({ 签名: '拒绝签名' })
})
