/*
 * Measures how long the framework takes to keep the open screens, a filled form above a list of
 * 500 rows, and reports it beside the time of a key press. The screens hold their contents as
 * component data; the benchmark presses a key and calls the keeping in turns.
 */
import { ulmic } from '#framework'
import { startApp, until } from '#testing'
import { ULMUIPlugin } from '#ui'
import { defineComponent, h, resolveComponent } from 'vue'
import { keepScreen } from '../../framework/src/pagestack/keep'
import { timeInTurns, type BenchCase } from '../figure'
import { fields } from '../forms/fields'
import { press } from '../typing'

const ROWS = 500

const household = (place: number) => ({
  taskRecordId: place,
  userNo: `U${place}`,
  userName: `张三${place}`,
  addressDesc: `明湖苑3栋${place}`,
  meterList: [{ meterId: `M${place}`, meterNo: `M${place}`, lastMeterNum: place }],
})

/**
 * Holds its rows as data but draws none, so the rows add to the state without adding to the page.
 */
const list = defineComponent({
  data: () => ({ list: Array.from({ length: ROWS }, (_, place) => household(place)) }),
  render: () => h('div', { class: 'tz-screen' }),
})

const form = defineComponent({
  data: () => ({ value: Object.fromEntries(fields.map(({ enName }) => [enName, '1'])) }),
  render() {
    const group = resolveComponent('TzTemplateCellGroup')
    return h('div', { class: 'tz-screen' }, [h(group, { dataSource: fields, value: this.value })])
  },
})

/** What runs when somebody pauses after a key press: long enough, and his next tap would wait for it. */
export default (async () => {
  await startApp({ screens: { List: list, Form: form }, use: (app) => app.use(ULMUIPlugin) })
  // Opened from the running app, so that the list stays beneath the form.
  ulmic.rootView!.ulmOpenPage('Form')
  const input = await until(() => document.querySelectorAll('input')[7])
  // Each round presses first and keeps afterwards, the order in which it happens in use.
  const [typing, keeping] = await timeInTurns(
    20,
    () => press(input),
    () => keepScreen(),
  )
  // The limit is an absolute 50 ms, not a ratio: the key press stands beside it for comparison
  // only.
  return [
    {
      what: `keeping a form of ${fields.length} fields above a list of ${ROWS} rows, beside a key press`,
      unit: 'ms',
      ours: keeping,
      yardstick: typing,
      max: 50,
    },
  ]
}) satisfies BenchCase
