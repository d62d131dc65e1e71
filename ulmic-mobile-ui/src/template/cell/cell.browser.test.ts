/*
 * Mounts single template cells and checks the three things a cell does with its field: it draws
 * the value for the current mode, writes input back into the form, and keeps `isValidate` on the
 * template up to date. `show` hands out the reactive template, form and props, so a test can
 * change them after mounting as a host would. Scanner, NFC, voice and location are replaced by
 * spies whose callbacks answer at once or when the test decides. Changes reach the page later,
 * hence the polling.
 */
import { ULMLocation, ULMNFC, ULMScan, ULMVoice } from '#framework'
import { mountKit, settled, until } from '#testing/kit'
import { setMapStandIn } from '#ui'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { plainMap } from '../../../../simulator/maps'
import { ULMBaseUI } from '../../baseUI'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import cell from './index.vue'

document.cookie = `simulator=cell-${Date.now()}`

const options = [
  { label: '合格', value: '1' },
  { label: '有隐患', value: '2' },
]

/**
 * Defaults to a visible text field with `editFlag` 0, where it can be filled in, and `checkFlag`
 * 0, where the reason for an invalid value is not told yet.
 */
async function show(
  field: Partial<TemplateField>,
  value: TemplateValue = {},
  props: Record<string, any> = {},
  slots?: Record<string, any>,
) {
  const template: TemplateField = { enName: 'f', name: '项目', type: Type.textField, isShow: true, ...field }
  const mounted = await mountKit(cell, { template, value, editFlag: 0, checkFlag: 0, ...props }, { slots })
  // `innerText` leaves out what is not displayed, so a hidden cell gives an empty text. Runs of
  // white space shrink to one blank.
  const text = () => mounted.element.innerText.replace(/\s+/g, ' ').trim()
  return { ...mounted, text, template: mounted.props.template, form: mounted.props.value }
}

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

/**
 * Toasts are popups too; without the exclusion a message would pass for an opened dialog or
 * picker.
 */
const popup = () => document.querySelector('.van-popup:not(.van-toast)')

afterEach(() => vi.restoreAllMocks())

test('what a finished form shows of each value', async () => {
  const [one, two] = options
  // Each case holds the type, the value and the text expected with `editFlag` 2. A 0 is shown as a
  // value, while a blank text counts as none.
  const cases: [number, any, string][] = [
    [Type.textField, 'a  b', '项目： a b'],
    [Type.textField, ' ', '项目： 暂无'],
    [Type.numberField, 0, '项目： 0'],
    [Type.pickerField, [two], '项目： 有隐患'],
    [Type.cascadeField, [one, two], '项目 合格,有隐患'],
    [Type.checkboxField, ['1', '其他'], '项目 合格|其他'],
    [Type.radioField, '2', '项目 有隐患'],
    [Type.timeField, '', '项目 暂无'],
    [Type.switchField, { title: '通气', value: '1' }, '项目 通气'],
    [Type.clickField, '', '项目'],
    [Type.clickField, 3, '项目： 3'],
    [Type.rawClickField, { a: [1] }, '项目： {"a":[1]}'],
    [Type.signatureField, 'false', '项目 拒签'],
    [Type.recordField, '', '项目：'],
    [Type.dividerField, undefined, '项目'],
    [7, 'x', ''],
  ]
  for (const [type, value, shown] of cases) {
    const { text } = await show({ type, dataSourceList: options }, { f: value }, { editFlag: 2 })
    await expect.poll(text, { message: `type ${type}` }).toBe(shown)
  }
})

test('a field is checked in every mode that lets it be filled in, and tells why when asked to', async () => {
  const { props, template, form, text } = await show({ type: Type.phoneField, required: 1 })
  expect([template.isValidate, text()]).toEqual([false, '项目：'])
  props.checkFlag = 1
  await expect.poll(text).toBe('项目： 请录入项目')
  await userEvent.fill(page.getByLabelText('项目'), '123')
  await expect.poll(() => template.isValidate).toBe(true)

  // The list may hold empty entries. '123' is filled in but is no phone number, so the message
  // changes from a missing value to a wrong one.
  template.checkFuncList = [null, ULMBaseUI.checkPhone]
  await expect.poll(text).toBe('项目： 请输入正确的项目')
  // The check for a missing value comes before the functions in the list.
  form.f = ''
  await expect.poll(text).toBe('项目： 请录入项目')
  // An empty value that is not required passes, although the phone check is still in the list.
  template.required = 0
  await expect.poll(() => template.isValidate).toBe(true)
  template.required = 1
  props.editFlag = 2
  await expect.poll(() => template.isValidate).toBe(true)
})

test('a field hidden by the mode is still required, one hidden by a rule is not', async () => {
  const onTemplateShow = vi.fn()
  // `addHidden` hides the field while `editFlag` is 0, yet the empty value keeps it invalid. Only
  // `isShow` set to false lifts the requirement.
  const field = { required: 1, addHidden: 1 }
  const { props, template, text } = await show(field, {}, { onTemplateShow })
  expect([template.isValidate, text()]).toEqual([false, ''])
  template.isShow = false
  await expect.poll(() => template.isValidate).toBe(true)
  template.isShow = true
  props.editFlag = 1
  await expect.poll(text).toBe('项目：')
  // Reported are the two changes of `isShow`, neither the mounting nor the change of `editFlag`.
  expect(onTemplateShow.mock.calls.map(([, isShown]) => isShown)).toEqual([false, true])
})

test('a rebuild that writes a verdict of its own is corrected', async () => {
  const { template } = await show({ required: 1 })
  // Overwrites the verdict from outside while the required value is still empty; the cell has to
  // set it back to false.
  template.isValidate = true
  await settled()
  expect(template.isValidate).toBe(false)
})

test('an incomplete card keeps its field invalid, whatever else is checked', async () => {
  const dataSourceList = [{ enName: 'name', name: '名称', type: Type.textField, required: 1 }]
  const { template, form } = await show(
    { type: Type.cardFormField, dataSourceList, required: 1 },
    { f: [{ _uuid: 'a' }] },
  )
  await expect.poll(() => template.isValidate).toBe(false)
  // Neither a complete second card nor dropping `required` makes up for the first card, whose name
  // is still missing.
  form.f.push({ _uuid: 'b', name: '灶具' })
  template.required = 0
  // The verdict is expected to stay as it is, so polling would succeed at once; the pending
  // updates must have run before it is read.
  await settled()
  expect(template.isValidate).toBe(false)
  form.f[0].name = '热水器'
  await expect.poll(() => template.isValidate).toBe(true)
})

test('devices fill a field; called off, they leave it as it was', async () => {
  type Done = (text: string) => void
  const cases: [Partial<TemplateField>, string, (answer: string) => unknown][] = [
    [
      { type: Type.scanField },
      '扫一扫',
      (answer) => vi.spyOn(ULMScan, 'doScan').mockImplementation((done) => done!(answer)),
    ],
    [
      { type: Type.nfcField },
      '读取标签',
      (answer) => vi.spyOn(ULMNFC, 'doScan').mockImplementation((done?: Done) => done!(answer)),
    ],
    [
      { type: Type.textareaField, voice: { on: true } },
      '语音输入',
      (answer) => vi.spyOn(ULMVoice, 'doVoiceToText').mockImplementation(async (_at, done) => done!(answer)),
    ],
  ]
  for (const [field, icon, answerWith] of cases) {
    const { form } = await show(field, { f: '原来的内容' })
    // An empty answer stands for a scan or a dictation that was called off.
    answerWith('')
    await tap(icon)
    expect(form.f).toBe('原来的内容')
    answerWith('123456')
    await tap(icon)
    expect(form.f).toBe('123456')
  }
})

test('a place is found with its point; a failure is told and changes nothing', async () => {
  const field = { type: Type.addressField, coordinateType: '2' }
  const { form } = await show(field, { f: '明湖苑3栋', f_lnglat: '1,2' })
  const locate = vi.spyOn(ULMLocation, 'getLocation')
  locate.mockImplementation((_ok, fail) => fail!())
  await tap('定位')
  await expect.element(page.getByText('获取地理位置信息失败')).toBeVisible()
  expect(form).toEqual({ f: '明湖苑3栋', f_lnglat: '1,2' })

  locate.mockImplementation((ok) => ok!(30, 120, '临江里1栋'))
  await tap('定位')
  expect(form.f).toBe('临江里1栋')
  // The callback gets latitude before longitude, but the form keeps longitude first. With this
  // `coordinateType` the point is also shifted, from 120 to about 120.0064 and from 30 to about
  // 30.0063.
  expect(form.f_lnglat).toMatch(/^120\.0064\d+,30\.0063\d+$/)

  // The address changes while the position is still being looked up. What was typed meanwhile wins
  // over the address that is found.
  locate.mockImplementation((ok) => {
    form.f = '边等边填的地址'
    ok!(30, 120, '临江里1栋')
  })
  await tap('定位')
  expect(form.f).toBe('边等边填的地址')
})

test('a position without an address is looked up; a place on the map takes no typed address away', async () => {
  // Read anew at every lookup: while it is set the geocoder reports 'complete', and once it is
  // undefined 'error'.
  let answer: object | undefined = { regeocode: { formattedAddress: '栖川市明湖路8号' } }
  class Geocoder {
    getAddress = (_point: unknown, done: any) => done(answer ? 'complete' : 'error', answer)
  }
  setMapStandIn(async () => Object.assign(plainMap, { Geocoder }))
  vi.spyOn(ULMLocation, 'getLocation').mockImplementation((ok) => ok!(30, 120, ''))
  const { form } = await show({ type: Type.addressField })
  await tap('定位')
  await expect.poll(() => form.f).toBe('栖川市明湖路8号')
  answer = undefined
  form.f = '明湖苑5栋101'
  await tap('定位')
  await expect.element(page.getByText('未获取到地址，请手动输入')).toBeVisible()
  // Cleared so that the point expected at the end can only come from the choice on the map.
  form.f_lnglat = ''
  await tap('地图选点')
  await tap('确定')
  await expect.poll(() => form).toEqual({ f: '明湖苑5栋101', f_lnglat: '120,30' })
})

test('an album whose common limit is used up takes no photo', async () => {
  const { props, element } = await show({ type: Type.photoField, fieldLength: -1 }, { f: [] })
  // Without this wait a missing input could just mean that the album is not drawn yet.
  await settled()
  expect(element.querySelector('input')).toBeNull()
  // As for texts, nothing is no limit.
  props.template.fieldLength = 0
  await until(() => element.querySelector('input'))
})

test('a recording is made, played and deleted', async () => {
  // Keeps the callback that ends the playback, so the test decides when the recording is over.
  let end = () => {}
  vi.spyOn(ULMVoice, 'doRecord').mockImplementation((_options, done) => done!('/a.mp3'))
  vi.spyOn(ULMVoice, 'doPlay').mockImplementation((_options, done) => void (end = done!))
  const { form, element } = await show({ type: Type.recordField })
  await tap('录音')
  expect(form.f).toBe('/a.mp3')
  await tap('播放录音')
  const playing = () => element.querySelectorAll('.is-playing').length
  await expect.poll(playing).toBe(1)
  end()
  await expect.poll(playing).toBe(0)
  await tap('删除录音')
  expect(form.f).toBe('')
})

test('who is to search depends on the field', async () => {
  const onSearchIconClick = vi.fn()
  const onSearchIconClick2 = vi.fn()
  const listeners = { onSearchIconClick, onSearchIconClick2 }
  const { form } = await show({ type: Type.scanField, searchUrl: '/find?no' }, {}, listeners)
  await tap('搜索')
  await expect.element(page.getByText('请输入项目')).toBeVisible()
  form.f = 'A1'
  await tap('搜索')
  // Exactly one call: the earlier tap, with the field still empty, only asked for input.
  expect(onSearchIconClick2.mock.calls).toEqual([[{ key: 'f', value: 'A1', url: '/find?no' }]])

  // A search field leaves the search to the host even when it is read only and has a `searchUrl`.
  // A search picker does the same instead of opening its own popup.
  const read = { type: Type.searchField, searchUrl: '/find' }
  for (const [field, editFlag] of [
    [read, 2],
    [{ type: Type.searchPickerField, dataSourceList: options }, 0],
  ]) {
    onSearchIconClick.mockClear()
    await show(field as Partial<TemplateField>, {}, { editFlag, ...listeners })
    await tap('搜索')
    expect(onSearchIconClick).toHaveBeenCalledOnce()
    expect(popup()).toBeNull()
  }
})

test('a call to a customer is noted when the record asks for it', async () => {
  const { element } = await show(
    { type: Type.phoneField, otherData: { businessId: 'B1', businessType: '3' } },
    { f: '13800000001' },
    { editFlag: 2 },
  )
  const link = element.querySelector('a')!
  expect(link.href).toBe('tel:13800000001')
  // Keeps the browser from following the `tel:` address; the click still reaches the cell's own
  // listeners.
  link.addEventListener('click', (event) => event.preventDefault())
  link.click()
  const notes = async () => {
    const calls: any[] = await (await fetch('/__simulator/calls')).json()
    return calls.filter(({ path }) => path.endsWith('/callPhoneFow/save')).map(({ params }) => params)
  }
  await expect.poll(notes).toMatchObject([{ userPhone: '13800000001', businessType: '3', businessId: 'B1' }])
})

test('rich text is drawn, and nothing in it runs', async () => {
  const notice = `<b>通知</b><img src="x" onerror="window.ran = 1"><script>window.ran = 1</script>
    <iframe src="javascript:parent.ran = 1"></iframe><a href="javascript:ran = 1">详情</a>
    <style>.tz-cell { display: none }</style><form action="https://example.com"><input name="password" /></form>${'<p>行</p>'.repeat(9)}`
  const { element } = await show({ type: Type.htmlField }, { f: notice })
  const bold = await until(() => element.querySelector('b'))
  expect(bold.textContent).toBe('通知')
  // The link may stay as text but loses its address. Styles are looked for only inside the rich
  // text.
  expect(element.querySelector('script, iframe, [onerror], [href], .folded-html style, form')).toBeNull()
  // Each script, handler and address in the notice would set `ran` on the window if it were
  // carried out.
  expect((window as any).ran).toBeUndefined()

  const height = () => element.querySelector<HTMLElement>('.tz-cell')!.offsetHeight
  const folded = height()
  await tap('展开')
  expect(height()).toBeGreaterThan(folded * 2)
})

test('a signature asks first, and opens for reading without asking', async () => {
  // Answers every request with no, so the signature must not open while the field can be filled
  // in.
  const beforeAction = vi.fn((answer: (agreed: boolean) => void) => answer(false))
  const field = { type: Type.signatureField, beforeAction }
  const { props } = await show(field)
  await tap('项目')
  expect(beforeAction).toHaveBeenCalledOnce()
  expect(popup()).toBeNull()
  props.editFlag = 2
  await settled()
  await tap('项目')
  await expect.poll(popup).not.toBeNull()
  // Still the one call from before: opening for reading did not ask again.
  expect(beforeAction).toHaveBeenCalledOnce()
})

test('a refusal to sign is kept with what was said about the visit', async () => {
  const field = { type: Type.signatureField, refuseFlag: true, evaluateDataSourceList: options }
  const { form, text } = await show(field)
  await tap('项目')
  await page.getByText('有隐患').click()
  await tap('拒绝签名')
  await expect.poll(text).toBe('项目 拒签|已评价')
  // A refusal is kept as the text 'false' in the field itself, and the chosen answer '2' under a
  // key of its own beside it.
  expect(form).toEqual({ f: 'false', f__evaluate: '2', f__rate: [], f__replace: false })
})
