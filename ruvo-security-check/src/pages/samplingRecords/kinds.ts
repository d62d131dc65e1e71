/*
 * Describes the two lists of sampled inspections as data, so that one screen can serve both by
 * looking up its kind.
 */
import { TemplateFieldType, type TemplateField } from '#ui'

type Params = Record<string, any>

/** In what the two lists of sampled inspections differ. */
interface SamplingKind {
  title: string
  tabs: string[]
  fields: TemplateField[]
  path: string
  asked: (tab: number, route: Params) => Params
  opens: string
}

const text = (enName: string, name: string) => ({ enName, name, type: TemplateFieldType.textField })

export const kinds: Record<string, SamplingKind> = {
  samplingNotes: {
    title: '抽检记录',
    tabs: ['未执行', '已执行'],
    fields: [text('userNo', '用户号'), text('userName', '用户名')],
    path: 'queryList',
    // The tab's index is sent as it is: 0 for the first tab, 1 for the second. Changing the order
    // of `tabs` would change what is asked.
    asked: (checkFinished, { id: taskId }) => ({ taskId, checkFinished }),
    opens: 'samplingRegister',
  },
  SCResConfirmList: {
    title: '结果确认列表',
    tabs: ['待确认', '申诉中', '已确认'],
    fields: [text('userName', '用户名'), text('addressDesc', '用户地址')],
    path: 'querySelfList',
    // Counted from 1 here, so the tabs 0, 1 and 2 ask for 1, 2 and 3. The route is not needed.
    asked: (tab) => ({ appSelfQueryType: tab + 1 }),
    opens: 'samplingDet',
  },
}
