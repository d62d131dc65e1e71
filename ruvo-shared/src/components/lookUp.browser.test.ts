/*
 * Mounts the record table with a `load` whose answers the test releases by hand, so that they can
 * arrive late, out of order or as failures.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import recordTable from './recordTable.vue'

const columns = [{ title: '安检员', field: 'name' }]
const shown = () => document.querySelector('.tz-side-popup')?.textContent ?? ''

test('shows what belongs to the customer on screen, asked for once, and lets a failure be tried again', async () => {
  const answers: Record<string, (rows: object[] | Error) => void> = {}
  const load = vi.fn(
    () =>
      new Promise<any>((resolve, reject) => {
        // `props` is assigned further down; this works because `load` must not run before the
        // table is shown.
        answers[props.about] = (rows) => (rows instanceof Error ? reject(rows) : resolve(rows))
      }),
  )
  const given = { show: false, title: '安检信息', about: 'a', columns, load }
  const { props } = await mountKit(recordTable, given)
  expect(load).not.toHaveBeenCalled()

  props.show = true
  await until(() => answers.a)
  props.about = 'b'
  await until(() => answers.b)
  answers.b([{ name: '乙' }])
  await until(() => shown().includes('乙'))
  // The answer for "a" comes after the one for "b" and has to be dropped.
  answers.a([{ name: '甲' }])
  await settled()
  expect(shown()).not.toContain('甲')

  props.show = false
  await settled()
  props.show = true
  await settled()
  // One call each for "a" and "b"; reopening adds none.
  expect(load).toHaveBeenCalledTimes(2)

  props.about = 'c'
  await until(() => answers.c)
  answers.c(new Error('网络超时'))
  await until(() => shown().includes('网络超时，点击重试'))
  document.querySelector<HTMLElement>('.tz-load-state button')!.click()
  await settled()
  // The retry has to call `load` again, which replaces `answers.c`; the earlier promise is already
  // rejected.
  answers.c([])
  await until(() => document.querySelector('.tz-side-popup .tz-no-data'))
})
