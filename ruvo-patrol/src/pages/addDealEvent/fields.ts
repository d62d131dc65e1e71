/*
 * Describes the form for a new event, from the option lists that have come so far and from whether
 * the event is the user's own. Lists may be absent, so the fields can be built before the answers
 * are there and built again afterwards. The way of dealing decides between staff and group: its
 * option values are the same constants that its relations name.
 */
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'

const { multiPickerField, pickerField, switchField, textField, timeField } = TemplateFieldType

/**
 * Each number is both an option's value and the `relationValue` that goes with it. Use the
 * constants in both places, or a choice no longer matches its field.
 */
export const BY_STAFF = 1
export const BY_GROUP = 2

/** The options of the form's pickers; absent until they have come. */
export type EventLists = Partial<
  Record<'priorities' | 'types' | 'staff' | 'groups' | 'departments', TemplateOption[]>
>

/**
 * Ties one value of a field to one other field by that field's `enName`; renaming a field means
 * renaming it here too.
 */
const shows = (relationValue: string | number, relationEnName: string) => ({
  relationValue,
  enNameList: [{ relationEnName }],
})

/** `isOwn`: the event is at a device that the user stands at, and is his to deal with. */
export function eventFields(lists: EventLists, isOwn: boolean): TemplateField[] {
  // Spread into the way of dealing and the staff picker alone. The group picker doesn't get it.
  const fixed = isOwn ? { addEdit: 0 } : {}
  // Absent options become an empty list. `more` comes last, so it can change the type, the
  // placeholder and the search bar.
  const picker = (
    name: string,
    enName: string,
    options?: TemplateOption[],
    more: Partial<TemplateField> = {},
  ) => ({
    name,
    enName,
    type: pickerField,
    dataSourceList: options ?? [],
    placeholder: '请选择',
    showSearchbar: true,
    ...more,
  })
  // The department field is left out only when its list has come and is empty. While the list is
  // absent, `length` is undefined and not 0, so the required field stays, without options for now.
  return [
    { name: '事件名称', enName: 'eventName', type: textField, required: 1, placeholder: '请输入' },
    picker('紧急程度', 'priority', lists.priorities, { placeholder: '请选择优先级', showSearchbar: false }),
    picker('事件类型', 'templateId', lists.types, { required: 1 }),
    picker(
      '处理类型',
      'dealType',
      [
        { label: '处理人', value: BY_STAFF },
        { label: '处理组', value: BY_GROUP },
      ],
      {
        required: 1,
        showSearchbar: false,
        relationList: [shows(BY_STAFF, 'staffId'), shows(BY_GROUP, 'groupId')],
        ...fixed,
      },
    ),
    picker('处理人', 'staffId', lists.staff, { type: multiPickerField, required: 1, ...fixed }),
    picker('处理组', 'groupId', lists.groups, { required: 1 }),
    ...(lists.departments?.length === 0
      ? []
      : [picker('管理部门', 'department', lists.departments, { required: 1 })]),
    { name: '备注', enName: 'remark', type: textField, placeholder: '请输入' },
    { name: '到期时间', enName: 'dueTime', type: timeField, timeType: 'date' },
    {
      name: '发送消息通知',
      enName: 'pushState',
      type: switchField,
      dataSourceList: [
        { title: '', value: '0', color: '#c8ccd2' },
        { title: '', value: '1', color: 'var(--primaryColor)' },
      ],
      relationList: [shows(1, 'staffName')],
    },
    { name: '接收人', enName: 'staffName', type: textField, addEdit: 0 },
  ]
}
