import { startApp, until } from '#testing'
import { TemplateFieldType as Type, ULMUIPlugin, type TemplateField } from '#ui'
import { defineComponent, h, reactive, resolveComponent } from 'vue'
import { timeInTurns, type BenchCase } from '../figure'
import BareForm from '../forms/bareForm.vue'

const COUNT = 200
const KEYS = 10
const TYPES = [Type.textField, Type.numberField, Type.pickerField, Type.textareaField]

const dataSource: TemplateField[] = Array.from({ length: COUNT }, (_, place) => ({
  enName: `field${place}`,
  name: `项目${place}`,
  type: TYPES[place % TYPES.length],
  required: place % 3 ? 0 : 1,
  dataSourceList: TYPES[place % TYPES.length] === Type.pickerField ? [{ label: '正常', value: '1' }] : [],
}))

const shown = reactive({ form: '' as '' | 'ours' | 'bare', value: {} as Record<string, any> })

const screen = defineComponent({
  render: () => {
    const { form, value } = shown
    const forms = { ours: resolveComponent('TzTemplateCellGroup'), bare: BareForm }
    return h('div', { class: 'tz-screen' }, form ? h(forms[form] as any, { dataSource, value }) : undefined)
  },
})

/** Until hooks, redraws and the layout that follow from a change are done. */
function settled() {
  return new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(document.body.offsetHeight)
  })
}

const isDrawn = () => document.querySelectorAll('.tz-cell, .van-cell').length === COUNT

async function show(form: typeof shown.form) {
  shown.value = Object.fromEntries(
    dataSource.map(({ enName }, place) => [enName, place % 4 === 2 ? [] : '1']),
  )
  shown.form = form
  await settled()
  if (form && !isDrawn()) throw new Error('the form is not there yet')
}

async function press(key: string) {
  const input = document.querySelectorAll('input')[7]
  input.value += key
  input.dispatchEvent(new InputEvent('input', { data: key, bubbles: true }))
  await settled()
}

const form: BenchCase = async () => {
  let redrawn = 0
  await startApp({
    screens: { Form: screen },
    use: (app) => app.use(ULMUIPlugin).mixin({ updated: () => void redrawn++ }),
  })
  shown.form = 'ours'
  await until(() => document.querySelectorAll('.tz-template-cell').length === COUNT, 'the form’s code')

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
    // One alone is shorter than the clock can tell.
    const [time] = await timeInTurns(20, async () => {
      for (let count = 0; count < KEYS; count++) await press('1')
    })
    redrawn = 0
    await press('1')
    return { time: time / KEYS, redrawn }
  }
  const [ours, bare] = [await typing('ours'), await typing('bare')]
  const what = `one key press in a form of ${COUNT} fields`
  return [
    {
      what: `drawing a form of ${COUNT} fields`,
      unit: 'ms',
      ours: drawOurs,
      yardstick: drawBare,
      maxRatio: 3,
    },
    { what, unit: 'ms', ours: ours.time, yardstick: bare.time, maxRatio: 1 },
    { what, unit: 'components', ours: ours.redrawn, yardstick: bare.redrawn, maxRatio: 1 },
  ]
}

export default form
