import { askServer, tellFailure } from '#framework'
import { ask, type TemplateOption, type TemplateValue } from '#ui'
import { defineComponent, h, markRaw } from 'vue'
import { mapGetters } from 'vuex'
import { isFree, isSet, needsPrepayment, type PrePayAcceptRecord } from './creation'

/** A customer number is typed key by key. */
const TYPING_REST = 400

const lastOf = (path: unknown) => ([path].flat().pop() as TemplateOption | undefined)?.value

/** What the type of a new order brings along, as a mixin: the office's text, and what was paid for it in advance. */
export const orderType = defineComponent({
  data: () => ({
    value: {} as TemplateValue,
    records: [] as PrePayAcceptRecord[],
    chosen: undefined as PrePayAcceptRecord | undefined,
    /** Whose records these are. */
    payer: undefined as unknown,
    asking: markRaw({ turn: 0, end: Promise.resolve() }),
  }),
  ulmIgnore: () => ['asking'],
  computed: mapGetters('cloudworkorder', ['tenantFlag']),
  watch: {
    'value.userNo'(userNo: unknown) {
      if (userNo !== this.payer) this.loadPrepayments(TYPING_REST)
    },
  },
  methods: {
    /** The office has a text for each type of order. */
    async takeContent(path: TemplateOption[]) {
      const workorderTypeId = lastOf(path)
      if (!path.length || !isSet(this.tenantFlag, 'woTypeSetDefaultWoContent')) return
      try {
        const { result: text } = await askServer<string | null>({
          url: '/workorder/mobile/type/queryDefaultWorkorderContent',
          params: { workorderTypeId },
        })
        const { description, typeId } = this.value
        if (!text || text === description || lastOf(typeId) !== workorderTypeId) return
        const marked = (words: string) => h('span', { style: 'color: var(--tz-danger)' }, ` ${words} `)
        const message = () =>
          h('div', [
            '内容描述不为空，是否将原内容“',
            marked(description),
            '”替换为“',
            marked(text),
            '”',
          ]) as any
        if (!description || (await ask({ title: '替换内容描述', message }))) this.value.description = text
      } catch (failure) {
        tellFailure(failure)
      }
    },
    /** One customer's money must never pay for another's order: what was known before goes at once. */
    loadPrepayments(delay = 0) {
      const { userNo, typeId } = this.value
      Object.assign(this, { records: [], chosen: undefined, payer: userNo })
      const turn = ++this.asking.turn
      if (userNo && needsPrepayment(this.tenantFlag, lastOf(typeId))) {
        this.asking.end = this.askPrepayments(turn, delay)
      }
    },
    async askPrepayments(turn: number, delay: number) {
      await new Promise((resolve) => setTimeout(resolve, delay))
      if (turn !== this.asking.turn) return
      try {
        const { result } = await askServer<PrePayAcceptRecord[] | null>({
          url: '/datasource/queryUserPayPreAcceptList',
          params: { userNo: this.payer },
        })
        if (turn === this.asking.turn) this.records = result ?? []
      } catch (failure) {
        if (turn === this.asking.turn) tellFailure(failure)
      }
    },
    /** Why the order can't be bound to a payment: one is still to be chosen, or there is none. */
    async missingPayment(typeId: unknown): Promise<'choice' | 'record' | undefined> {
      await this.asking.end
      if (this.chosen || !needsPrepayment(this.tenantFlag, typeId)) return undefined
      return this.records.some(isFree) ? 'choice' : 'record'
    },
  },
})
