import { draftKeeper, noDraft, openStore, ULMBase, type Drafted, type ModelClass } from '#framework'
import { keepOrAsk, Utils, type TemplateValue } from '#ui'
import { defineComponent } from 'vue'
import type { Id } from '../record/types'
import type { Group } from './templates'

interface FormScreen extends Drafted {
  form: TemplateValue
  isEditable?: boolean
}

/**
 * A server's record in a form that is kept on the device until it has been sent, as a mixin. The screen has
 * `isEditable`, calls `fill` when groups and record are there, and sends within `sendForm`.
 */
export const draftForm = (Model: ModelClass) => {
  const drafts = draftKeeper<FormScreen>({
    model: () => Model,
    // A new record has no key yet, so there is no draft of it.
    record: ({ form, origin }) => (origin?.id ? form : undefined),
    isOpen: ({ isEditable }) => !!isEditable,
  })
  return defineComponent({
    data: () => ({
      groups: [] as Group[],
      form: {} as TemplateValue,
      ...noDraft(),
      checkFlag: 0,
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
          .get(new Model({ id }))
          .catch(() => undefined)
      },
      /** Options that arrive late bring values into shape; what was typed meanwhile stays. */
      takeOptions() {
        this.shape(this.form)
        if (this.origin) this.shape(this.origin)
      },
      keep(): Promise<boolean> {
        return drafts.keep(this)
      },
      /** Whether the user may go: what can't be kept is lost, and he decides. */
      mayLeave() {
        return keepOrAsk(this.keep)
      },
      /** `run` is given what keeps each step that has gone through. */
      sendForm(run: (keepStep: () => Promise<void>) => Promise<unknown>) {
        return drafts.send(this, run)
      },
    },
    ulmKeep(): Promise<unknown> {
      return this.keep()
    },
    ulmBack(answer: (agreed: boolean) => void) {
      this.mayLeave().then(answer)
    },
  })
}
