/*
 * Turns filled-in template fields into a plain object of values, and into lists of name and shown
 * text for confirming. summary returns a render function, so the lists are built when that runs.
 * Without meters, one line saying 未填写 stands in their place.
 */
import { Utils, type TemplateField, type TemplateValue } from '#ui'
import { h } from 'vue'

interface Filled {
  fields: TemplateField[]
  value: TemplateValue
}

export const valuesOf = ({ fields, value }: Filled): Record<string, any> =>
  Utils.getTemplatesData(fields, value)

const lines = (className: string, { fields, value }: Filled) =>
  h(
    'ul',
    { class: className },
    fields.map((field) => h('li', `${field.name}：${Utils.getTemplateShowData(field, value)}`)),
  )

/** All that was entered, to be read once more before it is sent. */
export const summary = (user: Filled, meters: Filled[]) => () =>
  h('div', { class: 'confirm-addUser-warp', style: 'text-align: left' }, [
    lines('confirm-user-info-ul', user),
    h('p', { class: 'title' }, '表具信息'),
    ...(meters.length
      ? meters.map((meter) => lines('confirm-meter-info-ul', meter))
      : [h('ul', { class: 'confirm-meter-info-ul' }, [h('li', '未填写')])]),
  ])
