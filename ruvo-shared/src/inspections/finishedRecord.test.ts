/*
 * Checks the blocks that a finished inspection is turned into: which ones appear, how groups are
 * titled and ordered, and which rows each view option adds, drops or merges. Two factories supply
 * a problem and a collected answer that share group, item, number and edit type, so by default
 * they match and merge. Two helpers reduce the result to block titles or to "label value" strings,
 * in which a list of photos is shown by its length.
 */
import { expect, test } from 'vitest'
import { sortPreview } from './answers'
import { finishedRecord } from './finishedRecord'
import type { FinishedCollection, FinishedProblem, FinishedRecord, RecordView } from './types'

const problem = (given: Partial<FinishedProblem> = {}): FinishedProblem => ({
  parentId: 1,
  parentProblemName: '灶具',
  sortNo: 0,
  objectId: 11,
  objectName: '连接管',
  descString: '连接管老化',
  objectSubVal: '是',
  editType: 2,
  ...given,
})

const collection = (given: Partial<FinishedCollection> = {}): FinishedCollection => ({
  parentId: 1,
  parentCollectionName: '灶具',
  sortNo: 0,
  collectionId: 11,
  collectionName: '连接管',
  collectionValue: '胶管|波纹管',
  editType: 2,
  ...given,
})

const titles = (record: FinishedRecord, view?: RecordView) =>
  finishedRecord(record, view).map(({ title }) => title)

/** The rows of a block, each as "label value". */
const rows = (record: FinishedRecord, view: RecordView, title: string) =>
  finishedRecord(record, view)
    .find((block) => block.title === title)!
    .dataSource.flatMap((section) => section.dataSource)
    .map(({ title, value }) => `${title} ${Array.isArray(value) ? value.length : (value ?? '')}`)

test('an empty record has its blocks; an audit shows once there was one', () => {
  expect(titles({})).toEqual(['问题登记', '信息采集', '安检情况', '额外信息'])
  expect(titles({ auditUserId: 7 }, { isCombined: true })).toEqual([
    '信息采集',
    '安检情况',
    '额外信息',
    '审核信息',
  ])
  // Without a name, the auditor's id is shown in its place.
  expect(rows({ auditUserId: 7 }, {}, '审核信息')[0]).toBe('审核人 7')
})

test('a repeated group has its number in the title and stands in its order', () => {
  // The group with parentId 1 comes with number 2 before number 0, with another group between
  // them.
  const problemList = [problem({ sortNo: 2 }), problem({ parentId: 2, parentProblemName: '表具' }), problem()]
  const [{ dataSource }] = finishedRecord({ problemList })
  // The two "灶具" sections trade places 0 and 2, while "表具" keeps place 1.
  expect(dataSource.map(({ title }) => title)).toEqual(['灶具', '表具', '灶具 新增2'])
  expect(sortPreview([])).toEqual([])
})

test('a problem tells how it is put right, as far as the tenant and the place want to know', () => {
  const problemList = [problem({ changedWayVal: '更换', nextRectDate: '2024-03-09', descString: '' })]
  expect(rows({ problemList }, { hasRectDate: true }, '问题登记')).toEqual([
    '连接管 是',
    '整改方式 更换',
    '预计整改时间 2024-03-09',
    '照片 0',
    '备注 ',
    '处理状态 ',
  ])
  // A version shows an empty `descString` as it is, without falling back to `objectName`, and has
  // no "处理状态" row. The date is missing because `hasRectDate` isn't set.
  expect(rows({ problemList }, { isVersion: true }, '问题登记')).toEqual([
    ' 是',
    '整改方式 更换',
    '照片 0',
    '备注 ',
  ])
})

test('what was chosen as a problem and as a collected answer is one answer with all photos', () => {
  const record = {
    problemList: [problem({ recordPhotoList: ['a'] })],
    deviceCollectionRecordList: [
      collection({ photoList: ['b', 'c'] }),
      collection({ collectionId: 12, collectionName: '长度', collectionValue: '2', editType: 1 }),
      collection({ sortNo: 1 }),
    ],
  }
  // Item 11 merges and its photos add up, 1 + 2 = 3. Item 12 has no problem to join, and the
  // answer with number 1 goes to a section of its own, so both get rows of their own with an empty
  // photo row.
  expect(rows(record, { isCombined: true }, '信息采集')).toEqual([
    '连接管老化 是|胶管|波纹管',
    '照片 3',
    '备注 ',
    '处理状态 ',
    '长度 2',
    '照片 0',
    '连接管 胶管|波纹管',
    '照片 0',
  ])
  // The merge must leave the record's own photo list as it was.
  expect(record.problemList[0].recordPhotoList).toEqual(['a'])
  // Uncombined, the problem's value and photo stay out, and answers without photos have no photo
  // row.
  expect(rows(record, {}, '信息采集')).toEqual([
    '连接管 胶管|波纹管',
    '照片 2',
    '长度 2',
    '连接管 胶管|波纹管',
  ])
})

test.each([
  [{}, '签名', 0],
  [{ signature: '拒绝签名', signatureType: 1 }, '签名', 0],
  [{ signature: '/s.png', signatureType: 2 }, '签名（代签）', 2],
  [{ signature: '/s.png' }, '签名（自签）', 2],
])('signature of %o', (record, title, type) => {
  const extra = finishedRecord(record).find((block) => block.title === '额外信息')!
  // The title is matched by its beginning, as the signer may be added to it.
  expect(extra.dataSource[0].dataSource.find((row) => row.title?.startsWith('签名'))).toMatchObject({
    title,
    type,
  })
})
