import { askServer, deliver, RequestFailure, ULMBase, type Attempt } from '#framework'
import { textOf } from '../../record/answers'
import { answersOf, flatContent, issuesOf, wholeContent } from '../../record/content'
import { partsOf, stampAgain, type FormPart, type FormStart, type RecordForm } from '../../record/form'
import { goToNewPage, type RecordParams } from '../../record/opening'
import { verifyTime } from '../clock'
import { prepareDangers } from '../dangers'
import { findSent, type ArrivedRecord, type Outcome, type SentContent } from './arrived'
import { hasNewFigures, sendFigures } from './heat'
import { uploadParts } from './uploadParts'

interface SentRecord {
  params: RecordParams
  title: string
  tempNameEn: string
  isMultiple: boolean
  forms: RecordForm[]
  /** Figures that have a panel of their own. */
  heat: FormPart[]
  start?: FormStart
  attempt: Attempt
  /** What an earlier try has left on the server, and this one corrects. */
  arrived?: ArrivedRecord
  /** Times have been taken from a clock that the server didn't accept. */
  isClockWrong: boolean
}

const NO_DANGERS = '[]'
const DANGERS_CHANGED = '上次提交已成功，之后修改的隐患未提交，请核对'

/** Where one answer at least is asked for. */
const NEED_ANSWER = ['设备巡查', '立管巡查', '调压箱巡查', '阀井巡查']

function checkAnswers({ title, forms }: SentRecord) {
  const isAnswered = partsOf(forms).some(({ items, value }) =>
    items.some((item) => item.canEdit === true && textOf(item, value)),
  )
  if (NEED_ANSWER.includes(title) && !isAnswered) throw new Error('请填写信息！')
}

/** Times that the phone has set by itself count only with a right clock; put right, they are taken anew. */
async function checkClock(record: SentRecord) {
  const parts = partsOf(record.forms).filter(({ stamped }) => stamped.length)
  if (!parts.length || goToNewPage(record.title)) return
  try {
    await verifyTime()
  } catch (failure) {
    if (!(failure as RequestFailure).response) throw failure
    record.isClockWrong = true
    throw new Error('客户端时间有误，请校准重试')
  }
  if (record.isClockWrong) parts.forEach(stampAgain)
  record.isClockWrong = false
}

async function pack(forms: RecordForm[]) {
  try {
    return await ULMBase.zip(wholeContent(forms))
  } catch {
    throw new Error('提交失败，请稍后重试')
  }
}

/** Sends a record; answers whether its task is done with it. `isStep`: it is not finished yet. */
export async function sendRecord(record: SentRecord, isStep: boolean) {
  const { params, tempNameEn, isMultiple, forms, heat, start, attempt } = record
  checkAnswers(record)
  if (!isMultiple && issuesOf(forms[0]).length) await prepareDangers(forms[0], start!)
  await uploadParts(partsOf(forms), start!)
  await checkClock(record)
  const { recordId, taskId, deviceId } = params
  // The panel keeps them while it is closed: to the user they are part of the record.
  if (recordId && hasNewFigures(heat, start!)) await sendFigures(recordId, heat)
  const recordContent = isMultiple ? await pack(forms) : flatContent(forms[0])
  const dangers = isMultiple ? NO_DANGERS : JSON.stringify(issuesOf(forms[0]))
  const correct = (arrived: ArrivedRecord) => {
    // A danger can't be taken back, and a second report of it would send a second crew.
    if (![NO_DANGERS, dangers].includes(arrived.dangers)) throw new Error(DANGERS_CHANGED)
    record.arrived = arrived
  }
  if (record.arrived) correct(record.arrived)
  const { isTaskDone } = await deliver<Outcome, SentContent>({
    attempt,
    content: { answers: answersOf(wholeContent(forms)), dangers, isStep },
    async send() {
      const { arrived } = record
      const id = recordId ?? arrived?.id
      const sent = {
        ...(id ? { id } : { taskId, deviceId, deviceName: start?.device?.deviceName }),
        tempNameEn,
        recordContent,
        fullCommit: isMultiple,
        stepCommit: isStep,
        ...(!isMultiple && { issue: arrived?.dangers === dangers ? NO_DANGERS : dangers }),
      }
      const { args } = await askServer({ url: '/app/record/finishPatrol', params: sent })
      return { isTaskDone: String(args?.finished) === 'true' }
    },
    find: (_attempt, sent) => findSent(params, sent),
    correct: ({ arrived }) => correct(arrived!),
  })
  return isTaskDone
}
