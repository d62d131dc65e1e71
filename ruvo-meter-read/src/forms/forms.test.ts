import { findField, flattenUnits, type TemplateField } from '#ui'
import { expect, test } from 'vitest'
import type { Customer, MeterRecord } from '../record/types'
import { getTaskRecordTemplatesDetailObjs, getTaskRecordTemplatesPopupObjs } from './sections'
import type { FormGiven } from './types'

const conditions = [
  { id: '01', name: '正常', label: '正常', value: '01' },
  { id: '02', name: '估抄', label: '估抄', value: '02', dictFlag: '1' },
]
const meter = (more: object = {}) => ({ taskRecordId: 1, editFlag: true, ...more }) as MeterRecord

function form(tenantFlag: object, { record = meter(), ...more }: Partial<FormGiven> = {}) {
  const taskRecord = { userType: '1', recordList: [record] } as Customer
  const given = { taskRecord, record, readConditionList: conditions, tenantFlag, ...more }
  const sections = getTaskRecordTemplatesDetailObjs(given)
  const fields = flattenUnits(sections.flatMap(({ templetDetailList }) => templetDetailList))
  return {
    sections,
    get: (enName: string) => fields.find((field) => field.enName === enName) as TemplateField,
  }
}

test.each([
  ['absent', undefined, { addEdit: 0, addHidden: 0 }],
  ['empty', '', { addEdit: 0, addHidden: 1 }],
  ['1', '1', { addEdit: 1, addHidden: 0 }],
])('the phone of a contact with the switch %s', (_what, editContactPhone, shown) => {
  expect(form({ editContactPhone }).get('contactPhone')).toMatchObject(shown)
})

test('the default condition hangs on how the form was opened', () => {
  const tenantFlag = { defaultReadCondition: { onOff: true, extra: { 3: '05' } } }
  expect(form(tenantFlag, { sourceType: 3 }).get('thisReadCondition').defaultValue).toBe('05')
  expect(form(tenantFlag).get('thisReadCondition').defaultValue).toBe('01')
})

test('a card meter has figures of its own, and no adjustment', () => {
  const { get } = form(
    { residualQuantityShowFlag: true },
    { record: meter({ meterModelFlag: 1, valveControlMode: '2' }) },
  )
  expect(get('cardResidualQuantity')).toMatchObject({ required: 1 })
  expect([get('regulatedQuantity'), get('thisReadCondition').relationList]).toEqual([undefined, undefined])
  expect(form({}).get('thisReadCondition').relationList?.[0].relationValue).toBe('02')
})

test('several meters are counted in the form and have their fields in a popup', () => {
  const recordList = [meter(), meter({ taskRecordId: 2 })]
  const taskRecord = { recordList } as Customer
  const tenantFlag = { meterreadSubmitWay: 1 }
  const [, readings] = getTaskRecordTemplatesDetailObjs({ taskRecord, tenantFlag })
  expect(readings.templetDetailList).toMatchObject([{ name: '抄表列表（2）' }])
  const fields = getTaskRecordTemplatesPopupObjs({ taskRecord, record: recordList[1], tenantFlag })
  expect(findField(fields, 'meterNo')).toBeUndefined()
  expect(findField(fields, 'thisMeterNum')?.required).toBe(0)
  expect(form(tenantFlag).get('thisMeterNum').required).toBe(1)
})

test.each([
  ['，已核对。', ''],
  ['灶台漏气😀', '请录入合法的字符'],
  ['', ''],
])('the remark "%s": "%s"', (text, message) => {
  expect(form({}).get('remark').checkFuncList?.[0]?.('抄表备注', text)).toBe(message)
})

test('a signature is required of the kinds of customers that the tenant names', () => {
  expect(form({ mustSignatureUserType: '1,3' }).get('signature').required).toBe(1)
  expect(form({ mustSignatureUserType: '11' }).get('signature').required).toBe(0)
})
