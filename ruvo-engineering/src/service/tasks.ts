/*
 * Reads and writes the records of a project item's tasks on the server. The task type passed to
 * each call carries the item's id and the form to load, so nothing is remembered between calls.
 */
import { askServer } from '#framework'
import type { SubRecordSource, SubRecordType, TemplateValue } from '#ui'
import type { Id } from '../record/types'
import { loadTemplate } from './templates'

/** A kind of task of a project item, with the form of its records. */
export interface TaskType extends SubRecordType {
  projectItemId: Id
  templetType: Id
}

/**
 * The type's ids are spread last, so they replace fields of the same names in the record.
 */
const send = (action: 'save' | 'update', { typeId, title, projectItemId }: TaskType, record: TemplateValue) =>
  askServer({
    url: `/eng/mobile/task/${action}`,
    params: {
      reqJson: JSON.stringify({ ...record, taskTypeId: typeId, taskTypeName: title, projectItemId }),
    },
  })

/** The tasks' records on the server. */
export const tasks: SubRecordSource<TaskType> = {
  async loadTemplate({ templetType }) {
    const { fields, groups } = await loadTemplate(templetType)
    // A plain list is wrapped as a single group, so callers handle groups in both cases.
    return fields.length ? [{ templetDetailList: fields }] : groups
  },
  async loadList({ projectItemId, typeId }) {
    const params = { projectItemId, taskTypeId: typeId }
    const { result } = await askServer<{ list?: TemplateValue[] }>({
      url: '/eng/mobile/task/selectList',
      params,
    })
    return result?.list ?? []
  },
  save: (type, record) => send('save', type, record),
  update: (type, record, { id }) => send('update', type, { ...record, id }),
  // Here the task type comes from the record itself, not from the type's typeId.
  remove: ({ projectItemId }, { id, taskTypeId }) =>
    askServer({ url: '/eng/mobile/task/delete', params: { projectItemId, id, taskTypeId } }),
}
