import { toast, ULMStorage } from '#framework'
import type { Choice } from '#ui'
import { defineComponent } from 'vue'
import { timesType } from '../../constants'
import { request, silent } from '../../utils/request'
import type { HomeStatistic } from './homeStatics.vue'

/** The product and time range last looked at, kept on the device. */
const CHOICE = 'currentProductAndTime'

const HIGHLIGHTED = ['隐患项', '隐患数']

const savedChoice = () =>
  new Promise<{ productCode?: string; timesType?: string } | ''>((resolve) =>
    ULMStorage.getSavedValue(CHOICE, resolve),
  )

const toStatistics = (figures?: Record<string, unknown>): HomeStatistic[] =>
  Object.entries(figures ?? {}).map(([key, value]) => ({
    key,
    value,
    color: HIGHLIGHTED.includes(key) ? '#FFE43B' : 'white',
  }))

/** The one of `options` with this value, else the first. */
const valueIn = (options: Choice[], value?: string) =>
  String((options.find((option) => option.value === value) ?? options[0]).value)

/** What the home screen knows of the user's figures: products to choose from, the choice, and its figures. */
export const figures = defineComponent({
  data: () => ({
    productCode: [] as Choice[],
    currentProductCode: '',
    currentTimesType: timesType[0].value,
    statics: [] as HomeStatistic[],
    /** The choice that `statics` answer, also when they are none. */
    staticsOf: '',
  }),
  computed: {
    choice(): string {
      return `${this.currentProductCode} ${this.currentTimesType}`
    },
  },
  methods: {
    async loadFigures(force: boolean) {
      await this.getProductCodeList(force)
      await this.getProductExecAnalyze(force)
    },
    async getProductCodeList(force: boolean) {
      let products: Choice[] = []
      await request(
        { url: '/tolvar/homepage/analyze/getProductList', force },
        ({ result }) =>
          (products = Object.entries(result ?? {}).map(([text, code]) => ({ text, value: String(code) }))),
        silent,
        silent,
      )
      if (!products.length) return
      const saved = (await savedChoice()) || {}
      this.currentProductCode = valueIn(products, saved.productCode)
      this.currentTimesType = valueIn(timesType, saved.timesType)
      this.productCode = products
    },
    async getProductExecAnalyze(force: boolean) {
      const { choice, currentProductCode: productCode, currentTimesType } = this
      // An answer that comes after another choice would stand under the wrong names.
      const isWanted = () => choice === this.choice
      if (productCode) {
        const params = { productCode, timesType: currentTimesType }
        ULMStorage.putSavedValue(CHOICE, { ...params })
        await request(
          { url: '/tolvar/homepage/analyze/productAnalze', params, force },
          ({ result }) => {
            if (!isWanted()) return
            this.statics = toStatistics(result)
            this.staticsOf = choice
          },
          ({ message }) => {
            if (!isWanted()) return
            toast.show(message)
            this.statics = []
          },
        )
      }
      if (isWanted() && !this.statics.length) this.staticsOf = choice
    },
  },
})
