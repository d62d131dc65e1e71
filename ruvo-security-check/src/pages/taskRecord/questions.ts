import { toast } from '#framework'
import { ask, choose, flagExtra, flagOn, tell } from '#ui'
import { h } from 'vue'
import { PayState } from '../../record/stuffOrder'
import { isOffline, tenantFlags, timeNow } from '../../state'
import type { PopupName } from './screen'
import { loadStuff } from './sideQueries'
import { isEditable, isSafetyChecked, type Inspection } from './visit'

const AUDITED = '2'

export function isMeterSilent(visit: Inspection) {
  const { showLongtimeNoCommunicationOperationFlag: isSilent, ...item } = visit.item
  return isEditable(visit) && !!isSilent && !!item.safeMeterLongtimeNoCommunicationOperationRecordDto
}

/** Asks at the first opening whether a silent networked meter was looked at; later from the menu. */
export async function askAboutSilentMeter(visit: Inspection, isAskedAgain = false) {
  const { item } = visit
  if (!isMeterSilent(visit)) {
    delete item.longtimeNoCommunicationOperationRecord
    return
  }
  if (item.longtimeNoCommunicationOperationRecord && !isAskedAgain) return
  const isDone = await choose({
    title: '远程表通讯',
    message: () => [
      h('p', '当前用户存在长期未通讯的表'),
      h('p', '请进行现场表具操作确认'),
      h('small', { style: 'color: var(--tz-text-3)' }, '可在更多-远程表通讯更新操作选项'),
    ],
    confirmButtonText: '我已操作',
    cancelButtonText: '暂未操作',
  })
  if (isDone === undefined) return
  item.longtimeNoCommunicationOperationRecord = {
    lastMeterReadTime: item.safeMeterLongtimeNoCommunicationOperationRecordDto?.lastMeterReadTime,
    operationTime: timeNow(),
    operationStatus: Number(!isOffline()),
    operationType: 1,
    status: Number(isDone),
  }
}

/** What is looked at again after a safety check has to be checked again. */
async function mayOpenProblems(visit: Inspection) {
  if (!isEditable(visit) || !isSafetyChecked(visit) || !visit.item.securityCheckDone) return true
  const message = '是否再次进行安全检查\n若继续则将重置安全检查状态'
  if (!(await ask({ message, confirmButtonText: '继续' }))) return false
  visit.item.securityCheckDone = false
  return true
}

async function stuffPopup(visit: Inspection): Promise<PopupName | undefined> {
  if (visit.item.stuffOrder?.payState === PayState.paid) return 'stuffDetail'
  const { payFlag } = flagExtra(tenantFlags(), 'safecheckMaterialFlowFlag')
  if (!visit.stuffList.length || (payFlag && !visit.payTypeList.length)) {
    // It may have got lost when the record was opened.
    const endLoading = toast.loading()
    await loadStuff(visit)
    endLoading()
  }
  if (visit.stuffList.length) return 'stuffList'
  toast.show('未查询到材料列表，请重试或确认是否已配置材料列表')
  return undefined
}

/** What opens with a tap on a field of the form. */
export async function popupOf(visit: Inspection, enName: string): Promise<PopupName | undefined> {
  if (enName === 'problemList') return (await mayOpenProblems(visit)) ? 'problem' : undefined
  if (enName === 'deviceCollectionRecordList') return 'collection'
  if (enName === 'proAndCollList') return 'proAndColl'
  if (enName === 'stuffOrder') return stuffPopup(visit)
  if (enName !== 'lastSafecheckInfo') return undefined
  return flagOn(tenantFlags(), 'showBaseRecordListConfig') ? 'lastInfo2' : 'lastInfo'
}

/** Dangers are handed on as work orders once the record that found them was looked at. */
export function mayTurn({ item }: Inspection) {
  const isAuditedFirst = flagOn(tenantFlags(), 'unTurnableOfAppWhenWaitAuditBaseConfig')
  if (!isAuditedFirst || String(item.auditState) === AUDITED) return true
  tell({ message: '安检单暂未审核通过，不可转单' })
  return false
}
