/*
 * Drives the sub-record popup in a real browser against a source that lives in memory. The tests
 * mount the component, release its templates with `answer()`, wait for headings such as 换表1 to
 * appear, and then type and tap as a user would. What was stored is read from the `records` arrays
 * that the source changes, so the screen and the server's side are checked separately. Drafts
 * travel through `value`: mounting a second time with a JSON copy of it plays the app's restart.
 * Tests that replace a function of the source do it on the object that was handed to the
 * component.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { TemplateFieldType as Type, type TemplateValue } from '../../types'
import subRecords from './index.vue'
import type { SubRecordSource, SubRecordType } from './types'
import { changesOf } from './unsaved'

/**
 * `typeId` picks the list in `records` and `title` begins each heading, so the first saved meter
 * shows as 换表1.
 */
const types = [
  { typeId: 'meter', title: '换表' },
  { typeId: 'valve', title: '换阀' },
]

/** A server whose templates come when the test lets them. */
function slowServer() {
  // One stored meter and no valve: the next meter saved becomes 换表2 with id 2.
  const records: Record<string, TemplateValue[]> = { meter: [{ id: 1, remark: '旧表' }], valve: [] }
  // Requests for a template queue here and `answer()` releases the oldest. It throws when none is
  // waiting, so the component must have asked first.
  const answers: (() => void)[] = []
  const find = ({ typeId }: SubRecordType, { id }: TemplateValue) =>
    records[typeId].findIndex((record) => record.id === id)
  const source: SubRecordSource = {
    loadTemplate: ({ typeId, title }) =>
      new Promise((resolve) => {
        // Name and key carry the type, 换表位置 and `meterPlace` for a meter, so the text on the
        // screen tells whose template is drawn.
        const place = {
          enName: `${typeId}Place`,
          name: `${title}位置`,
          type: Type.textField,
          defaultValue: '厨房',
        }
        // Both types have this same key, so a draft that leaked from one to the other would be
        // seen. Being required, it also makes an empty form fail.
        const remark = { enName: 'remark', name: '备注', type: Type.textField, required: 1 }
        answers.push(() => resolve([{ templetDetailList: [remark, place] }]))
      }),
    // Hands out copies, so that typing in a form cannot change the stored rows before `update` is
    // called.
    loadList: async ({ typeId }) => records[typeId].map((record) => ({ ...record })),
    save: async ({ typeId }, record) => records[typeId].push({ ...record, id: records[typeId].length + 1 }),
    // Finds the row by the id of the loaded record and merges into it: stored fields that the form
    // does not submit stay.
    update: async (type, record, data) => Object.assign(records[type.typeId][find(type, data)], record),
    remove: async (type, data) => records[type.typeId].splice(find(type, data), 1),
  }
  return { source, records, answer: () => answers.shift()!() }
}

/** The next record gets no answer, nor does the question for it; the server may have stored it. */
function loseAnswers(source: SubRecordSource, isStored = true) {
  // The real functions are taken before they are replaced, so that both can be put back.
  const { save, loadList } = source
  const lose = async () => {
    // Puts the real list back before it throws, so only one question for the list fails.
    source.loadList = loadList
    throw new Error('网络超时')
  }
  source.save = async (type, record) => {
    // The next save works again, but the first question for the list will fail too. Without that
    // second failure, the list would tell at once whether the record had been stored.
    Object.assign(source, { save, loadList: lose })
    if (isStored) await save(type, record)
    throw new Error('网络超时')
  }
}

/**
 * Mounts the popup for the meter type and leaves its template waiting, so that a test can change
 * props before the first `answer()`. `remark` is the first 备注 on the page, that of the form for a
 * new record; those of opened saved records follow it.
 */
async function open() {
  const server = slowServer()
  const mounted = await mountKit<Record<string, any>>(subRecords, {
    show: true,
    item: types[0],
    source: server.source,
  })
  const popup = () => document.querySelector<HTMLElement>('.tz-side-popup')!
  const remark = () => page.getByRole('textbox', { name: '备注' }).first()
  return { ...server, ...mounted, popup, remark }
}

/**
 * Takes the first button of exactly this name in document order when several records show the same
 * one.
 */
const tap = (name: string) => page.getByRole('button', { name, exact: true }).first().click()

test('types that are changed quickly neither mix their fields nor what was typed', async () => {
  const { props, answer, popup, remark } = await open()
  props.item = types[1]
  await settled()
  // Releases the meter template, which was asked for first, though the valve type is already
  // chosen. It comes too late and must not be drawn.
  answer()
  await settled()
  expect(popup().innerText, 'the template of the former type').not.toContain('位置')
  // Now the valve template, second in the queue.
  answer()
  await until(() => popup().innerText.includes('换阀位置'))
  await userEvent.fill(remark(), '阀门漏气')

  props.item = types[0]
  await settled()
  answer()
  await until(() => popup().innerText.includes('换表位置'))
  // The text typed for the valve sits under the same key `remark`, so it would show here if drafts
  // were kept by field alone.
  await expect.element(remark()).toHaveValue('')
  props.item = types[1]
  await settled()
  answer()
  // What was typed belongs to the valve type and is back with it.
  await expect.element(remark()).toHaveValue('阀门漏气')
})

test('a record is added, opened, changed and deleted', async () => {
  const { answer, records, remark, popup, source } = await open()
  answer()
  await until(() => popup().innerText.includes('换表1'))
  // The required 备注 is still empty, so the form must refuse and nothing may reach the server.
  await tap('保 存')
  await expect.element(page.getByText('请输入正确的表单信息')).toBeVisible()
  expect(records.meter).toHaveLength(1)

  await userEvent.fill(remark(), '新表')
  // The record will be stored, but neither the save nor the list after it answers.
  loseAnswers(source)
  await tap('保 存')
  await until(() => document.body.innerText.includes('网络超时'))
  await settled(100)
  // The same record is sent again from the user's view. It has to be recognised as stored instead
  // of being added twice.
  await tap('保 存')
  await until(() => popup().innerText.includes('换表2'))
  // One added row proves that the second tap made no duplicate. 厨房 was never typed: the default of
  // the template goes out with the record.
  expect(records.meter.slice(1)).toEqual([{ id: 2, remark: '新表', meterPlace: '厨房' }])
  // The form is empty for the next record, while the one just saved stands open below it.
  await expect.element(remark()).toHaveValue('')
  await expect.element(page.getByRole('textbox', { name: '备注' }).nth(1)).toHaveValue('新表')

  // The toast of the first record takes taps until it has gone.
  await until(() => !document.querySelector('.van-toast--unclickable'), 'the end of the toast', 5000)
  await userEvent.fill(page.getByRole('textbox', { name: '备注' }).nth(1), '新表 G4')
  await tap('修 改')
  await until(() => records.meter[1].remark === '新表 G4')
  await settled(100)
  await tap('删 除')
  await until(() => records.meter.length === 1)
  await until(() => !popup().innerText.includes('换表2'))
})

test('a saved record that was changed stays so while those of another type are open', async () => {
  const { props, answer, popup } = await open()
  answer()
  await until(() => popup().innerText.includes('换表1'))
  // A locator looks for its element on each use, so it can be made before the record is opened and
  // still serve after the types have changed twice.
  const saved = page.getByRole('textbox', { name: '备注' }).nth(1)
  await page.getByText('换表1').click()
  await userEvent.fill(saved, '旧表漏气')
  props.item = types[1]
  await settled()
  answer()
  await until(() => popup().innerText.includes('换阀位置'))
  // No template is released after this change, so the changed record has to show without waiting
  // for another answer.
  props.item = types[0]
  await expect.element(saved).toHaveValue('旧表漏气')
})

test('changed records outlive the app’s end, until each is saved or deleted', async () => {
  const { source, records, answer } = slowServer()
  // Added before mounting, so the list starts with two records, 换表1 and 换表2.
  records.meter.push({ id: 2, remark: '新表' })
  const props = { show: true, item: types[0], source, value: reactive<Record<string, TemplateValue>>({}) }
  await mountKit<Record<string, any>>(subRecords, props)
  const saved = async (position: number) => {
    // Looked up anew on each try, because the items may not be drawn yet. The button 修 改 shows
    // that the record is open.
    const record = () => document.querySelectorAll('.van-collapse-item')[position]
    // A locator describes its record by the text that it finds there.
    await until(() => record()?.textContent.includes('修 改'))
    return page.elementLocator(record()).getByRole('textbox', { name: '备注' })
  }
  answer()
  await page.getByText('换表1').click()
  await userEvent.fill(await saved(0), '旧表漏气')
  await page.getByText('换表2').click()
  await userEvent.fill(await saved(1), '新表 G4')

  // A colleague changes something else meanwhile.
  records.meter[1].meterPlace = '阳台'
  // All that the device still has is the draft of the record that they belong to.
  const value = reactive(JSON.parse(JSON.stringify(props.value)))
  // The second mount gets only the copy of the draft, while the list comes from the server with
  // the colleague's change in it.
  await mountKit<Record<string, any>>(subRecords, { ...props, value })
  answer()
  // Changes to saved records must not turn up in the form for a new one.
  await expect.element(page.getByRole('textbox', { name: '备注' }).first()).toHaveValue('')
  // Nobody has tapped 换表1 since the second mount: the changed record is open by itself.
  await expect.element(await saved(0)).toHaveValue('旧表漏气')
  await tap('修 改')
  await until(() => records.meter[0].remark === '旧表漏气')
  await page.getByText('换表2').click()
  await expect.element(await saved(1)).toHaveValue('新表 G4')
  // Only the field that was typed is laid over the record as it is loaded now, so the colleague's
  // 阳台 survives beside 新表 G4.
  await expect.element(page.getByRole('textbox', { name: '换表位置' }).last()).toHaveValue('阳台')
  // Changes are kept by record id. Saving the first record has taken out its entry and left that
  // of id 2.
  expect(Object.keys(value[changesOf('meter')])).toEqual(['2'])
  await page.getByRole('button', { name: '删 除' }).last().click()
  await until(() => records.meter.length === 1)
  // With the last change gone, its key goes from the draft too, so nothing empty stays behind.
  await until(() => !Object.keys(value).length)
})

test('a record whose list could not be read after it was saved is there once it can, beside a changed one', async () => {
  const { answer, popup, records, remark, source } = await open()
  answer()
  await page.getByText('换表1').click()
  const changed = page.getByRole('textbox', { name: '备注' }).nth(1)
  await userEvent.fill(changed, '旧表漏气')
  await userEvent.fill(remark(), '新表')
  const { loadList } = source
  source.loadList = async (type) => {
    // Passes through until the save has made two records. The next question fails once, after
    // which the real function is back.
    if (records.meter.length < 2) return loadList(type)
    source.loadList = loadList
    throw new Error('网络超时')
  }
  await tap('保 存')
  const retry = page.getByText('点击重试')
  await expect.element(retry).toBeVisible()
  await until(() => !document.querySelector('.van-toast--unclickable'), 'the end of the toast', 5000)
  await retry.click()
  // The retry asks for the template again as well, so there is a request to release.
  answer()
  await until(() => popup().innerText.includes('换表2'))
  // Reading the list again must not overwrite what was typed in another record and not yet saved.
  await expect.element(changed).toHaveValue('旧表漏气')
})

test('a new record starts from the form as it came, and a reload keeps what was changed', async () => {
  const size = { enName: 'size', name: '规格', type: Type.textField }
  // Choosing G4 fills the field `size` with the 4 that its option carries.
  const model = {
    enName: 'model',
    name: '型号',
    type: Type.pickerField,
    controlOthersViewTargetKeys: ['size'],
    dataSourceList: [{ label: 'G4', value: 'G4', size: '4' }],
  }
  const stored: TemplateValue[] = []
  const source: SubRecordSource = {
    loadTemplate: async () => [{ templetDetailList: [model, size] }],
    loadList: async () => stored.map((record) => ({ ...record })),
    // Keeps the submitted object itself and gives it no id, unlike the slow server.
    save: async (_type, record) => stored.push(record),
    update: async () => {},
    remove: async () => {},
  }
  // No `value` is passed, so the host cannot hand the change back to the second mount.
  const props = { show: true, fresh: true, item: types[0], source }
  await mountKit<Record<string, any>>(subRecords, props)
  const sizes = page.getByRole('textbox', { name: '规格' })
  await page.getByText('型号').click()
  await tap('确定')
  await expect.element(sizes).toHaveValue('4')
  await tap('保 存')
  await until(() => stored.length)
  await expect.element(sizes.nth(1)).toHaveValue('4')
  // The 4 came from the choice in the record before. A new form that still showed it would have
  // started from the filled one.
  await expect.element(sizes.first()).toHaveValue('')

  await until(() => !document.querySelector('.van-toast--unclickable'), 'the end of the toast', 5000)
  await userEvent.fill(sizes.nth(1), '4.5')
  // Browsers fire this event when a page is left, a reload included.
  window.dispatchEvent(new Event('pagehide'))
  await mountKit<Record<string, any>>(subRecords, props, { keepSession: true })
  await expect.element(sizes.nth(1)).toHaveValue('4.5')
})

test('what choices do to other fields once they are drawn is not entered; what is typed is', async () => {
  // The default 1 hides `size` as soon as the form is drawn, although the stored record has a
  // value there.
  const kind = {
    enName: 'kind',
    name: '方式',
    type: Type.radioField,
    defaultValue: '1',
    controlOthersHideTargetKeys: { 1: ['size'] },
    dataSourceList: ['检修', '更换'].map((label, at) => ({ label, value: String(at + 1) })),
  }
  const size = { enName: 'size', key: 'size', name: '规格', type: Type.textField, defaultValue: 'DN15' }
  const remark = { enName: 'remark', name: '备注', type: Type.textField }
  const { source } = slowServer()
  // Answers at once, so this test needs no `answer()`.
  source.loadTemplate = async () => [{ templetDetailList: [kind, size, remark] }]
  source.loadList = async () => [{ id: 1, kind: '1', size: 'DN15', remark: '旧表' }]
  const value = reactive<Record<string, TemplateValue>>({})
  await mountKit(subRecords, { show: true, item: types[0], source, value })
  await page.getByText('换表1').click()
  const remarks = page.getByRole('textbox', { name: '备注' })
  await expect.element(remarks.nth(1)).toHaveValue('旧表')
  // Gives late effects of the choices time to write something, or the empty draft below would
  // prove little.
  await settled(100)
  expect(value).toEqual({})
  await userEvent.fill(remarks.nth(1), '旧表漏气')
  await userEvent.fill(remarks.first(), '新表')
  await settled()
  // The keys come in the order of typing: first the change of the saved record, then the draft of
  // the new one.
  expect(Object.keys(value)).toEqual([changesOf('meter'), 'meter'])
})

test.each([
  ['stored', true],
  ['not stored', false],
])(
  'a record without an answer is there once, also after the app’s end and beside a colleague’s: %s',
  async (_name, isStored) => {
    const { source, records, answer } = slowServer()
    const props = { show: true, item: types[0], source, value: reactive({ meter: { remark: '新表' } }) }
    await mountKit<Record<string, any>>(subRecords, props)
    answer()
    await until(() => document.body.innerText.includes('换表1'))
    loseAnswers(source, isStored)
    await tap('保 存')
    await until(() => document.body.innerText.includes('网络超时'))
    // Put in front, it moves the other records and makes the list longer, so neither position nor
    // length tells whether the own record was stored.
    records.meter.unshift({ id: 9, remark: '同事的表' })

    // All that the device still has is the draft of the record that they belong to.
    const value = JSON.parse(JSON.stringify(props.value))
    await mountKit<Record<string, any>>(subRecords, { ...props, value })
    answer()
    await until(() => document.body.innerText.includes('换表2'))
    await tap('保 存')
    await until(() => document.body.innerText.includes('换表3'))
    // Both cases end alike: a stored record is not sent again, and one that was not stored is sent
    // now.
    expect(records.meter.map(({ remark }) => remark)).toEqual(['同事的表', '旧表', '新表'])

    // A record that somebody has deleted before is gone, not refused.
    source.remove = async (type, data) => {
      // Removes the colleague's record and then fails all the same. Two records are left, so 换表3
      // has to vanish once the list is read again.
      records.meter.splice(0, 1)
      throw new Error(`没有${type.title}${data.id}`)
    }
    await until(() => !document.querySelector('.van-toast--unclickable'), 'the end of the toast', 5000)
    await page.getByText('换表1').click()
    await tap('删 除')
    await until(() => !document.body.innerText.includes('换表3'))
  },
)

test('what is only looked at has no form and no buttons', async () => {
  const { props, answer, popup } = await open()
  // Set before the template comes, so the fields are drawn for reading from the start.
  props.editFlag = 2
  answer()
  await until(() => popup().innerText.includes('换表1'))
  await page.getByText('换表1').click()
  await until(() => popup().innerText.includes('旧表'))
  // `innerText` leaves out what stands in inputs, so the 旧表 found above was drawn as plain text.
  expect(popup().querySelector('input, .van-button')).toBeNull()
})

test('fields that could not be loaded are asked for again, with what was typed before', async () => {
  const server = slowServer()
  const { loadTemplate } = server.source
  // A copy whose `loadTemplate` fails. The real one is put back later and still queues in the same
  // `answers`, so `server.answer()` works for it.
  const source = { ...server.source, loadTemplate: () => Promise.reject(new Error('模板服务忙')) }
  const value = { meter: { remark: '已拆旧表' } }
  await mountKit<Record<string, any>>(subRecords, { show: true, item: types[0], source, value })
  await expect.element(page.getByText('模板服务忙')).toBeVisible()
  source.loadTemplate = loadTemplate as any
  await page.getByRole('button', { name: /重试/ }).click()
  server.answer()
  await expect.element(page.getByRole('textbox', { name: '备注' }).first()).toHaveValue('已拆旧表')
})
