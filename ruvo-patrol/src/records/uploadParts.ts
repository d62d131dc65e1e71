import { uploadPhotos } from '#framework'
import { pendingPhotos } from '#ui'
import { fieldsOf, type FieldContext } from './fields'
import type { FormPart } from './form'

/** Photos that have no address yet get one; a record waits for all of them. */
export async function uploadParts(parts: FormPart[], context: FieldContext) {
  const pending = await uploadPhotos(() =>
    parts.flatMap(({ items, value }) =>
      pendingPhotos(
        items.flatMap((item) => fieldsOf(item, context)),
        value,
      ),
    ),
  )
  if (pending.length) throw new Error('图片上传未完成，请稍后重试')
}
