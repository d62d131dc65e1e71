import { askServer, type RequestFailure } from '#framework'
import { readContent, type Content } from '../../record/content'
import type { FormStart } from '../../record/form'
import { ownTitles } from '../../record/groups'
import type { RecordParams } from '../../record/opening'
import { isFresh, type PickRow } from '../../record/subTemplate'
import type { Device, Id } from '../../record/types'
import { issuesFor } from '../dangers'
import { deviceDetails } from '../devices'
import { launchValue } from '../launchValues'
import { currentUser, hasRight, userRights } from '../user'

/** Templates whose times are those of the inspection. */
const STAMPED = ['热力巡检', '设备巡查']

interface Source extends Content {
  name: string
  tempNameEn: string
  status: number
  auditStatus: number
  /** It comes from a template, which knows no device. */
  isBlank: boolean
}

async function loadSource({ recordId, tempId, taskId, deviceId }: RecordParams): Promise<Source> {
  const { result } = recordId
    ? await askServer({ url: '/app/record/getRecordByIdMobile', params: { id: recordId }, method: 'get' })
    : await askServer({ url: '/app/templateById', params: { id: tempId, taskId, deviceId }, method: 'get' })
  const { recordContent, content, templateName, tempName, tempNameEn, status, auditStatus } = result
  return {
    ...(await readContent(recordId ? recordContent : content)),
    name: templateName ?? tempName,
    tempNameEn,
    status: recordId ? Number(status) : 1,
    auditStatus: Number(auditStatus),
    isBlank: !recordId,
  }
}

/** A form that the user has chosen for a fresh record; one that was begun with the same form goes on. */
async function chooseSource(params: RecordParams, picked: PickRow | ''): Promise<Source> {
  const { recordId, recordStatus: status = 1, auditStatus = 0 } = params
  const mayChoose = picked && (!recordId || isFresh({ status, auditStatus }))
  const isBegun = !!recordId && Number(status) === 2
  if (!mayChoose || isBegun) {
    const stored = await loadSource(params)
    if (!mayChoose || stored.tempNameEn === picked.value) return stored
  }
  const { tempName: name, tempNameEn, content } = picked.obj
  return { ...(await readContent(content)), name, tempNameEn, status: 1, auditStatus: 0, isBlank: true }
}

/** The device or pipeline that a blank form is about. Whoever has opened the form may know it already, or in part. */
async function loadDevice(id: Id, isRecorded: boolean): Promise<Partial<Device>> {
  const given = await launchValue<Device>('deviceObj')
  const known = given && String(given.id) === String(id) ? given : undefined
  if (known?.isDetailed) return known
  const details = await deviceDetails(id, known?.markerType).catch((failure: RequestFailure) => {
    // The map has shown what matters; and the device of a record is known to the server by its id.
    if (!known?.deviceName && !(isRecorded && failure.response)) throw failure
  })
  return { ...known, ...details }
}

/** All that the form of a record is made of. */
export async function loadRecord(params: RecordParams) {
  const [rights, picked] = await Promise.all([userRights(), launchValue<PickRow>('pickTemplateRow')])
  const source = await chooseSource(params, picked)
  const { userName } = await currentUser()
  const start: FormStart = {
    photoOrigin: hasRight(rights, 'hideAlbumSelection') ? ['camera'] : ['camera', 'album'],
    issues: source.isMultiple ? undefined : issuesFor(source.forms.flat()),
    isFresh: source.status === 1 && source.auditStatus !== 2,
    userName,
    device:
      source.isBlank && params.deviceId ? await loadDevice(params.deviceId, !!params.recordId) : undefined,
    stampsTimes: STAMPED.includes(source.name),
  }
  return { ...source, start, titles: titlesOf(source, picked) }
}

const titlesOf = ({ forms, name }: Source, picked: PickRow | '') => ({
  ...ownTitles(forms.flat()),
  ...(picked && picked.groupObj),
  ...(STAMPED.includes(name) && { content: name }),
})
