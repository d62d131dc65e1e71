/*
 * Turns a template and its filled form into the flat list of rows that a preview shows.
 * `previewRows` lets the form's rules decide which fields are visible, and `rowsOf` makes the rows
 * of each remaining field by its type. Signatures go on to `signatureRows`, and cards come back to
 * `previewRows` with the card as the form, so cards within cards work too.
 */
import { ULMBase } from '#framework'
import { ruledFields } from '../../template/formFault'
import {
  TemplateFieldType as Type,
  type PreviewItem,
  type SignatureRating,
  type TemplateField,
  type TemplateRow,
  type TemplateValue,
} from '../../types'
import { Utils } from '../../utils'
import { sameText } from '../../utils/options'

/** Kinds of rows of a preview. */
const Shown = { text: 0, files: 1, picture: 2, voice: 3 } as const

/**
 * Gives one row for the signature, and two more for the judgement when the field has an
 * `evaluateDataSourceList`, even if nothing was judged.
 */
function signatureRows(field: TemplateField, form: TemplateValue): PreviewItem[] {
  const { enName, name, evaluateDataSourceList } = field
  const sent = Utils.getTemplateData(field, form)
  const signature = sent[enName]
  // A refusal is stored as the text 'false' or as the boolean. The text is truthy, so it has to be
  // ruled out before the value may count as a signature.
  const isRefused = signature === 'false' || signature === false
  const isSigned = !!signature && !isRefused
  const signer = sent[`${enName}__replace`] ? '（代签）' : '（自签）'
  const row: PreviewItem = {
    enName,
    title: isSigned ? name + signer : name,
    value: isRefused ? '拒绝签名' : signature,
    type: isSigned ? Shown.picture : Shown.text,
  }
  if (!evaluateDataSourceList) return [row]
  // Compared as text, so a stored '5' finds the option whose value is the number 5.
  const evaluate = evaluateDataSourceList.find(({ value }) => sameText(value, sent[`${enName}__evaluate`]))
  const rates: SignatureRating[] = sent[`${enName}__rate`] || []
  // A rate of 0 means not rated and is dropped: 态度 with 4 and 速度 with 0 give "态度-4星".
  const rated = rates.filter(({ rate }) => rate > 0).map(({ text, rate }) => `${text}-${rate}星`)
  return [
    row,
    { title: '评价', value: evaluate?.label ?? '', type: Shown.text },
    { title: '评分', value: rated.join('|'), type: Shown.text },
  ]
}

/**
 * The number of rows depends on the type: none for a divider, several for a signature or for
 * cards, otherwise one.
 */
function rowsOf(field: TemplateField, form: TemplateValue): PreviewItem[] {
  const { enName, name: title, type } = field
  const held = form[enName]
  switch (type) {
    case Type.dividerField:
      return []
    case Type.signatureField:
      return signatureRows(field, form)
    case Type.photoField:
    case Type.annexField:
      return [{ enName, title, value: held || [], type: Shown.files }]
    case Type.recordField:
      return [{ enName, title, value: held || '', type: Shown.voice }]
    case Type.cardFormField:
      // Each card gets a heading numbered from 1, then its own rows. The fields come from
      // `dataSourceList` and the rules see only the values of that card; `isWanted` is the default
      // one here.
      return (ULMBase.isEmpty(held) ? [] : (held as TemplateValue[])).flatMap((card, position) => [
        { title: `${title}${position + 1}`, value: '', type: Shown.text },
        ...previewRows(field.dataSourceList ?? [], card),
      ])
    // Only the number of entries is shown: three give "3条", none an empty text.
    case Type.subTableField:
      // The columns stand in a template of their own.
      return [{ enName, title, value: held?.length ? `${held.length}条` : '', type: Shown.text }]
    default:
      return [{ enName, title, value: Utils.getTemplateShowData(field, form), type: Shown.text }]
  }
}

/**
 * What a form holds, as rows of a `tz-preview` section: exactly the fields that the form's rules show. Switches of
 * its modes are the screen's to decide: by itself a preview leaves out what a finished form hides.
 */
export function previewRows(
  rows: TemplateRow[],
  form: TemplateValue,
  isWanted: (field: TemplateField) => boolean = ({ viewHidden }) => viewHidden !== 1,
): PreviewItem[] {
  // `isShow` is read from the fields that `ruledFields` returns and not from the template, so a
  // field hidden there still appears when a rule shows it.
  const fields = ruledFields(rows, form).filter((field) => field.isShow && isWanted(field))
  return fields.flatMap((field) => rowsOf(field, form))
}
