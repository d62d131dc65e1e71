/*
 * Compares the app's form with a bare one that shows the same fields: the time to draw it, the
 * time for a key press and the number of components that a key press redraws. Both forms appear in
 * one screen, which follows the shared state in shown, so a measurement switches forms by changing
 * that state and waiting until the page has settled.
 */
import { startApp, until } from '#testing'
import { ULMUIPlugin } from '#ui'
import { defineComponent, h, reactive, resolveComponent } from 'vue'
import { timeInTurns, type BenchCase } from '../figure'
import BareForm from '../forms/bareForm.vue'
import { fields } from '../forms/fields'
import { press, pressTime, settled } from '../typing'

const shown = reactive({ form: '' as '' | 'ours' | 'bare', value: {} as Record<string, any> })

const screen = defineComponent({
  render: () => {
    const { form, value } = shown
    const forms = { ours: resolveComponent('TzTemplateCellGroup'), bare: BareForm }
    return h(
      'div',
      { class: 'tz-screen' },
      form ? h(forms[form] as any, { dataSource: fields, value }) : undefined,
    )
  },
})

/**
 * Counts the cells of either form, so it holds only when exactly one of them is completely there.
 */
const isDrawn = () => document.querySelectorAll('.tz-cell, .van-cell').length === fields.length

async function show(form: typeof shown.form) {
  // Places 2, 6, 10 and so on get an empty list, the others the text '1'. The object is new each
  // time, so nothing typed earlier is carried over.
  shown.value = Object.fromEntries(fields.map(({ enName }, place) => [enName, place % 4 === 2 ? [] : '1']))
  shown.form = form
  await settled()
  if (form && !isDrawn()) throw new Error('the form is not there yet')
}

const form: BenchCase = async () => {
  let redrawn = 0
  await startApp({
    screens: { Form: screen },
    // The mixin reaches every component of the app, so each redraw counts, wherever it happens.
    use: (app) => app.use(ULMUIPlugin).mixin({ updated: () => void redrawn++ }),
  })
  shown.form = 'ours'
  // Draws the app's form once before the timing, so that loading its code isn't measured.
  await until(
    () => document.querySelectorAll('.tz-template-cell').length === fields.length,
    'the form’s code',
  )

  const clear = () => show('')
  const [, drawOurs, , drawBare] = await timeInTurns(
    15,
    clear,
    () => show('ours'),
    clear,
    () => show('bare'),
  )

  const typing = async (which: 'ours' | 'bare') => {
    await show(which)
    const input = document.querySelectorAll('input')[7]
    const time = await pressTime(input)
    // Set back after the timed presses: the count must cover the single press that follows.
    redrawn = 0
    await press(input)
    return { time, redrawn }
  }
  // One after the other, because both use the same screen and the same counter.
  const [ours, bare] = [await typing('ours'), await typing('bare')]
  const what = `one key press in a form of ${fields.length} fields`
  return [
    {
      what: `drawing a form of ${fields.length} fields`,
      unit: 'ms',
      ours: drawOurs,
      yardstick: drawBare,
      // What is left is spread thin over the cells' own mounting.
      maxRatio: 1.5,
    },
    { what, unit: 'ms', ours: ours.time, yardstick: bare.time, maxRatio: 1 },
    { what, unit: 'components', ours: ours.redrawn, yardstick: bare.redrawn, maxRatio: 1 },
  ]
}

export default form
