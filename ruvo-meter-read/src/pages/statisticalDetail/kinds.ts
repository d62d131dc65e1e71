/*
 * Describes the statistics tables as data: where to request the rows and the totals, and which
 * titles go with which response fields. A page type is mapped to one of three fixed descriptions,
 * and the same object is handed out on every call, so a change made to it would show up in later
 * ones.
 */
import type { TableColumn } from '#ui'

type Named = [title: string, name: string]

export interface StatisticKind {
  title: string
  /** The request for the line above the table. */
  totalUrl?: string
  listUrl: string
  totals: Named[]
  columns: TableColumn[]
}

/**
 * The pair ['地址', 'addressDesc'] becomes { title: '地址', field: 'addressDesc' }; the order of the
 * pairs is the order of the columns.
 */
const columns = (...all: Named[]): TableColumn[] => all.map(([title, field]) => ({ title, field }))

const byMeter: StatisticKind = {
  title: '统计',
  totalUrl: 'record/multiMeterStatisticsSearchTotal',
  listUrl: 'record/multiMeterStatisticsSearchList',
  totals: [
    ['表数', 'shouldReadMeterNum'],
    ['已抄表数', 'meterreadNum'],
    ['未抄表数', 'noMeterreadNum'],
  ],
  columns: columns(
    ['用户号', 'innerUserNo'],
    ['地址', 'addressDesc'],
    ['户号', 'userNo'],
    ['表号', 'meterNo'],
    ['本次抄表时间', 'meterreadTime'],
    ['上次抄表', 'lastMeterNum'],
    ['本次抄表', 'thisMeterNum'],
    ['用量', 'usedQuantity'],
  ),
}

const water: StatisticKind = {
  title: '统计',
  totalUrl: 'record/waterChargeStatisticsSearchTotal',
  listUrl: 'record/waterChargeStatisticsSearchList',
  totals: [
    ['总户数', 'totalInnerUserCount'],
    ['已抄表数', 'executedInnerUserCount'],
    ['总费用', 'totalPriceAmount'],
  ],
  columns: columns(
    ['地址', 'addressDesc'],
    ['总用水量', 'totalUsedQuantity'],
    ['水费', 'totalUsedPrice'],
    ['污水费', 'totalSewagePrice'],
    ['总费用', 'totalPrice'],
  ),
}

/**
 * Without a totalUrl there is nothing to fill a line of totals, so that list stays empty.
 */
const arrears: StatisticKind = {
  title: '欠费统计',
  listUrl: 'user/meterReadFeeQuery',
  totals: [],
  columns: columns(
    ['用户号', 'innerUserNo'],
    ['用户名', 'userName'],
    ['用户地址', 'userAddress'],
    ['账户余额', 'balance'],
    ['抄表月份', 'meterReadDate'],
    ['水费', 'costTotal'],
    ['污水费', 'otherFee'],
    ['总欠费', 'feesMoney'],
  ),
}

/**
 * Only the exact strings 'water' and 'arrears' are matched; anything else, undefined included,
 * gets the table by meter.
 */
export const kindOf = (pageType: unknown) =>
  pageType === 'water' ? water : pageType === 'arrears' ? arrears : byMeter
