import { ULMBase } from '#framework'
import { issueKey, mayBeIssue } from './itemFields'
import { textOf } from './answers'
import type { FormPart, RecordForm } from './form'
import { joinPhotos } from './photos'
import type { TemplateItem } from './types'

/** The forms that a record or template holds. */
export interface Content {
  forms: TemplateItem[][]
  /** It was made for several forms, even if it holds only one. */
  isMultiple: boolean
}

/** Reads a list of items, a list of forms, or the text of either; the server packs the latter for records. */
export async function readContent(content: unknown): Promise<Content> {
  let found = content
  if (typeof content === 'string')
    found = JSON.parse(content.startsWith('[') ? content : await ULMBase.unzip(content))
  if (!Array.isArray(found)) throw new Error('表单内容有误')
  const isMultiple = Array.isArray(found[0])
  return { forms: isMultiple ? found : [found], isMultiple }
}

export const answered = ({ items, value }: FormPart): TemplateItem[] =>
  items.map((item) => ({ ...item, value: textOf(item, value) }))

/** What a record of a single form sends. */
export const flatContent = (part: FormPart) =>
  JSON.stringify(answered(part).map(({ nameEn: name, value }) => ({ name, value })))

/** What a record of several forms sends, before it is packed: its items as they came, with their answers. */
export const wholeContent = (forms: RecordForm[]): TemplateItem[][] =>
  forms.map((form) => {
    const own = answered(form)
    return [...own.slice(0, form.before), ...form.subForms.flatMap(answered), ...own.slice(form.before)]
  })

/** Each answer with what it answers. */
export type Answers = [asked: string, answer: string][]

export const answersOf = (forms: TemplateItem[][]) =>
  forms.flatMap((items, at) =>
    items.map(({ nameEn, subGroup, value }): Answers[number] => [
      `${at} ${Number(subGroup) || 0} ${nameEn}`,
      String(value ?? ''),
    ]),
  )

/** Does the content of a stored record give all of these answers? It may hold more, such as heat figures. */
export async function holds(content: unknown, answers: Answers) {
  const stored = new Map(answersOf((await readContent(content)).forms))
  return answers.every(([asked, answer]) => stored.get(asked) === answer)
}

/** The hidden dangers that abnormal answers stand for. */
export const issuesOf = ({ items, value }: FormPart) =>
  items
    .filter((item) => mayBeIssue(item) && textOf(item, value) === '0' && value[issueKey(item)]?.length)
    .map((item) => {
      const { photoUrl, priority, ...issue } = value[issueKey(item)][0]
      delete issue._uuid
      return { ...issue, priority: priority?.[0]?.value ?? 0, photoUrl: joinPhotos(photoUrl) }
    })
