import { askAgain, tellFailure, toast } from '#framework'
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import { defineComponent } from 'vue'
import type { Dictionary } from '../record/types'
import { call } from '../service/server'

const AREAS = 10
const ESTATES = 11

/** Options of a search form by the type of their dictionary; estates are those of the chosen area. */
export const placeSearch = defineComponent({
  data: () => ({ options: {} as Record<string, TemplateOption[]>, area: '' }),
  computed: {
    placeFields(): TemplateField[] {
      return [
        { ...this.choice('areaId', '片区', AREAS), showSearchbar: true },
        { ...this.choice('housingEstateId', '小区', ESTATES), showSearchbar: true },
      ]
    },
  },
  methods: {
    /** A field whose options are a dictionary's. */
    choice(enName: string, name: string, dictType: number): TemplateField {
      const dataSourceList = this.options[dictType] ?? []
      const withoutOptions = () => this.askAgain(dictType)
      return { enName, name, type: TemplateFieldType.pickerField, dataSourceList, withoutOptions }
    },
    async askAgain(dictType: number) {
      if (dictType === ESTATES && !this.area) return toast.show('请先选择片区')
      await askAgain(() => this.loadOptions(dictType, dictType === ESTATES ? { keyId: this.area } : {}))
    },
    async loadOptions(dictTypes: number | number[], more = {}) {
      // No download brings these: the server is asked also while the user works offline.
      const options = { force: true, texts: { unanswered: '网络异常' } }
      try {
        const params = { dictTypes, ...more }
        const { result } = await call<Dictionary[] | null>('getDataDictionary', params, options)
        for (const { dictType, list } of result ?? []) {
          this.options[String(dictType)] = (list ?? []).map(({ key, value }) => ({
            label: value,
            value: key,
          }))
        }
      } catch (failure) {
        tellFailure(failure)
      }
    },
    /** The form as it is being filled in: another area has other estates. */
    followArea(form: Record<string, any>) {
      const area = String(form.areaId?.[0]?.value ?? '')
      if (area === this.area) return
      this.area = area
      form.housingEstateId = []
      this.options[ESTATES] = []
      if (area) this.loadOptions(ESTATES, { keyId: area })
    },
  },
})
