import { TemplateFieldType, type TemplateField } from '#ui'

/** What most forms ask for. */
export const textLine = (name: string, enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  name,
  enName,
  type: TemplateFieldType.textField,
  placeholder: '请输入',
  ...more,
})

/** A list is searched by a text that its rows show. */
export const textSearch = (name: string, enName: string) =>
  textLine(name, enName, { placeholder: `请输入${name}` })

/** Checks of a text; an empty one is always fine. */
export const decimals = (most: number, message: string) => {
  const pattern = new RegExp(`^(0|[1-9]\\d*)(\\.\\d{1,${most}})?$`)
  return (_label: string, text?: string) => (!text || pattern.test(text) ? '' : message)
}

export const atMost = (length: number) => (_label: string, text?: string) =>
  (text ?? '').length > length ? `最多只能输入${length}位` : ''
