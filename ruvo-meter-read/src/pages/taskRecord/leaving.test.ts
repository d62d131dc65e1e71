/*
 * Runs decide through a table of situations before the next customer, checking both its decision
 * and the exact questions put to the reader. The popups and the draft functions are mocked, while
 * the form checks and the flag lookups run for real on a minimal reading and store.
 */
import { ulmic } from '#framework'
import { ask, choose } from '#ui'
import { expect, test, vi } from 'vitest'
import type { Reading } from '../../record/reading'
import { decide } from './leaving'
import { isChanged, keep } from './visit'

// Mocked at its own path instead of through #ui, so that the real keepOrAsk asks through the mock
// as well; its question is expected in the cases with a full device.
vi.mock('../../../../ulmic-mobile-ui/src/popups/ask', () => ({ ask: vi.fn(), choose: vi.fn() }))
vi.mock('./visit', () => ({ isChanged: vi.fn(), keep: vi.fn() }))

const OPEN = { taskRecordId: 1, editFlag: true }
const DONE = { taskRecordId: 1, editFlag: false }
const [TYPED, FULL, OFFLINE, SILENT, HALF] = ['typed', 'full device', 'offline', 'silent', 'balance half']

// Each case holds a title, the meter, the situations that apply, the reader's answers in order,
// the decision, and the questions expected in order.
test.each([
  ['a finished record is left at once', DONE, [], [], 'go', []],
  ['without a network nobody is asked', OPEN, [TYPED, OFFLINE], [], 'go', []],
  [
    'what the device refuses may be lost',
    OPEN,
    [TYPED, OFFLINE, FULL],
    [true],
    'go',
    ['暂存失败，离开后本次录入的数据将丢失，是否离开？'],
  ],
  [
    'or the reader stays with it',
    OPEN,
    [TYPED, OFFLINE, FULL],
    [false],
    'stay',
    ['暂存失败，离开后本次录入的数据将丢失，是否离开？'],
  ],
  ['nothing typed, and he stays', OPEN, [], [false], 'stay', ['未录入数据，是否进入下一户']],
  ['nothing typed, and nobody asks', OPEN, [SILENT], [], 'go', []],
  ['complete readings go out unasked', OPEN, [TYPED, SILENT], [], 'send', []],
  [
    'incomplete ones only stay on the device',
    OPEN,
    [TYPED, SILENT, HALF],
    [true],
    'go',
    ['表余量信息不全，是否继续'],
  ],
  ['he sends them', OPEN, [TYPED], [true], 'send', ['即将进入下一户，是否提交数据']],
  ['he keeps them', OPEN, [TYPED], [false], 'go', ['即将进入下一户，是否提交数据']],
  ['he gives no answer', OPEN, [TYPED], [undefined], 'stay', ['即将进入下一户，是否提交数据']],
] as const)(
  'before the next customer: %s',
  async (_, meter, given: readonly string[], answers, decision, asked) => {
    const isGiven = (name: string) => given.includes(name)
    const tenantFlag = {
      appUpperLowerSwitchNotShowPromptFlag: isGiven(SILENT),
      showMeterBalanceQuantityFlag: true,
    }
    ulmic.store = { state: { meterreadnew: { tenantFlag }, ulmic: { offline: isGiven(OFFLINE) } } } as never
    vi.mocked(isChanged).mockReturnValue(isGiven(TYPED))
    vi.mocked(keep).mockResolvedValue(!isGiven(FULL))
    const questions: unknown[] = []
    for (const question of [ask, choose]) {
      // Both popups share one list, so the second question gets the second answer whichever popup
      // puts it. A question beyond the given answers gets undefined.
      vi.mocked(question).mockImplementation(async ({ message }) => {
        questions.push(message)
        return answers[questions.length - 1] as boolean
      })
    }
    // Status 1 makes the balance count as half filled. With TYPED and SILENT, decide then finds
    // 表余量信息不全 and asks; the answer true keeps the draft and gives 'go', not 'send'.
    const item = { recordList: [meter], safeMeterBalanceQuantityStatus: isGiven(HALF) ? 1 : 2 }
    // With no fields or sections the form has nothing to find fault with, so only the balance can
    // make a reading incomplete.
    const reading = { item, meterFields: [], sections: [] } as unknown as Reading
    expect([await decide(reading, '下一户'), questions]).toEqual([decision, asked])
  },
)
