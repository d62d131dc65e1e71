import { keepDraft, openStore, ULMBase, type ModelClass } from '#framework'
import { ask, Utils, type TemplateValue } from '#ui'
import { defineComponent } from 'vue'
import type { Id } from '../record/types'
import type { Group } from '../service/templates'

/**
 * A server's record in a form that is kept on the device until it has been sent, as a mixin. The screen has
 * `isEditable`, calls `fill` when groups and record are there, and sets `isSent` once nothing is left to be kept.
 */
export const draftForm = <M extends ModelClass>(Model: M) =>
  defineComponent({
    data: () => ({
      groups: [] as Group[],
      form: {} as TemplateValue,
      /** The record as the server has it; nothing is kept or sent before it is there. */
      origin: undefined as TemplateValue | undefined,
      draft: undefined as InstanceType<M> | undefined,
      checkFlag: 0,
      isSent: false,
    }),
    methods: {
      /** Brings values into the shapes that the fields edit. */
      shape(record: TemplateValue) {
        for (const { templetDetailList } of this.groups) Utils.resetTemplatesData(templetDetailList, record)
      },
      async fill(record: TemplateValue, isEditable: boolean, laidOver: TemplateValue = {}) {
        this.shape(record)
        const origin = ULMBase.deepCopy(record)
        const draft = isEditable && record.id ? await this.findDraft(record.id) : undefined
        const form = draft ? { ...ULMBase.deepCopy(draft), ...laidOver } : record
        this.shape(form)
        if (isEditable) {
          for (const { templetDetailList } of this.groups)
            Utils.setTemplatesDefaultData(templetDetailList, form)
        }
        Object.assign(this, { form, origin, draft })
      },
      findDraft(id: Id) {
        return openStore()
          .get<InstanceType<M>>(new Model({ id }))
          .catch(() => undefined)
      },
      /** Options that arrive late bring values into shape; what was typed meanwhile stays. */
      takeOptions() {
        this.shape(this.form)
        if (this.origin) this.shape(this.origin)
      },
      /** A new record has no key yet, so there is no draft of it. */
      async keep() {
        const { form, origin, draft, isSent } = this
        const { isEditable } = this as unknown as { isEditable: boolean }
        if (!isEditable || isSent || !origin?.id) return
        const last = draft as InstanceType<M> | undefined
        this.draft = (await keepDraft({ model: Model, record: form, origin, last })) as typeof draft
      },
      /** Whether the user may go: what can't be kept is lost, and he decides. */
      async mayLeave() {
        try {
          await this.keep()
          return true
        } catch (failure) {
          console.error(failure)
          return ask({ message: '暂存失败，录入数据将丢失，是否继续' })
        }
      },
    },
    ulmKeep(): Promise<unknown> {
      return this.keep()
    },
    ulmBack(answer: (agreed: boolean) => void) {
      this.mayLeave().then(answer)
    },
  })
