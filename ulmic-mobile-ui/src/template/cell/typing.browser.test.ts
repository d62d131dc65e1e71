/*
 * Types, pastes and composes into the input of a mounted cell and compares two things: the text
 * that the input shows and the value that the form holds. They may differ while the field is in
 * use, for example by a blank at the end, and have to agree again when the screen writes a value
 * or the field is left. The input method is simulated through `cdp`, which needs a Chromium
 * browser.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import { watch } from 'vue'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import cell from './index.vue'

async function typeInto(field: Partial<TemplateField>, value: TemplateValue = {}) {
  const template = { enName: 'f', name: '内容', type: Type.textField, isShow: true, ...field }
  const { props, element } = await mountKit(cell, { template, value })
  const input = element.querySelector<HTMLInputElement>('input, textarea')!
  return { input, form: props.value, template: props.template }
}

/**
 * Inserts the whole text at the caret in one input event; setting `value` from a script would fire
 * none.
 */
const paste = (input: HTMLInputElement, text: string) => {
  input.focus()
  document.execCommand('insertText', false, text)
}

test('people write words with blanks between them, and no pictographs', async () => {
  const { input, form } = await typeInto({})
  await userEvent.type(input, ' Li Lei ')
  expect(form.f).toBe('Li Lei')
  paste(input, '→😀2')
  // The blank after "Lei" was kept in the input though not in the form, so it counts as soon as
  // the 2 follows. The arrow and the pictograph are dropped.
  expect(form.f).toBe('Li Lei 2')
  expect(input.value, 'what is refused does not stay visible').toBe(' Li Lei 2')
})

test('a character refused in the middle leaves the caret where it was', async () => {
  const { input, form } = await typeInto({ type: Type.numberField, decimalLength: 2 }, { f: '12.5' })
  input.focus()
  // The caret stands after the 1. Were it to jump to the end when x is refused, the 3 would give
  // 12.53.
  input.setSelectionRange(1, 1)
  await userEvent.keyboard('x3')
  expect(form.f).toBe('132.5')
})

test('an input method composes undisturbed; the form follows it', async () => {
  const { input, form } = await typeInto({ fieldLength: 4 })
  input.focus()
  const compose = (text: string) =>
    cdp().send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await compose('n')
  await compose('ni hao')
  // Six characters stand against a length of 4: the limit must not cut a text that is still being
  // composed.
  expect(input.value).toBe('ni hao')
  await cdp().send('Input.insertText', { text: '你好' })
  await settled()
  expect([input.value, form.f]).toEqual(['你好', '你好'])
  await compose('ma')
  await cdp().send('Input.insertText', { text: '吗朋友' })
  // Two characters held and three committed make five; the cut to 4 comes with the commit.
  expect([input.value, form.f]).toEqual(['你好吗朋', '你好吗朋'])
})

test('pasted texts', async () => {
  // Surplus decimals are cut, not rounded. The 19 digits stay a text, since a number could not
  // keep them all. In the last case the blanks in front do not count; ab leaves room for one unit,
  // but the final character takes two in UTF-16 and is dropped whole, not halved.
  const cases: [Partial<TemplateField>, string, string | number][] = [
    [{ type: Type.numberField, decimalLength: 2 }, '12,345.678', '12345.67'],
    [{ type: Type.numberField, decimalLength: 2, unsigned: true }, '-12.34', '12.34'],
    [{ type: Type.numberField, fieldLength: 19 }, '6222 0212 3456 7890 123', '6222021234567890123'],
    [{ type: Type.phoneField }, ' 138 0000 0001 ', '138 0000 0001'],
    [{ type: Type.textareaField }, '第一行\n第二行\n', '第一行\n第二行'],
    [{ fieldLength: 3 }, '  ab𠮷', 'ab'],
  ]
  for (const [field, text, held] of cases) {
    const { input, form } = await typeInto(field)
    paste(input, text)
    expect(form.f).toBe(held)
  }
})

test('what is only looked at stays as it came', async () => {
  // Breaks several rules of typing at once: too long, a pictograph, a blank at the end. Entering
  // and leaving the field without typing must still not touch it.
  const long = '😀 超过长度的旧内容 '
  for (const held of [5, null, undefined, '0.50', long]) {
    const type = held === long ? Type.textField : Type.numberField
    const { input, form } = await typeInto({ type, fieldLength: 4, maxlength: 4 }, { f: held })
    expect(input.value).toBe(String(held ?? ''))
    if (held === long) {
      await userEvent.click(input)
      await userEvent.tab()
    }
    expect(form.f).toBe(held)
  }
})

test('a number is held as such once the field is left, when it keeps every digit', async () => {
  const { input, form, template } = await typeInto({ type: Type.numberField, decimalLength: 2 })
  await userEvent.type(input, '0.50')
  // While the field has the focus the form holds the typed text, because a number would lose the
  // last zero.
  expect([form.f, template.isFocus]).toEqual(['0.50', true])
  input.blur()
  await settled()
  expect([form.f, input.value, template.isFocus]).toEqual([0.5, '0.5', false])
})

test('a value that the screen writes is shown at once', async () => {
  const { input, form } = await typeInto({}, { f: 'a' })
  // The blank at the end makes the input differ from the form, which is the state in which a write
  // from outside must still win.
  await userEvent.type(input, 'b ')
  form.f = '已查询'
  await settled()
  expect(input.value).toBe('已查询')
  form.f = undefined
  await settled()
  expect(input.value).toBe('')
})

test('what a rule of the screen refuses does not stay visible', async () => {
  // The cell itself would take three decimals, so it is only the watcher below that objects to
  // 12.345.
  const { input, form } = await typeInto({ type: Type.numberField, decimalLength: 3 }, { f: '12.34' })
  const isAccepted = (amount: string) => /^\d+(\.\d{0,2})?$/.test(amount)
  const stop = watch(
    () => form.f,
    (amount, former) => {
      // Writing the former value back runs the watcher once more; 12.34 is accepted, so it ends
      // there. The form is then as it was before the key, and the input has to follow all the
      // same.
      if (!isAccepted(String(amount))) form.f = former
    },
  )
  input.focus()
  input.setSelectionRange(5, 5)
  await userEvent.keyboard('5')
  await settled()
  stop()
  expect([form.f, input.value]).toEqual(['12.34', '12.34'])
})
