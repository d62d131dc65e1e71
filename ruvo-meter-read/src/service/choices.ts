import { askAgain } from '#framework'
import { flagOn, Utils } from '#ui'
import { customerField, type Reading } from '../record/reading'
import { tenantFlags } from '../state'
import { optionsFrom } from './lookups'

const BY_REASON = 9

export async function loadTagOptions(reading: Reading) {
  if (flagOn(tenantFlags(), 'userTagsFlag'))
    reading.tagOptions = await optionsFrom('getUserTagList', {}, 'value', 'key')
}

async function loadReasons(reading: Reading) {
  const field = customerField(reading, 'notEnteredReason')
  if (!field) return
  field.withoutOptions = () => askAgain(() => loadReasons(reading))
  field.dataSourceList = await optionsFrom('getDictList', { type: BY_REASON })
  // A stored one has its name now.
  for (const { recordList } of [reading.item, reading.origin]) Utils.resetTemplateData(field, recordList[0])
}

/** Lists that the form can do without: they come while the reader is already at work. */
export function loadChoices(reading: Reading) {
  for (const load of [loadTagOptions, loadReasons]) load(reading).catch(console.error)
}
