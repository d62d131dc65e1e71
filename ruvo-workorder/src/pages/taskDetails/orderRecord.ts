/*
 * Loads an order and keeps two versions of it: `origin`, the server's record, and `form`, what the
 * user edits. `load` fetches the order, then its templates if there are none yet, and hands over
 * to `fill`, which joins the record with what was entered before. The difference between the two
 * versions tells `drafts` whether there is anything worth keeping, and `isExecuting` whether the
 * order is still open for it.
 */
import {
  askServer,
  draftKeeper,
  noDraft,
  RequestFailure,
  tellFailure,
  toast,
  ULMBase,
  type Drafted,
  type ResponseEnvelope,
} from '#framework'
import {
  ask,
  flagExtra,
  flagOn,
  tell,
  type TemplateField,
  type TemplateGroup,
  type TemplateOption,
  type TemplateValue,
} from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { LAST_OPEN, TEMPLATE } from '../../constants'
import { draftStore, WorkorderCacheModel } from '../../models/order'
import { ARREARS } from '../../record/arrears'
import { dangerValues, tickUnknown, withDangers } from '../../record/dangers'
import { formFields } from '../../record/formRules'
import { emptyCache, hasChanges, merged, shaped, withoutBlanks } from '../../record/orderForm'
import type { Order } from '../../record/types'
import { asDraft, findOrderDraft } from '../../service/drafts'
import { askOrder } from '../../service/order'

const OTHER_PERSON = '90064'

interface OrderScreen extends Drafted {
  order?: Order
  form: TemplateValue
  origin: TemplateValue
  rawFields: TemplateField[]
  isExecuting: boolean
}

/**
 * Tells the keeper how to read this screen. Until an order is loaded `record` yields undefined,
 * and after the submit `isExecuting` is false, so the order no longer counts as open.
 */
export const drafts = draftKeeper<OrderScreen>({
  model: () => WorkorderCacheModel,
  record: ({ order, form }) => order && form,
  isOpen: ({ isExecuting }) => isExecuting,
  read: ({ form }) => asDraft(form),
  isUntouched: ({ rawFields, form, origin }) => !hasChanges(rawFields, form, origin),
  store: draftStore,
})

/** The order of this screen, as a mixin: loaded, filled into its form, and kept on the device until it is sent. */
export const orderRecord = defineComponent({
  data: () => ({
    /** The form as the server describes it. */
    templates: [] as TemplateGroup[],
    order: undefined as Order | undefined,
    form: {} as TemplateValue,
    ...noDraft(),
    /** The server's record in the form's shapes. */
    origin: {} as TemplateValue,
    isFailed: false,
    /** Nothing is kept any more. */
    isSubmitted: false,
  }),
  ulmIgnore: () => ['isFailed'],
  computed: {
    ...mapGetters('cloudworkorder', ['tenantFlag']),
    // Needs the route's `active` to be 0, as a number or as text. An order not yet loaded counts
    // as open; a loaded one does up to and including the status LAST_OPEN.
    isExecuting(): boolean {
      const { active } = this.$route.params
      const isOpen = !this.order || Number(this.order.status) <= LAST_OPEN
      return active !== undefined && Number(active) === 0 && isOpen && !this.isSubmitted
    },
    rawFields(): TemplateField[] {
      return formFields(this.templates)
    },
  },
  methods: {
    async load(followsServer = false) {
      const { id, checkAcceptPerson } = this.$route.params as Record<string, string>
      this.isFailed = false
      const endLoading = toast.loading()
      try {
        const more = String(checkAcceptPerson) === 'true' ? { checkAcceptPerson: true } : {}
        const { result } = await askOrder<Order>('selectDetail', id, more)
        const order = withoutBlanks(result)
        // Must come before `fill`, which shapes the record by these fields. A later load keeps the
        // templates it has.
        if (!this.templates.length) this.templates = await this.loadForm(order)
        await this.fill(order, followsServer)
      } catch (failure) {
        // While something loads, nobody can answer a dialog.
        endLoading()
        await this.tellLoading(failure)
      } finally {
        endLoading()
      }
    },
    async tellLoading(failure: unknown) {
      const response: ResponseEnvelope | undefined = (failure as RequestFailure).response
      if (response?.responseCode === OTHER_PERSON) {
        await tell({ message: '操作人不一致，暂无权限查看！' })
        this.ulmBackPage()
        return
      }
      // Only a first load can fail as a whole. When a reload fails, the order already shown stays
      // and the user is merely told.
      this.isFailed = !this.order
      tellFailure(failure)
    },
    async loadForm({ id: workorderId, executeTempletCode }: Order) {
      const params = { workorderId, templetType: executeTempletCode ?? TEMPLATE.execute }
      const { result } = await askServer<TemplateGroup[] | null>({
        url: '/workorder/mobile/templet/show',
        params,
      })
      const groups = result ?? []
      const isWanted = flagExtra(this.tenantFlag, 'safecheckToWorkOrderFlag').problemsDetail
      // The second request is made only if the tenant wants the details and the form has a field
      // for them. If it fails, `load` fails too and `templates` stays empty, so the next load asks
      // for both again.
      if (!isWanted || !formFields(groups).some(({ enName }) => enName === 'problemsChose')) return groups
      const url = '/datasource/problemsChoseList'
      // Without its list, the order would be finished without a word about its dangers.
      const dangers = await askServer<TemplateOption[] | null>({ url, params: { woId: workorderId } })
      return withDangers(groups, dangers.result ?? [])
    },
    async fill(order: Order, followsServer: boolean) {
      // Read before `this.order` is replaced: on the first load there is no order, so the empty
      // initial form isn't taken for something entered.
      const former = this.order && this.isExecuting ? this.form : undefined
      this.order = order
      const { isExecuting, rawFields: fields } = this
      const record = { ...order, ...dangerValues(order, !isExecuting) }
      if (isExecuting && flagOn(this.tenantFlag, 'safeProblemsDefaultCheckedFlag'))
        tickUnknown(fields, record)
      // Made after the unknown dangers are ticked, so that those ticks belong to the starting
      // state and don't pass for the user's changes.
      this.origin = shaped(fields, record, isExecuting)
      // What stands on the screen is newer than its draft.
      if (isExecuting && !former) this.draft = await findOrderDraft(order.id).catch(() => undefined)
      // The form on the screen wins over the draft, and a draft that can't be read counts as none.
      // Outside execution neither is used, and the server's record stands alone.
      const entered = isExecuting ? (former ?? this.draft) : undefined
      const firstFields = formFields(this.templates.slice(0, 1))
      // Copied, because a form sharing nested values with `origin` would change both at once, and
      // `hasChanges` would miss the edit.
      const form = entered
        ? merged(this.origin, entered, { fields, firstFields, followsServer })
        : ULMBase.deepCopy(this.origin)
      form.operateOfflineData ??= emptyCache()
      // Neither the order nor its draft knows what the customer owes by now.
      form[ARREARS] = this.form[ARREARS]
      // Assigned last, since the arrears above are still taken from the form being replaced.
      this.form = form
    },
    keep(): Promise<boolean> {
      return drafts.keep(this)
    },
    /** Whether the user may go: what can't be kept is lost, and he decides. */
    async mayLeave() {
      return (await this.keep()) || ask({ message: '暂存失败，录入数据将丢失，是否继续' })
    },
  },
  ulmKeep(): Promise<unknown> {
    return this.keep()
  },
})
