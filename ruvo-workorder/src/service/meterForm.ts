import { askServer, tellFailure, toast, ULMBase } from '#framework'
import {
  flattenUnits,
  tell,
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateGroup,
  type TemplateValue,
} from '#ui'
import { markRaw, toRaw } from 'vue'
import { isOn, tenantFlags } from '../state'
import {
  emptyFields,
  fillFrom,
  MeterWork,
  modelOptions,
  noMeters,
  orgOf,
  pickedValue,
  type MeterLists,
} from '../record/meters'
import type { MeterRecord, TaskType } from '../record/types'
import { findMeter } from './meters'

/** What the choices made in one record leave of the models. */
interface Narrowing {
  /** What the old meter asks of the new one, and the models that meet it. */
  requirement?: string
  fitting?: MeterRecord[]
  maker?: unknown
}

/** The records of one kind of work, whose fields fill one another where they are about a meter. */
export type MeterForm = ReturnType<typeof newMeterForm>

export const newMeterForm = (item: TaskType, lists: MeterLists = noMeters()) => ({
  item,
  work: Number(item.templetType),
  lists: markRaw(lists),
  narrowings: new Map<TemplateValue, Narrowing>(),
  /** The record that is being added. */
  value: {} as TemplateValue,
  /** Its meter was found by the number, which then stands. */
  isFound: false,
})

/** Some kinds of work look only among the customer's own meters. */
const asksCustomer = ({ work }: MeterForm) =>
  MeterWork.ofCustomer.includes(work) && isOn('appQueryMeterByNoFlag')

function narrowing(meters: MeterForm, form: TemplateValue): Narrowing {
  return meters.narrowings.get(toRaw(form)) ?? { requirement: '' }
}

export function modelsFor(meters: MeterForm, form: TemplateValue): MeterRecord[] {
  const { fitting = meters.lists.models, maker } = narrowing(meters, form)
  return ULMBase.isEmpty(maker) ? fitting : fitting.filter(({ manuId }) => String(manuId) === String(maker))
}

export function isQueried(meters: MeterForm, { enName, type }: TemplateField, form: TemplateValue) {
  const { work, value } = meters
  if (enName !== 'meterNo' || type !== Type.scanField || form !== value) return false
  const name = 'meterTaskHideQueryButtonFlag'
  const hidden = isOn(name) ? String(tenantFlags()[name].extra ?? '').split(',') : []
  return (asksCustomer(meters) || MeterWork.queried.includes(work)) && !hidden.includes(`${work}`)
}

/** A chosen meter, maker, model or price brings along what is known of it. */
export function fill(
  meters: MeterForm,
  { enName }: TemplateField,
  chosen: any,
  form: TemplateValue,
  group: TemplateGroup,
) {
  const fields = flattenUnits(group.templetDetailList)
  const option = [chosen].flat()[0]
  if (enName === 'meterNo' || enName === 'oldMeterNo') {
    const meter = option && meters.lists[enName].get(String(option.value))
    fillFrom(meter, fields, form)
    if (enName === 'meterNo' || meters.work !== MeterWork.replaced) return
    if (option) return fitModels(meters, meter, fields, form)
    empty(meters, fields, form)
  } else if (enName === 'meterModelId') {
    fillFrom(
      modelsFor(meters, form).find(({ meterModelValue }) => meterModelValue === option?.value),
      fields,
      form,
    )
  } else if (enName === 'manuId' && meters.lists.models.length) {
    takeMaker(meters, option?.value, fields, form)
  } else if (enName === 'priceId') {
    if (option) fillFrom(ULMBase.omit(option, 'label', 'value', 'priceId', 'priceName'), fields, form)
    else if (meters.work === MeterWork.priced) empty(meters, fields, form)
  }
}

function empty(meters: MeterForm, fields: TemplateField[], form: TemplateValue) {
  emptyFields(fields, form)
  meters.narrowings.delete(toRaw(form))
  if (form === meters.value) meters.isFound = false
}

/** Another maker's model gives way to the first of this one. */
function takeMaker(meters: MeterForm, maker: unknown, fields: TemplateField[], form: TemplateValue) {
  meters.narrowings.set(toRaw(form), { ...narrowing(meters, form), maker })
  if (ULMBase.isEmpty(maker)) return
  const models = modelsFor(meters, form)
  if (models.some(({ meterModelValue }) => meterModelValue === pickedValue(form.meterModelId))) return
  fillFrom(models[0], fields, form)
  form.meterModelId = modelOptions(models.slice(0, 1))
}

/** The new meter must do what the old one did. */
async function fitModels(
  meters: MeterForm,
  meter: MeterRecord | undefined,
  fields: TemplateField[],
  form: TemplateValue,
) {
  const meterTypeReq = meter?.meterTypeReq ?? ''
  if (meterTypeReq === narrowing(meters, form).requirement) return
  const endLoading = toast.loading()
  let requirement: string | undefined
  let fitting: MeterRecord[] = []
  try {
    const url = '/datasource/meter/getMeterByModelId'
    const { result } = await askServer<MeterRecord[] | null>(
      { url, params: { meterTypeReq } },
      { unanswered: '网络异常，请稍后尝试！' },
    )
    fitting = result ?? []
    requirement = meterTypeReq
  } catch (failure) {
    tellFailure(failure)
  } finally {
    endLoading()
  }
  const model = pickedValue(form.meterModelId)
  const isModel = ({ meterModelValue }: MeterRecord) => meterModelValue === model
  const former = modelsFor(meters, form).find(isModel)
  if (!ULMBase.isEmpty(model) && !fitting.some(isModel)) {
    const brought = fields.filter(({ enName }) => enName === 'meterModelId' || (former && enName in former))
    emptyFields(brought, form)
  }
  meters.narrowings.set(toRaw(form), { requirement, fitting: markRaw(fitting) })
}

/** Finds a meter by the number that was typed; the next tap takes back what it has brought. */
export async function lookUp(meters: MeterForm, form: TemplateValue, group: TemplateGroup) {
  if (meters.isFound) return empty(meters, group.templetDetailList.flat(), form)
  if (!form.meterNo) return tell({ title: '提示', message: '请输入表钢号后查询', confirmButtonText: '确定' })
  const { meterNo } = form
  const endLoading = toast.loading()
  let meter: MeterRecord | undefined
  try {
    meter = await findMeter(meterNo, orgOf(form.orgCode), asksCustomer(meters) ? meters.item : undefined)
  } catch (failure) {
    return tellFailure(failure)
  } finally {
    endLoading()
  }
  // Another number was typed meanwhile, or another kind of work opened.
  if (form !== meters.value || form.meterNo !== meterNo) return
  if (!meter) return toast.show('未查询到表具数据')
  const { meterModelId } = meter
  const model = meters.lists.models.find(({ meterModelValue }) => meterModelValue === meterModelId)
  fillFrom({ ...model, ...meter }, flattenUnits(group.templetDetailList), form)
  meters.isFound = true
}
