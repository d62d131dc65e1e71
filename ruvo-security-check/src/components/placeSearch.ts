import { askServer, tellFailure } from '#framework'
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import { defineComponent } from 'vue'
import type { Dictionary } from '../record/types'

const AREAS = 10
const ESTATES = 11

/** Options of a search form by the type of their dictionary; estates are those of the chosen area. */
export const placeSearch = defineComponent({
  data: () => ({ options: {} as Record<string, TemplateOption[]>, area: '' }),
  computed: {
    placeFields(): TemplateField[] {
      const picker = { type: TemplateFieldType.pickerField, showSearchbar: true }
      return [
        { enName: 'areaId', name: '片区', ...picker, dataSourceList: this.options[AREAS] ?? [] },
        { enName: 'housingEstateId', name: '小区', ...picker, dataSourceList: this.options[ESTATES] ?? [] },
      ]
    },
  },
  methods: {
    async loadOptions(dictTypes: number | number[], more = {}) {
      const url = '/safecheck/mobile/getDataDictionary'
      const request = { url, params: { dictTypes, ...more }, force: true, prefixName: 'safechecknew' }
      try {
        const { result } = await askServer<Dictionary[] | null>(request, { unanswered: '网络异常' })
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
