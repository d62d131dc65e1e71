import { choose } from '../../popups/ask'

/** Where a host has what was changed in the saved records of a type, beside what was typed for a new one. */
export const changesOf = (typeId: string | number) => `${typeId} saved`

/**
 * Asked before a record is sent: what was typed for a record that belongs to it, and not saved there, would not go out.
 * `kinds` are the titles of those. Answers whether the record may go without them; `goBack` leads to the first.
 */
export async function maySendWithout(kinds: string[], goBack: () => unknown) {
  if (!kinds.length) return true
  const goesBack = await choose({
    message: `${kinds.join('、')} 有未保存的记录`,
    confirmButtonText: '返回查看',
    cancelButtonText: '不带记录提交',
  })
  if (goesBack) goBack()
  return goesBack === false
}
