/*
 * Supplies a component with the choices for filtering messages, by product and by type, and with
 * the number of unread ones per type. The lists come from the server and are put behind a fixed
 * first entry. The counts are asked for separately, for the product chosen at that time, and are
 * then written into the list of types.
 */
import type { Choice } from '#ui'
import { defineComponent } from 'vue'
import { request, silent } from '../../utils/request'

export interface MessageType extends Choice {
  /** Unread messages. */
  count?: number
}

const ALL_PRODUCTS: Choice = { text: '类别', value: '' }
const ALL_TYPES: MessageType = { text: '全部', value: '' }

/** What messages can be chosen by, and what is chosen. Options that can't be loaded stay as they were. */
export const messageFilters = defineComponent({
  data: () => ({
    productCode: [ALL_PRODUCTS],
    messageType: [ALL_TYPES],
    search: { pcode: ALL_PRODUCTS, mtype: ALL_TYPES },
  }),
  methods: {
    // The types must be there before their counts: setCounts goes through the present list, and a
    // count for a type not in it is dropped.
    async loadFilters() {
      await this.getProductCodeList()
      await this.getMessageType()
      await this.getMessageTypeNum()
    },
    getProductCodeList() {
      return request(
        { url: '/tolvar/message/getProductList' },
        ({ result }) => {
          // This answer is keyed by caption with the code as value; that of the message types is
          // the other way round.
          const products = Object.entries<string>(result ?? {}).map(([text, value]) => ({ text, value }))
          this.productCode = [ALL_PRODUCTS, ...products]
        },
        silent,
        silent,
      )
    },
    getMessageType() {
      return request(
        { url: '/tolvar/message/front/messageType' },
        ({ result }) => {
          // The counts stay until the new ones are there.
          const countOf = (value: string) => this.messageType.find((type) => type.value === value)?.count
          const types = Object.entries<string>(result ?? {}).map(([value, text]) => ({
            text,
            value,
            count: countOf(value),
          }))
          this.messageType = [ALL_TYPES, ...types]
        },
        silent,
        silent,
      )
    },
    getMessageTypeNum() {
      // Kept from before the request, to be compared when the answer comes. If the user has chosen
      // another product meanwhile, the late answer is dropped and can't overwrite the newer
      // counts.
      const { value: productCode } = this.search.pcode
      return request(
        { url: '/tolvar/message/front/notReadCount', params: { productCode } },
        ({ result }) => {
          if (productCode === this.search.pcode.value) this.setCounts(result ?? [])
        },
        silent,
        silent,
      )
    },
    setCounts(counts: { type: string | number; count: number }[]) {
      // The server may send a type as a number: 3 and "3" meet as text. A type without a count
      // gets 0, so no old number stays behind.
      const countOf = new Map(counts.map(({ type, count }) => [String(type), Number(count)]))
      this.messageType = this.messageType.map((type) => ({
        ...type,
        count: countOf.get(String(type.value)) ?? 0,
      }))
    },
  },
})
