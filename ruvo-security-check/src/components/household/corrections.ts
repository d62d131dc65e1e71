import { asModel, toast, type Drafted, type draftKeeper, type ULMDataModel } from '#framework'
import { raw } from './list'

interface Corrected<Screen extends Drafted> {
  drafts: ReturnType<typeof draftKeeper<Screen>>
  model: typeof ULMDataModel
  /** What has become of the customer, or of his meters. */
  values: object
  /** At the server already. */
  isSent: boolean
}

/** What is at the server already is no change of the record; the rest travels with its draft. */
export async function takeCorrection<Screen extends Drafted & { item: object }>(
  screen: Screen,
  { drafts, model, values, isSent }: Corrected<Screen>,
) {
  Object.assign(screen.item, values)
  if (!isSent) {
    // A second correction may differ from the first in nothing that drafts are compared by.
    if (await drafts.keep(screen, true)) toast.success('保存成功')
    else toast.fail('暂存失败')
    return
  }
  const sent = asModel(model, { ...screen.origin, ...values })
  // Another meter's correction may still wait for the record to be sent.
  for (const { data } of sent.meterList ?? []) delete data.isUpdateInfo
  screen.origin = raw(sent)
  toast.success('修改成功')
  await drafts.rewrite(screen).catch(console.error)
}
