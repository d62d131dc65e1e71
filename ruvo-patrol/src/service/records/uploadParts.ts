import { needUploaded } from '#framework'
import { pendingPhotos } from '#ui'
import { fieldsOf, type FieldContext } from '../../record/itemFields'
import type { FormPart } from '../../record/form'

/** Photos that have no address yet get one; a record waits for all of them. */
export async function uploadParts(parts: FormPart[], context: FieldContext) {
  await needUploaded(() =>
    parts.flatMap(({ items, value }) =>
      pendingPhotos(
        items.flatMap((item) => fieldsOf(item, context)),
        value,
      ),
    ),
  )
}
