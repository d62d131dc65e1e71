import { ULMBase } from '#framework'
import { splitKey, type ItemEntry, type RecordItemModel } from '#shared'
import { Utils, type TemplateValue } from '#ui'

/** One repetition of an item, as it is sent. */
export interface Answer {
  key: string
  id: string
  sortNo: number
  entry: ItemEntry
  /** The answer itself; the empty text when there is none. */
  main: any
  /** What was answered beside it. */
  rest: Record<string, any>
  /** All that the form holds, ids of the stored row included. */
  held: TemplateValue
}

export function answersOf(model?: RecordItemModel): Answer[] {
  return Object.entries(model?.value ?? {}).flatMap(([key, held]) => {
    const { id, sortNo } = splitKey(key)
    const entry = model!.templatesMap[id]
    if (!entry) return []
    const { [id]: main, ...rest } = Utils.getTemplatesData(entry.dataSource, held)
    return { key, id, sortNo, entry, main: ULMBase.isEmpty(main) ? '' : main, rest, held }
  })
}

/** The chosen options of an item that is both a danger and a device, apart. */
export function splitChoice({ entry, main }: Answer) {
  const options = entry.dataSource[0]?.dataSourceList ?? []
  const devices = new Set(options.filter(({ _subType }) => _subType === 2).map(({ value }) => String(value)))
  const chosen = String(main).split('|').filter(Boolean)
  const join = (isDevice: boolean) => chosen.filter((value) => devices.has(value) === isDevice).join('|')
  return { danger: join(false), device: join(true) }
}
