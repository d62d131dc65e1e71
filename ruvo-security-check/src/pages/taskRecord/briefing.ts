/*
 * Fetches the safety protocol, shows it in a dialog and holds back the confirmation until the box
 * below the text is ticked. A missing answer ends it with false before any dialog opens.
 */
import { tellFailure, toast } from '#framework'
import { ask, cleanHtml } from '#ui'
import { Checkbox } from 'vant'
import { h, ref } from 'vue'
import { call } from '../../service/server'

interface Protocol {
  title?: string
  content?: string
}

/** Reads the safety rules to the customer before he signs; answers whether they were heard. */
export async function briefCustomer(force: boolean) {
  const endLoading = toast.loading()
  const answer = await call<Protocol | null>('getProtocol', {}, { force }).catch(tellFailure)
  endLoading()
  if (!answer) return false
  const isHeard = ref(false)
  const box = () =>
    h(
      Checkbox,
      {
        shape: 'square',
        style: 'margin-top: var(--tz-gap-m); min-height: 44px',
        modelValue: isHeard.value,
        'onUpdate:modelValue': (isTicked: boolean) => (isHeard.value = isTicked),
      },
      () => '已阅读上述安全宣讲',
    )
  return ask({
    title: answer.result?.title ?? '',
    messageAlign: 'left',
    // The message is a function because the box reads `isHeard` anew each time it is drawn.
    message: () => [h('div', { innerHTML: cleanHtml(answer.result?.content ?? '') }), box()],
    beforeClose: (action: string) => {
      // Cancelling needs no tick. Confirming without one returns false, which keeps the dialog
      // open.
      if (action !== 'confirm' || isHeard.value) return true
      toast.show('请先勾选已阅读上述安全宣讲')
      return false
    },
  })
}
