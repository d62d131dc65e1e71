/*
 * Describes the store of downloaded households and the indexes that its lists and searches use.
 * Most indexes are generated: the same three shapes are built for a building and for a unit, once
 * with the ordinary and once with the sampling position.
 */
import { ULMDataModel, type IndexEntry, type IndexSpec } from '#framework'
import { ORDINARY, SAMPLING, searched } from './fields'

const TYPED = searched(
  'userName',
  'userNo',
  'meterNo',
  'telephone',
  'addressDesc',
  'barCodeId',
  'rfId',
  'cardNo',
)
/**
 * Kept apart from TYPED, since one search index of each place goes without these two.
 */
const STATES = searched('unFinished', 'finished')

const BUILDING = ['planId', 'housingEstateId', 'buildingNo']
const UNIT = [...BUILDING, 'unitNo']

/** What the lists of one place ask for, in plans of one kind: its open households, and a search. */
const listsOf = (place: string[], position: string): IndexEntry[][] => [
  [...place, 'unFinished', position],
  [...place, 'finishFlag', ...TYPED, position],
  [...place, 'finishFlag', ...TYPED, ...STATES, position],
]

/**
 * Two places by two kinds of plan by three shapes make 12 indexes; with the five above and the one
 * below there are 18.
 */
const INDEXES: IndexEntry[][] = [
  [...UNIT, 'safecheckState', 'finished', 'doneIndex'],
  [...BUILDING, 'safecheckState', 'finished', 'doneIndex'],
  ['auditState', 'auditRejectIndex'],
  ['planId'],
  ['auditState'],
  ...[BUILDING, UNIT].flatMap((place) => [...listsOf(place, ORDINARY), ...listsOf(place, SAMPLING)]),
  ['finishFlag', ...TYPED, ...STATES, ORDINARY],
]

/** A downloaded household of a plan. */
export class TaskRecordModel extends ULMDataModel {
  declare taskRecordId: string | number
  declare planId: string | number

  static override getStoreName() {
    return 'TaskRecordModel'
  }
  static override getKeyPath() {
    return 'taskRecordId'
  }
  static override getIndexs(): IndexSpec[] {
    return INDEXES.map((index) => ({ index }))
  }
  static override getOrderBy() {
    return ['index', 'auditRejectIndex', 'doneIndex', ORDINARY, SAMPLING]
  }
}
