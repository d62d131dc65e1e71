/*
 * Leads from an order to the screens for customer search, security check, collection, fees,
 * materials and new orders, and brings results back. Most ways end in open, which lets mayLeave
 * decide first; openOnline and openStarted put one more condition before it. A signature and
 * collected answers are handed over before the other screen opens, and takeBack has to run on
 * return to move the results into the form. isCollectionValid then tells whether those answers
 * still fit the present requirement.
 */
import { toast, ulmic } from '#framework'
import {
  offerCollection,
  putSignature,
  REFUSED,
  SIGNED_IN,
  takeCollection,
  takeSignature,
  type CollectionRequirement,
  productCode,
} from '#shared'
import { ask, flagExtra, flagOn, Utils } from '#ui'
import { defineComponent } from 'vue'
import { collectionRequirement } from '../../record/finishRules'
import { askOrder } from '../../service/order'
import { orderSubmit } from './orderSubmit'

const PRODUCT = productCode.workorder
const BY_ORDER = 3

/**
 * A function, so that each call reads the present state.
 */
const isOffline = () => ulmic.store.state.ulmic.offline

/** The ways from an order to the other screens about it and its customer, as a mixin, and what comes back from them. */
export const handOffs = defineComponent({
  mixins: [orderSubmit],
  methods: {
    /** What was typed is kept on the way there. */
    async open(name: string, params: Record<string, unknown>) {
      if (await this.mayLeave()) this.ulmOpenPage({ name, params })
    },
    /** Refuses what only the server can tell. */
    openOnline(what: string, name: string, params: Record<string, unknown>) {
      if (isOffline()) toast.fail(`离线状态不支持${what}`)
      else this.open(name, params)
    },
    searchCustomer(what: string, type: string) {
      const { userNo } = this.order!
      const params = { type, userNo, isHideSearch: true, isJumpDeailPage: true }
      this.openOnline(what, 'COSearchUserList', params)
    },
    /** Screens that change an order want it to be started. */
    openStarted(name: string, params: Record<string, unknown>) {
      if (!this.awaitsStart) this.open(name, params)
    },
    async openSecurityCheck() {
      const { form, order, isExecuting } = this
      const { id: relateId, userNo } = order!
      // Asked before putSignature, so that offline no signature is left behind for a screen that
      // does not open.
      if (isOffline()) return toast.fail('离线状态不支持安检')
      const { signPhoto: value, signPhoto__replace: type } = form
      // Only an order in execution hands on its signature, and it has to be stored before the
      // screen that may use it opens.
      if (isExecuting) await putSignature(userNo, { key: SIGNED_IN.workorder, value, type })
      const params = { productCode: PRODUCT, otherData: { relateIdType: BY_ORDER, relateId }, userNo }
      await this.open('SCTaskRecord', params)
    },
    requirement(): CollectionRequirement | undefined {
      const { tenantFlag, form, fields } = this
      // Worked out from the present values, so a changed type can change the answer.
      return collectionRequirement(tenantFlag, form, Utils.getTemplatesData(fields, form))
    },
    async openCollection() {
      if (isOffline()) return toast.fail('离线状态不支持信息采集')
      const { order, form, isExecuting, tenantFlag } = this
      const { id, userNo, residentType = '', orderId = '' } = order!
      // Asked here and not through open, because the answers are offered only once leaving is
      // settled. Calling ulmOpenPage directly below avoids asking twice.
      if (!(await this.mayLeave())) return
      if (isExecuting) await offerCollection(String(id), form.collectionInfo)
      this.ulmOpenPage({
        name: 'COCollection',
        params: {
          isCanDoTask: isExecuting ? 1 : 2,
          productCode: PRODUCT,
          recordIdType: `${PRODUCT}R001`,
          recordId: String(id),
          userNo,
          userType: residentType,
          orderId,
          appWatermarkFlag: flagOn(tenantFlag, 'woWaterMarkFlag'),
          photoOtherData: this.photoData,
          origin: this.photoSources,
          collectionRequiredFlag: this.requirement(),
          isSavePhotoTime: flagOn(tenantFlag, 'appWoSubmitCheckPhotoTimeFlag'),
        },
      })
    },
    /** On every return: a signature from the security check, and what was collected. */
    async takeBack() {
      const { order, form, isExecuting, tenantFlag } = this
      if (!order || !isExecuting) return
      const mayRefuse = flagOn(tenantFlag, 'refuseSignFlag')
      const signature = await takeSignature(order.userNo, {
        from: [SIGNED_IN.securityCheck],
        // True only for a refused signature where the tenant does not allow refusals.
        passes: ({ value }) => value === REFUSED && !mayRefuse,
      })
      if (signature) {
        form.signPhoto = signature.value
        form.signPhoto__replace = signature.type
      }
      const collected = await takeCollection(String(order.id))
      // Nothing handed back leaves the form as it was, whereas an empty list clears collectionInfo
      // and still renews the two fields after it.
      if (!collected) return
      form.collectionInfo = collected.value.length ? collected.value : undefined
      form.tenantId = collected.tenantId
      form.collectionRequiredFlag = collected.collectionRequiredFlag
    },
    /** What had to be collected may be something else by now: the order's type was changed after it. */
    async isCollectionValid() {
      const requirement = this.requirement()
      const { collectionInfo, collectionRequiredFlag: former } = this.form
      if (!requirement || !collectionInfo?.length) return true
      const { key, keyName } = requirement
      // Answers collected for typeId '4' do not fit a requirement of '3', and a missing former
      // record counts as a change too. The former value is turned into text, so 3 and '3' agree.
      if (former && String(former[key] ?? '') === requirement[key]) return true
      const message = `录入信息采集后${keyName}有变更\n其关联的信息采集必填项同时可能变更\n请进入信息采集页面检查后再提交`
      const isAgreed = await ask({ title: `${keyName}变更`, message, confirmButtonText: '信息采集' })
      if (isAgreed) await this.openCollection()
      // False even after the user agreed, since the answers still have to be checked on the other
      // screen.
      return false
    },
    /** An order that follows from this one, or a new one for the same customer. */
    createOrder(operation: 'RELATION' | 'FAST') {
      const { order, form, fields, groups, tenantFlag } = this
      const { id, relationId } = order!
      const values = Utils.getTemplatesData(fields, form)
      const isRelated = operation === 'RELATION'
      const flag = tenantFlag[isRelated ? 'createRelationWorkorderFlag' : 'quickCreatWororderSyncParamsFlag']
      const names = String(flag?.extra ?? '').split(',')
      // The form's value goes before the order's. As ?? passes over null and undefined only, an
      // emptied field is not refilled from the order, and the filter drops it. The filter also
      // removes the '' that an empty extra splits into.
      const extras = names
        .map((name) => [name, values[name] ?? order![name]])
        .filter(([name, value]) => name && value)
      // A related order made from order 7, which itself follows from 3, passes relationId 3; if 7
      // follows from none, it passes 7. Later keys win, so the form's values cannot replace
      // operation.
      this.open('WOCreateOrder', {
        orderType: 4,
        ...Utils.getTemplatesData(groups[0]?.templetDetailList ?? [], form),
        extraParams: Object.fromEntries(extras),
        operation,
        ...(isRelated ? { workorderId: id, relationId: relationId || id } : { workorderId: 1 }),
      })
    },
    async askForDelay() {
      if (!(await ask({ message: '请确认将该工单延后处理' }))) return
      await this.sendOnce(async () => {
        await askOrder('askOfTimeDelay', this.order!.id)
        // Reached only when the request succeeds; a failed one leaves the flag as it was.
        this.order!.timeDelayFlag = true
      })
    },
    /** Fees and materials belong to the order that this one follows from. */
    moneyParams() {
      const { order, isExecuting } = this
      const { id, relationId, defaultStuffFlag, feeOptType = '', status } = order!
      const active = isExecuting ? 0 : 2
      // Status 250 gives false and 251 true; a missing status becomes NaN, which gives false as
      // well.
      return {
        relationId: relationId || id,
        status: Number(status) > 250,
        active,
        defaultStuffFlag,
        feeOptType,
      }
    },
    openFees() {
      const { order, form, fields, tenantFlag } = this
      const taskIdsTemplate = fields.find(({ enName }) => enName === 'taskIds')
      // Without a taskIds field, or with the flag off, an empty text is passed instead of the
      // form's tasks.
      const isByType = taskIdsTemplate && flagOn(tenantFlag, 'woStuffPayGetChargeOrgNoByWoTypeFlag')
      this.openStarted('WOFeeList', {
        ...this.moneyParams(),
        workorderId: order!.id,
        taskIdsTemplate,
        taskIds: isByType ? Utils.getTemplateData(taskIdsTemplate, form).taskIds : '',
        prePayId: order!.prePayId,
      })
    },
    openPicks() {
      // This list gets the id of the order that this one follows from as its workorderId, while
      // the fee list gets the order's own id beside relationId.
      const { relationId: workorderId, ...params } = this.moneyParams()
      this.openStarted('WOCollectList', { ...params, workorderId })
    },
    openLastReading() {
      const { userNo } = this.order!
      // The reading is looked up by customer number, so an order without one only brings a
      // message.
      if (userNo) this.openStarted('MRLastMeterInfo', { userNo })
      else toast.show('用户号为空，无法获取上次抄表信息')
    },
    /** The name that a tenant has given to something. */
    ownName(flag: string, key: string, name: string): string {
      // An empty name counts as none, so the default is used.
      return flagExtra(this.tenantFlag, flag)[key] || name
    },
  },
})
