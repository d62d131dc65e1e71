/*
 * Checks which print template is picked for a customer and in what order the dangers reach the
 * paper. The fixtures leave out what the lines under test don't need, so the expected texts follow
 * from the few settings given here.
 */
import { expect, test } from 'vitest'
import type { RecordItemModel } from '#shared'
import { Receipt, receiptLines, templateFor, type PrintTemplate } from './receipt'

const template = (userType: string, title: string): PrintTemplate => ({
  key: Receipt.inspection,
  userType,
  printType: 'blueTooth',
  title,
})
/**
 * Way 2 is set to be printed first, although its id is the higher one. Two templates share type 1,
 * so that the choice between them shows.
 */
const tenantFlag = {
  recordPrintFlag: {
    firstPrintChangeWay: '2',
    safeAppPrintTemplates: [template('0', '通用'), template('1', '居民'), template('1', '居民二')],
  },
}

test('the last template of the customer’s type is taken, else the first for all', () => {
  expect(templateFor(tenantFlag, Receipt.inspection, 1)?.title).toBe('居民二')
  expect(templateFor(tenantFlag, Receipt.inspection, 2)?.title).toBe('通用')
  expect(templateFor(tenantFlag, Receipt.refused, 1)).toBeUndefined()
})

const item = (key: string) => ({ key, title: key, dataSource: [{ enName: key, name: key, type: 1 }] })
const items = ['11', '12', '13'].map(item)
/**
 * Item 13 has no changedWay2 and therefore fits no group of ways.
 */
const problemList = {
  value: {
    '11-0': { 11: '漏气', changedWay2: [{ value: '1' }] },
    '12-0': { 12: '锈蚀', changedWay2: [{ value: '2' }] },
    '13-0': { 13: '私改' },
  },
  templatesMap: Object.fromEntries(items.map((entry) => [entry.key, entry])),
  parentGroupList: [{ key: '1', title: '灶具', sortNo: 0, dataSourceObjs: items }],
} as RecordItemModel

test('all dangers are on the paper, also one without a known way to put it right', () => {
  const ways = [
    { dictId: '1', dictName: '当场' },
    { dictId: '2', dictName: '限期' },
  ]
  const given = { kind: Receipt.inspection, template: template('0', ''), tenantFlag, ways, user: {} }
  const texts = (record: object) => receiptLines({ ...given, record }).map(({ content }) => content)
  const all = texts({ problemList })
  const from = all.indexOf('安检结果')
  // Way 2 leads because of firstPrintChangeWay, then way 1, then the danger without a way and
  // without a heading. Numbering begins again at 1 in each part.
  expect(all.slice(from + 1, from + 8)).toEqual([
    '隐患（限期）',
    '1.灶具-12【锈蚀】',
    '',
    '隐患（当场）',
    '1.灶具-11【漏气】',
    '',
    '1.灶具-13【私改】',
  ])
  expect(texts({})).toContain('无隐患')
})
