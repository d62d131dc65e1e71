/*
 * Keeps the meter fields of a work order form in step with one another. A choice goes to `fill`,
 * which copies what the lists know into the form and, for a replacement or a maker, narrows the
 * models on offer; `query` does the filling from the server by a typed number. Each form has its
 * own entry in `narrowings`, which `modelsFor` applies to the shared `lists`. Requests may end
 * after the user has moved on, so `query` checks the form again before it fills it.
 */
import { askServer, tellFailure, toast, ULMBase } from '#framework'
import {
  flagOn,
  flattenUnits,
  tell,
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateGroup,
  type TemplateValue,
} from '#ui'
import { defineComponent, markRaw, toRaw, type PropType } from 'vue'
import { mapGetters } from 'vuex'
import {
  emptyFields,
  fillFrom,
  MeterWork,
  modelOptions,
  noMeters,
  orgOf,
  pickedValue,
} from '../../record/meters'
import type { MeterRecord, TaskType } from '../../record/types'
import { findMeter } from '../../service/meters'

/** What the choices made in one record leave of the models. */
interface Narrowing {
  /** What the old meter asks of the new one, and the models that meet it. */
  requirement?: string
  /**
   * Left out, all models are open; an empty list means that none fits.
   */
  fitting?: MeterRecord[]
  maker?: unknown
}

/** The fields of a meter fill one another, as a mixin. */
export const meterForm = defineComponent({
  props: { item: { type: Object as PropType<TaskType>, required: true } },
  // `markRaw` keeps Vue from tracking the inside of the lists, so a change within them goes
  // unnoticed and only a new `lists` object is seen.
  data: () => ({
    lists: markRaw(noMeters()),
    narrowings: new Map<TemplateValue, Narrowing>(),
    /** The record that is being added. */
    value: {} as TemplateValue,
    /** Its meter was found by the number, which then stands. */
    isFound: false,
  }),
  computed: {
    ...mapGetters('cloudworkorder', ['tenantFlag']),
    work(): number {
      return Number(this.item.templetType)
    },
    /** Some kinds of work look only among the customer's own meters. */
    asksCustomer(): boolean {
      return MeterWork.ofCustomer.includes(this.work) && flagOn(this.tenantFlag, 'appQueryMeterByNoFlag')
    },
    // The tenant's flag can name kinds of work without a query: with `extra` "1,3" kind 3 has
    // none, whatever the other conditions say.
    canQuery(): boolean {
      const flag = 'meterTaskHideQueryButtonFlag'
      const hidden = flagOn(this.tenantFlag, flag) ? String(this.tenantFlag[flag].extra ?? '').split(',') : []
      return (this.asksCustomer || MeterWork.queried.includes(this.work)) && !hidden.includes(`${this.work}`)
    },
  },
  methods: {
    // Keyed by the raw object, so that a form and its reactive proxy find the same entry. The
    // default requirement equals that of a meter without one, which spares `fitModels` a request.
    narrowing(form: TemplateValue): Narrowing {
      return this.narrowings.get(toRaw(form)) ?? { requirement: '' }
    },
    // Both limits apply together: first what fits the old meter, then the maker. Ids are compared
    // as texts, so 12 finds "12".
    modelsFor(form: TemplateValue): MeterRecord[] {
      const { fitting = this.lists.models, maker } = this.narrowing(form)
      return ULMBase.isEmpty(maker)
        ? fitting
        : fitting.filter(({ manuId }) => String(manuId) === String(maker))
    },
    isQueried({ enName, type }: TemplateField, form: TemplateValue) {
      return this.canQuery && enName === 'meterNo' && type === Type.scanField && form === this.value
    },
    /** A chosen meter, maker, model or price brings along what is known of it. */
    fill({ enName }: TemplateField, chosen: any, form: TemplateValue, group: TemplateGroup) {
      const fields = flattenUnits(group.templetDetailList)
      // A picker may hand over one option or a list; the first counts, and a cleared field gives
      // none.
      const option = [chosen].flat()[0]
      if (enName === 'meterNo' || enName === 'oldMeterNo') {
        const meter = option && this.lists[enName].get(String(option.value))
        fillFrom(meter, fields, form)
        // Only the old meter of a replacement goes on from here: chosen, it limits the new models;
        // cleared, it empties the form.
        if (enName === 'meterNo' || this.work !== MeterWork.replaced) return
        if (option) return this.fitModels(meter, fields, form)
        this.empty(fields, form)
      } else if (enName === 'meterModelId') {
        fillFrom(
          this.modelsFor(form).find(({ meterModelValue }) => meterModelValue === option?.value),
          fields,
          form,
        )
      } else if (enName === 'manuId' && this.lists.models.length) {
        this.takeMaker(option?.value, fields, form)
      } else if (enName === 'priceId') {
        // The rest of the option holds the fields that go with the price; the price's own id and
        // name are not filled from it.
        if (option) fillFrom(ULMBase.omit(option, 'label', 'value', 'priceId', 'priceName'), fields, form)
        else if (this.work === MeterWork.priced) this.empty(fields, form)
      }
    },
    // The limits go with the values, so all models are on offer again.
    empty(fields: TemplateField[], form: TemplateValue) {
      emptyFields(fields, form)
      this.narrowings.delete(toRaw(form))
      if (form === this.value) this.isFound = false
    },
    /** Another maker's model gives way to the first of this one. */
    takeMaker(maker: unknown, fields: TemplateField[], form: TemplateValue) {
      // Comes before `modelsFor`, which reads the maker from here; the spread keeps what the old
      // meter asks for.
      this.narrowings.set(toRaw(form), { ...this.narrowing(form), maker })
      if (ULMBase.isEmpty(maker)) return
      const models = this.modelsFor(form)
      // A model that this maker has too stays as picked.
      if (models.some(({ meterModelValue }) => meterModelValue === pickedValue(form.meterModelId))) return
      fillFrom(models[0], fields, form)
      form.meterModelId = modelOptions(models.slice(0, 1))
    },
    /** The new meter must do what the old one did. */
    async fitModels(meter: MeterRecord | undefined, fields: TemplateField[], form: TemplateValue) {
      const meterTypeReq = meter?.meterTypeReq ?? ''
      // The same requirement again needs no request. After a failed one it is undefined, which
      // equals no meter's, so the next choice asks anew.
      if (meterTypeReq === this.narrowing(form).requirement) return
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
      // Has to be looked up before the new narrowing is set, as the former model may no longer be
      // among those that fit.
      const former = this.modelsFor(form).find(isModel)
      if (!ULMBase.isEmpty(model) && !fitting.some(isModel)) {
        // With the model go the fields that it has values for; if it isn't known, only the model
        // itself is emptied.
        const brought = fields.filter(
          ({ enName }) => enName === 'meterModelId' || (former && enName in former),
        )
        emptyFields(brought, form)
      }
      this.narrowings.set(toRaw(form), { requirement, fitting: markRaw(fitting) })
    },
    async query(form: TemplateValue, group: TemplateGroup) {
      if (!form.meterNo)
        return tell({ title: '提示', message: '请输入表钢号后查询', confirmButtonText: '确定' })
      // Kept to compare after the wait, since the field can still be edited meanwhile.
      const { meterNo } = form
      const endLoading = toast.loading()
      let meter: MeterRecord | undefined
      try {
        meter = await findMeter(meterNo, orgOf(form.orgCode), this.asksCustomer ? this.item : undefined)
      } catch (failure) {
        return tellFailure(failure)
      } finally {
        // Runs after the return in `catch` too, so the loading sign goes in either case.
        endLoading()
      }
      // Another number was typed meanwhile, or another kind of work opened.
      if (form !== this.value || form.meterNo !== meterNo) return
      if (!meter) return toast.show('未查询到表具数据')
      const { meterModelId } = meter
      const model = this.lists.models.find(({ meterModelValue }) => meterModelValue === meterModelId)
      // The meter is spread last, so its own values win over those of its model; an unknown model
      // adds nothing.
      fillFrom({ ...model, ...meter }, flattenUnits(group.templetDetailList), form)
      this.isFound = true
    },
  },
})
