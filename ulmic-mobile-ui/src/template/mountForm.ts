/*
 * Mounts the form group and hands back helpers that find fields by their visible label. The
 * helpers query the page anew at each call, so they follow fields that come and go, while
 * `verdicts` gathers the validity reports in order.
 */
import { mountKit, settled, until } from '#testing/kit'
import { userEvent } from 'vitest/browser'
import type { TemplateRow, TemplateValue } from '../types'
import { Utils } from '../utils'
import { flattenUnits } from './fields'
import group from './group/index.vue'

/** For tests: a form as a screen shows it, seen and used as a person does. */
export async function mountForm(
  dataSource: TemplateRow[],
  value: TemplateValue = {},
  props: Record<string, any> = {},
) {
  const verdicts: boolean[] = []
  const mounted = await mountKit<Record<string, any>>(group, {
    dataSource,
    value,
    title: '表单',
    // Spread after this, a caller's own `onValidateChange` replaces it, and `verdicts` then stays
    // empty.
    onValidateChange: (_index: unknown, isValid: boolean) => verdicts.push(isValid),
    ...props,
  })
  const { element } = mounted
  const cells = () =>
    [...element.querySelectorAll<HTMLElement>('.tz-template-cell')].filter((cell) => cell.offsetHeight > 0)
  // The label without its full-width colon and blanks: "姓名：" is asked for as "姓名".
  const labelOf = (cell: HTMLElement) => cell.querySelector('label')?.textContent.replace(/[：\s]/g, '') ?? ''
  const cell = (label: string) => cells().find((shown) => labelOf(shown) === label)!

  return {
    ...mounted,
    cell,
    verdicts,
    /** The labels of the fields that can be seen. */
    shown: () => cells().map(labelOf).join(' '),
    // The latest report, undefined until the first has come.
    isValid: () => verdicts[verdicts.length - 1],
    submission: () => Utils.getTemplatesData(flattenUnits(mounted.props.dataSource), mounted.props.value),
    async type(label: string, text: string) {
      await userEvent.fill(cell(label).querySelector('input, textarea')!, text)
      await settled()
    },
  }
}

export { settled, until }
