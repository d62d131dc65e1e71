import { askServer } from '#framework'
import {
  previewRows,
  TemplateFieldType as Type,
  Utils,
  type PreviewSection,
  type TemplateField,
  type TemplateValue,
} from '#ui'
import type { ProcessNode, TaskTypeOption } from '../../record/types'
import { loadTemplate, type Group } from '../../service/templates'

/** Other screens tell who has signed; a node's record only shows that it was. */
function rowsOf(fields: TemplateField[], values: TemplateValue) {
  const signatures = new Map(
    fields.filter(({ type }) => type === Type.signatureField).map(({ enName, name }) => [enName, name]),
  )
  return previewRows(fields, values).map((row) => {
    const title = signatures.get(row.enName)
    return title ? { ...row, title, value: row.value === '拒绝签名' ? '拒签' : row.value } : row
  })
}

/** Records of further forms that stand inside a record, each with its form's id. */
const inner = (record: TemplateValue, groups: Group[]): PreviewSection[] =>
  groups.flatMap(({ id, title, templetDetailList }, position) =>
    (record._sub_tpl_list ?? [])
      .filter((entry: TemplateValue) => String(entry._sub_tpl_tpl_id) === String(id))
      .map((entry: TemplateValue) => ({
        title: `—${title}${position || ''}`,
        dataSource: rowsOf(templetDetailList, entry),
      })),
  )

async function recordsOf({ templetType, typeId, typeName }: TaskTypeOption, projectItemId: unknown) {
  const { fields, groups } = await loadTemplate(templetType)
  const params = { projectItemId, taskTypeId: typeId }
  const { result } = await askServer<{ list?: TemplateValue[] }>({
    url: '/eng/mobile/task/selectList',
    params,
  })
  return (result?.list ?? []).map((record, position) => {
    // Types without a plain list keep the fields of their groups in the record itself.
    const own = fields.length ? fields : groups.flatMap(({ templetDetailList }) => templetDetailList)
    Utils.resetTemplatesData(own, record)
    const section = { title: `${typeName}${position + 1}`, dataSource: rowsOf(own, record) }
    return { id: record.id, sections: [section, ...inner(record, groups)] }
  })
}

/** The records of all tasks of an item; one that two types list comes once. */
export async function taskSections({ projectItemId: id }: ProcessNode): Promise<PreviewSection[]> {
  const { result } = await askServer<TaskTypeOption[] | null>({
    url: '/eng/mobile/projectItem/taskOptionValue',
    params: { id },
  })
  const records = (await Promise.all((result ?? []).map((type) => recordsOf(type, id)))).flat()
  const known = new Set<unknown>()
  return records.flatMap((record) => {
    if (known.has(record.id)) return []
    known.add(record.id)
    return record.sections
  })
}

/** The node's own form as it was filled in. */
export async function nodeSections({
  showTempletType,
  projectItemId: id,
}: ProcessNode): Promise<PreviewSection[]> {
  if (!showTempletType) return []
  const { fields, groups } = await loadTemplate(showTempletType)
  const own = fields.length ? fields : groups.flatMap(({ templetDetailList }) => templetDetailList)
  const { result } = await askServer<TemplateValue>({
    url: '/eng/mobile/projectItem/selectDetail',
    params: { id },
  })
  Utils.resetTemplatesData(own, result)
  return [{ title: '', dataSource: rowsOf(own, result) }]
}
