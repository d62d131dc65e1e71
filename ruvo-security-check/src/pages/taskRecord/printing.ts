import {
  askServer,
  toast,
  ULMPrint,
  ulmic,
  needUploaded,
  type PrintLine,
  type ULMImageModel,
} from '#framework'
import { ask, flagOn } from '#ui'
import { defineComponent } from 'vue'
import { isOffline } from '../../components/household/list'
import { Receipt, receiptLines, templateFor, type ReceiptKind } from '../../record/receipt'
import { customerActions } from './customerActions'

const NOT_MET = 5
const REFUSED = 6
const PREFIX = 'safechecknew'
const call = (path: string, params: Record<string, any>) =>
  askServer({ url: `/safecheck/mobile/${path}`, params, prefixName: PREFIX })

const printed = (lines: PrintLine[]) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrintByBlueTooth(
      lines,
      () => resolve(),
      (message) => reject(new Error(message || '蓝牙打印失败')),
    ),
  )

const printedByTerminal = (data: unknown) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrint(
      data,
      () => resolve(),
      (message) => reject(new Error(message || '打印失败')),
    ),
  )

/** Receipts for the customer, laid out by the server or, before a record is sent, here. */
export const recordPrinting = defineComponent({
  mixins: [customerActions],
  data: () => ({ otherPhotoList: [] as ULMImageModel[], showUploadOtherCancle: true }),
  computed: {
    canPrint(): boolean {
      const { platform, isDev } = ulmic.runtime.env
      return platform === 'app' || platform === 'pos' || isDev
    },
  },
  methods: {
    recordPrintClick() {
      return this.print(Receipt.inspection)
    },
    noVisitPrintClick() {
      if (this.safecheckStateNow !== NOT_MET) return toast.show('非到访不遇用户不可打印')
      return this.print(Receipt.notMet)
    },
    refusePrintClick() {
      if (this.safecheckStateNow !== REFUSED) return toast.show('非拒绝入户用户不可打印')
      return this.print(Receipt.refused)
    },
    async print(kind: ReceiptKind) {
      if (this.isEditable && !this.submitValidate()) return
      if (!this.isEditable && !isOffline()) return this.sendOnce(() => this.printFromServer(kind))
      const isDone = !this.isEditable || this.item.isPrinted
      const question = { message: '请确认是否安检完成', confirmButtonText: '是', cancelButtonText: '否' }
      if (isDone || (await ask(question))) await this.sendOnce(() => this.printHere(kind))
    },
    async printFromServer(templateType: ReceiptKind) {
      const { taskRecordId } = this.item
      const isTerminal = ulmic.runtime.env.platform === 'pos'
      const { result } = await call(
        `print/taskRecord/${isTerminal ? 'pos' : 'blueTooth'}`,
        isTerminal ? { taskRecordId } : { taskRecordId, templateType },
      )
      if (!result) return toast.show('暂无数据')
      if (isTerminal) await printedByTerminal(result)
      else await printed(result)
      this.tellPrinted(!isTerminal)
    },
    async printHere(kind: ReceiptKind) {
      const { item: record, tenantFlag } = this
      if (!Object.keys(tenantFlag.recordPrintFlag ?? {}).length) return toast.show('未获取到离线打印配置')
      const template = templateFor(tenantFlag, kind, record.userType)
      if (!template) return toast.show('未获取到对应居民类型打印模板')
      const ways = this.reference?.ways ?? []
      const user = this.$store.state.tolvar.userInfo
      await printed(receiptLines({ record, kind, template, tenantFlag, ways, user }))
      if (this.isEditable) {
        record.isPrinted = true
        this.endKeepTime()
      }
      this.tellPrinted(true)
    },
    tellPrinted(isOnPaper: boolean) {
      toast.success('打印成功')
      if (isOnPaper && flagOn(this.tenantFlag, 'forceUploadAttachmentsAfterPrint'))
        this.openUploadOtherPop(true)
    },
    /** After a record was sent: the paper that belongs to how the visit ended. */
    async confirmPrint() {
      const settings = this.tenantFlag.recordPrintFlag ?? {}
      const offers: [boolean, string, ReceiptKind][] = [
        [
          this.safecheckStateNow === NOT_MET && !!settings.appPrintVisitNotMeetFlagOpen,
          '是否打印到访不遇单',
          Receipt.notMet,
        ],
        [
          this.safecheckStateNow === REFUSED && !!settings.appPrintRefusedFlagOpen,
          '是否打印拒绝入门单',
          Receipt.refused,
        ],
        [flagOn(this.tenantFlag, 'taskRecordAppPrintFlag'), '是否打印', Receipt.inspection],
      ]
      const offer = offers.find(([isFitting]) => isFitting)
      if (!this.canPrint || !offer) return false
      const [, message, kind] = offer
      if (!(await ask({ message, confirmButtonText: '是', cancelButtonText: '否' }))) return false
      this.sendOnce(() => this.printFromServer(kind))
      return true
    },
    /** Attachments of a record that can still be kept wait in it; those of any other are at the server. */
    async openUploadOtherPop(isForced = false) {
      this.showUploadOtherCancle = !isForced
      const own = this.item.printPhotos ?? []
      if (this.isEditable && isOffline()) {
        this.otherPhotoList = [...own]
        return this.openPopup('uploadOther')
      }
      const endLoading = toast.loading()
      try {
        const { result } = await call('showPrintPhotos', { taskRecordId: this.item.taskRecordId })
        const sent: ULMImageModel[] = result?.printPhotos ?? []
        const keys = new Set(sent.map(({ photoKey }) => photoKey))
        this.otherPhotoList = [...sent, ...own.filter(({ photoKey }) => !keys.has(photoKey))]
        this.openPopup('uploadOther')
      } catch (failure) {
        toast.fail((failure as Error).message)
      } finally {
        endLoading()
      }
    },
    async subOtherAdjunct(action: string) {
      if (action !== 'confirm') return true
      if (!this.showUploadOtherCancle && !this.otherPhotoList.length) {
        toast.show('请选择上传图片')
        return false
      }
      if (!this.isEditable || !isOffline()) {
        try {
          await this.updateOtherData()
        } catch (failure) {
          toast.fail((failure as Error).message)
          return false
        }
      }
      if (this.isEditable) {
        this.item.printPhotos = [...this.otherPhotoList]
        this.keep()
      }
      return true
    },
    async updateOtherData() {
      const { otherPhotoList: photos, item } = this
      await needUploaded(photos, { prefixName: PREFIX })
      const printPhotos = photos.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl }))
      const { taskRecordId } = item
      await call('submitPrintPhotos', { reqJson: JSON.stringify({ taskRecordId, printPhotos }) })
      toast.success('上传附件成功')
    },
  },
})
