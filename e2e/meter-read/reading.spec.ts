/*
 * Drives the reading form through the life of a reading: typing, checking, keeping a draft,
 * sending, and going on to another customer. A typical test opens a customer with openReading,
 * makes a request fail or its answer disappear, and compares what the server got with what the
 * form shows. A phone number can be typed in the form, among the facts of the household or in the
 * customer's data, and several tests settle which entry wins. Drafts are checked across reloads
 * and on a device that refuses to write. photoMustFlag is set where a reading is sent without a
 * photo.
 */
import type { Page } from '@playwright/test'
import { behave, calls, drawSignature, expect, happen, holdBack, login, test } from '../app'
import { openCustomers, openFacts, openReading } from './customers'

const DAY = 86_400_000

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const title = (page: Page, userName: string) => page.getByText(`[详情]${userName}`)
const reading = (page: Page) => page.getByLabel('本次抄表').filter({ visible: true })

/**
 * A screenshot of the page serves as the photo. The wait for the picture makes sure that the form
 * has taken it before the next step.
 */
async function photograph(page: Page) {
  const picture = { name: 'meter.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').last().setInputFiles(picture)
  await expect(page.getByAltText('照片', { exact: true }).last()).toBeVisible()
}

/**
 * One entry for each request, holding the readings of that request: [0][0] is the first meter of
 * the first try.
 */
const sent = async (page: Page) =>
  (await calls(page, '/meterread/mobile/record/batchProcess')).map(({ reqJsonArray }) =>
    JSON.parse(reqJsonArray),
  )

async function submit(page: Page) {
  await button(page, '提 交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
}

test('a reading is checked, sent with its photo, and the next customer is there', async ({ page }) => {
  await openReading(page, '邵一帆')
  await expect(title(page, '邵一帆')).toBeVisible()
  await reading(page).fill('5')
  await reading(page).blur()
  // The previous reading is 366, so 5 gives 5 - 366 = -361. The figure stays for now, but sending
  // it must be refused.
  await button(page, '否').tap()
  await expect(page.getByText('-361')).toBeVisible()
  await button(page, '提 交').tap()
  await expect(page.getByText('本次抄表不能小于上次抄表')).toBeVisible()

  await reading(page).fill('384')
  await reading(page).blur()
  await photograph(page)
  // Neither a double tap nor the phone's way back answers the question.
  await button(page, '下一户').dblclick()
  await expect(page.getByText('即将进入下一户，是否提交数据')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('即将进入下一户，是否提交数据')).toBeHidden()
  await expect(title(page, '邵一帆')).toBeVisible()
  await button(page, '下一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '叶知秋')).toBeVisible()
  // Exactly one request with one reading is allowed. The usage is 384 - 366 = 18.
  await expect
    .poll(() => sent(page))
    .toEqual([
      [
        expect.objectContaining({
          thisMeterNum: 384,
          usedQuantity: 18,
          thisReadCondition: '0',
          photoList: [{ photoKey: expect.anything(), photoUrl: expect.stringContaining('pictures') }],
        }),
      ],
    ])
})

const field = (page: Page, label: string) => page.getByLabel(label).filter({ visible: true }).last()
const close = (page: Page) => page.getByRole('button', { name: '关闭' }).filter({ visible: true }).tap()

/** Reads the next of a customer's meters that has no reading yet. */
async function readNext(page: Page, figures: Record<string, string>) {
  // A meter loses its 未录入 once it has figures, so the first match is the next one to read. Callers
  // close the popup before they call this again.
  await page.locator('button', { hasText: '未录入' }).first().tap()
  for (const [label, figure] of Object.entries(figures)) await field(page, label).fill(figure)
}

async function chooseCondition(page: Page, name: string) {
  await page.getByText('抄表情况', { exact: true }).filter({ visible: true }).last().tap()
  await page.getByText(name, { exact: true }).filter({ visible: true }).last().tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
}

/** A condition that asks for a work order. */
async function chooseFault(page: Page) {
  await chooseCondition(page, '表具故障')
  await field(page, '工单内容').fill('表不走')
  await button(page, '确 定').tap()
  await expect(button(page, '确 定')).toBeHidden()
}

async function sign(page: Page) {
  await page.getByText('签名', { exact: true }).tap()
  await drawSignature(page)
  await button(page, '自 签').tap()
  await expect(button(page, '自 签')).toBeHidden()
}

test('three meters go out with one signature and one work order, though the first try fails', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '许怀瑾')
  // This customer has three meters. The first two are also given what is left in the meter, the
  // third gets the fault.
  await readNext(page, { 本次抄表: '600', 表内余量: '28' })
  await close(page)
  await readNext(page, { 本次抄表: '2000', 表内余量: '28' })
  await close(page)

  await readNext(page, { 本次抄表: '1500' })
  await chooseFault(page)
  await close(page)
  await sign(page)

  await behave(page, { path: 'batchProcess', outcome: 'fail', message: '系统繁忙', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('记录提交失败,系统繁忙')).toBeVisible()
  // Going on sends the refused readings a second time. The work order must not go with them again,
  // hence the single turnWorkOrder request below.
  await button(page, '下一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '白鹿鸣')).toBeVisible()

  await expect.poll(() => calls(page, '/meterread/mobile/workOrder/turnWorkOrder')).toHaveLength(1)
  // The last request is the one that was accepted. All three readings must carry the same
  // signature, so the set of them has size 1.
  const entries = (await sent(page)).at(-1)
  expect(entries.map((one: any) => one.signatureType)).toEqual([0, 0, 0])
  expect(new Set(entries.map((one: any) => one.signature)).size).toBe(1)
  await button(page, '下一户').tap()
  await expect(page.getByText('未录入数据，是否进入下一户')).toBeVisible()
})

test('who keeps a work order keeps his reading, though the condition he chose brings its own', async ({
  page,
}) => {
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await chooseCondition(page, '表具故障')
  await field(page, '工单内容').fill('表不走')
  await button(page, '确 定').tap()
  await expect(button(page, '确 定')).toBeHidden()
  await chooseCondition(page, '零用量')
  // Refusing leaves the condition and the typed 384 as they were. Agreeing replaces the figure
  // with 366, the previous reading, for a usage of 0.
  await button(page, '否').tap()
  await expect(button(page, '抄表情况 表具故障')).toBeVisible()
  await expect(reading(page)).toHaveValue('384')
  await chooseCondition(page, '零用量')
  await button(page, '是').tap()
  await expect(reading(page)).toHaveValue('366')
})

test('what was typed is there after a restart that left no time for a draft, and gone when it is taken back', async ({
  page,
}) => {
  await openReading(page, '邵一帆')
  await expect(reading(page)).toBeVisible()
  // From here on no put to IndexedDB succeeds, so the figure after the reload must come from
  // somewhere else. The reload also restores put, as the change lives in the loaded page alone.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'AbortError')
    }
  })
  await reading(page).fill('390')
  await page.reload()
  await expect(reading(page)).toHaveValue('390')
  await page.getByText('返回').tap()
  await expect(reading(page)).toBeHidden()
  await openReading(page, '邵一帆')
  await expect(reading(page)).toHaveValue('390')
  // An emptied field takes the reading back. On return the form must treat the customer as not yet
  // read and show no complaint about a missing figure.
  await reading(page).fill('')
  await reading(page).blur()
  await button(page, '下一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '叶知秋')).toBeVisible()
  await button(page, '上一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '邵一帆')).toBeVisible()
  await expect(page.getByText('请录入本次抄表')).toBeHidden()
})

test('a figure that the device could not keep at first does not replace a later one', async ({ page }) => {
  await openReading(page, '邵一帆')
  await expect(reading(page)).toBeVisible()
  await page.evaluate(() => {
    const { prototype } = IDBObjectStore
    const { put } = prototype
    prototype.put = function (...given) {
      // Just the draft with 383 is refused; other writes go on to the original put, which needs
      // the store as its this.
      if (Number(given[0].recordList?.[0].thisMeterNum) === 383)
        throw new DOMException('', 'QuotaExceededError')
      return put.apply(this, given)
    }
  })
  await reading(page).fill('383')
  // The app has to take over 383 before it is replaced, or the failing write might never be tried.
  // The pattern accepts the figure as a number or as a string.
  await page.waitForFunction(() => /"thisMeterNum":"?383/.test(sessionStorage.getItem('pageList')!))
  await reading(page).fill('384')
  await button(page, '下一户').tap()
  // 取消 answers the question about sending, not the move: the next customer opens all the same.
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await expect(title(page, '叶知秋')).toBeVisible()
  await button(page, '上一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '邵一帆')).toBeVisible()
  await expect(reading(page)).toHaveValue('384')
})

/** The office corrects a customer's numbers. */
async function correctPhones(page: Page, userName: string, phones: Record<string, string>) {
  // Looks the customer up among the open ones, so his reading must not have been sent yet. The
  // request shows up in calls like those of the app.
  const { innerUserNo } = (await openCustomers(page)).find((one: any) => one.userName === userName)
  await page.request.post('/meterread/mobile/editUserMuliti', { form: { innerUserNo, ...phones } })
}

const typePhone: [string, (page: Page) => Promise<unknown>][] = [
  ['beside a reading', (page) => field(page, '手机号').fill('13911112222')],
  [
    'among the data of a customer without a network',
    async (page) => {
      // Sets the app's own idea of the network; requests made through page.request still reach the
      // server.
      await page.evaluate(() => window.ulmic.store.dispatch('ulmic/setOffline', true))
      await button(page, '用户信息').tap()
      await field(page, '手机号码').fill('13911112222')
      await button(page, '保 存').first().tap()
      await expect(page.getByText('保存成功')).toBeVisible()
      await close(page)
    },
  ],
]
for (const [where, type] of typePhone)
  test(`a phone number that was typed ${where} goes out with the reading, and no other`, async ({ page }) => {
    await happen(page, '抄表开关', { name: 'photoMustFlag' })
    await openReading(page, '邵一帆')
    await reading(page).fill('384')
    await type(page)
    await page.getByText('返回').tap()
    await expect(reading(page)).toBeHidden()
    // The office changes another number while the draft waits. The draft was made before that and
    // must not send the old one along.
    await correctPhones(page, '邵一帆', { contactPhone: '057188887777' })
    await login(page)
    await page.getByText('抄表提交', { exact: true }).tap()
    await expect(page.getByText('可提交1条', { exact: true })).toBeVisible()
    await button(page, '一键提交').tap()
    await expect(page.getByText('可提交0条', { exact: true })).toBeVisible()
    // The first call is the office's correction, the second comes from the app. It must carry the
    // mobile number without contactPhone, or the office's change would be overwritten.
    const [, own] = await calls(page, '/meterread/mobile/editUserMuliti')
    expect(own).toMatchObject({ mobile: '13911112222' })
    expect(own).not.toHaveProperty('contactPhone')
    await expect.poll(() => sent(page)).toMatchObject([[{ thisMeterNum: 384 }]])
  })

test('a number that was corrected elsewhere outlasts a reading that was kept before, and leaves it its time', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await button(page, '暂 存').tap()
  await expect(reading(page)).toBeHidden()
  await correctPhones(page, '邵一帆', { mobile: '13911113333' })
  const now = Date.now()
  // Three days pass between reading and sending. The check at the end allows one day, so a time
  // taken at sending, now + 3 * DAY, would fail.
  await page.clock.setSystemTime(now + 3 * DAY)
  await behave(page, { path: 'feeQuery', outcome: 'error', times: 1 })
  await openReading(page, '邵一帆')
  await expect(reading(page)).toHaveValue('384')
  await expect(field(page, '手机号')).toHaveValue('13911113333')
  // What he owes is not known either way.
  await button(page, '展开').tap()
  await page.getByRole('button', { name: /欠费信息/ }).tap()
  await expect(page.getByText('未查询到欠费信息').first()).toBeVisible()
  await submit(page)
  // This one call is the office's correction; the reader has typed no number, so the app must send
  // none.
  await expect.poll(() => calls(page, '/meterread/mobile/editUserMuliti')).toHaveLength(1)
  const [[{ meterreadTime }]] = await sent(page)
  expect(Date.parse(meterreadTime)).toBeLessThan(now + DAY)
})

test('a phone number that has gone out does not go again with a reading that was refused', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await field(page, '手机号').fill('13911112222')
  await reading(page).fill('384')
  await behave(page, { path: 'batchProcess', outcome: 'fail', message: '系统繁忙', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await submit(page)
  await expect.poll(() => calls(page, '/meterread/mobile/editUserMuliti')).toHaveLength(1)
})

for (const isEmptied of [false, true])
  test(`a phone number whose answer got lost is set back on the server, and never wiped there: ${isEmptied}`, async ({
    page,
  }) => {
    await happen(page, '抄表开关', { name: 'photoMustFlag' })
    await openReading(page, '邵一帆')
    // Waits for the number to be loaded; reading the field too early could give an empty value as
    // the one to put back.
    await expect(field(page, '手机号')).toHaveValue(/^1/)
    const before = await field(page, '手机号').inputValue()
    await field(page, '手机号').fill('13911112222')
    await reading(page).fill('384')
    // The server stores the new number while the app sees an error, so putting the old one back is
    // a change that has to be sent.
    await behave(page, { path: 'editUserMuliti', outcome: 'error', done: true, times: 1 })
    await button(page, '提 交').tap()
    await expect(page.getByText('更新用户信息失败')).toBeVisible()
    await field(page, '手机号').fill(isEmptied ? '' : before)
    await submit(page)
    const sent = await calls(page, '/meterread/mobile/editUserMuliti')
    // Put back: two requests, the new number and then the old one. Emptied: the first request
    // alone, because an empty field must not wipe the number on the server.
    expect(sent.map(({ mobile }) => mobile)).toEqual(['13911112222', ...(isEmptied ? [] : [before])])
  })

test('a phone number that is corrected among the facts replaces the one that was typed before', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await field(page, '手机号').fill('13911112222')
  await reading(page).fill('384')
  await openFacts(page)
  await field(page, '手机号').fill('13933334444')
  await button(page, '保存').tap()
  // Both the popup and the form have a field 手机号, and field takes the last visible one. The popup
  // has to be gone for the next check to see the form.
  await expect(button(page, '保存')).toBeHidden()
  await expect(field(page, '手机号')).toHaveValue('13933334444')
  await submit(page)
  // Saving the facts has already brought the number to the server, so the earlier one must not
  // follow with the reading.
  expect(await calls(page, '/meterread/mobile/editUserMuliti')).toHaveLength(0)
})

test('a reading waits neither for tags nor for reasons; both can be chosen once they have come', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  // Each holdBack keeps an answer waiting until the returned function is called. Both are set
  // before the form opens, so the reading is typed while the lists are missing.
  const bringReasons = await holdBack(page, 'getDictList')
  const bringTags = await holdBack(page, 'getUserTagList')
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await reading(page).blur()
  await Promise.all([bringReasons(), bringTags()])
  await button(page, '展开').tap()
  await page.getByRole('button', { name: /^未入户原因/ }).tap()
  await page.getByText('门禁不开').tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
  await button(page, '标记').tap()
  await expect(page.getByRole('checkbox', { name: '需预约' })).toBeVisible()
  await button(page, '取消').tap()
  await submit(page)
  await expect.poll(() => sent(page)).toMatchObject([[{ thisMeterNum: 384, notEnteredReason: '3' }]])
})

const typeInForm = (page: Page, phone: string) => field(page, '手机号').fill(phone)

/** Corrects a phone number among the facts. Their answer gets lost, whether they arrive or not. */
async function loseFacts(page: Page, phone: string, done: boolean) {
  await openFacts(page)
  await field(page, '手机号').fill(phone)
  await behave(page, { path: 'updateCollectionInfo', outcome: 'error', done, times: 1 })
  // This query could settle whether the facts arrived. It fails too, so the app is left in doubt.
  await behave(page, { path: 'queryCollectionInfo', outcome: 'error', times: 1 })
  await button(page, '保存').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await close(page)
  await expect(button(page, '保存')).toBeHidden()
}

/** The phone number that the server holds by now. */
async function phoneAmongFacts(page: Page) {
  // Takes the meter from the first update that went out, so the facts must have been saved at
  // least once. The server is then asked directly, not through the form.
  const [{ reqJson }] = await calls(page, '/meterread/mobile/record/updateCollectionInfo')
  const form = { meterId: JSON.parse(reqJson).meterId }
  const known = await page.request.post('/meterread/mobile/record/queryCollectionInfo', { form })
  return (await known.json()).result.mobile
}

async function saveFactsAgain(page: Page) {
  await openFacts(page)
  await button(page, '保存').tap()
  await expect(button(page, '保存')).toBeHidden()
}

// Each row names the case, tells whether the lost facts arrived, and lists the steps in order. A
// step gets the number at its own place: the first types 13911112222, the second 13933334444. As a
// third step saveFactsAgain gets none and needs none, since it saves what the popup holds.
for (const [typed, done, steps] of [
  ['among the facts, which have arrived', true, [typeInForm, loseFacts]],
  ['among the facts, which have not arrived', false, [typeInForm, loseFacts]],
  ['in the form, after facts that have arrived', true, [loseFacts, typeInForm]],
  ['in the form, after facts that have not arrived', false, [loseFacts, typeInForm]],
  ['in the form, before those facts are saved again', false, [loseFacts, typeInForm, saveFactsAgain]],
] as const) {
  test(`the phone number typed last wins: ${typed}`, async ({ page }) => {
    await happen(page, '抄表开关', { name: 'photoMustFlag' })
    await openReading(page, '邵一帆')
    await reading(page).fill('384')
    const phones = ['13911112222', '13933334444']
    for (const [at, step] of steps.entries()) await step(page, phones[at], done)
    await expect(field(page, '手机号')).toHaveValue('13933334444')
    await submit(page)
    expect(await phoneAmongFacts(page)).toBe('13933334444')
  })
}

test('a phone number that is refused among the facts leaves the one in the form', async ({ page }) => {
  await openReading(page, '邵一帆')
  await typeInForm(page, '13911112222')
  await openFacts(page)
  await field(page, '手机号').fill('13933334444')
  // A refusal differs from a lost answer: the app knows that the facts were not taken, so the
  // number in the form stays in force.
  await behave(page, { path: 'updateCollectionInfo', outcome: 'fail', message: '号码已被占用', times: 1 })
  await button(page, '保存').tap()
  await expect(page.getByText('号码已被占用')).toBeVisible()
  await close(page)
  await expect(button(page, '保存')).toBeHidden()
  await expect(field(page, '手机号')).toHaveValue('13911112222')
})

test('facts that arrived although their answer got lost outlast a correction of another number', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  // The server now holds 13933334444, but the app has seen no confirmation. Neither the correction
  // of 联系电话 nor the reading that follows may put an older mobile number over it.
  await loseFacts(page, '13933334444', true)
  await button(page, '用户信息').tap()
  await field(page, '联系电话').fill('057112345678')
  await button(page, '修 改').first().tap()
  await expect(page.getByText('修改成功')).toBeVisible()
  await close(page)
  await expect(button(page, '修 改').first()).toBeHidden()
  await submit(page)
  expect(await phoneAmongFacts(page)).toBe('13933334444')
})

test('a number that a former version has kept among the facts is still there', async ({ page }) => {
  await openReading(page, '邵一帆')
  await openFacts(page)
  await field(page, '手机号').fill('13911112222')
  await close(page)
  await expect(button(page, '保存')).toBeHidden()
  // It didn't note the number in the form.
  await page.addInitScript(() => {
    // Runs before the app's scripts in the reloaded page, so the app finds its state without
    // formPhone. The comma is cut together with the entry, which leaves valid JSON.
    const pages = sessionStorage.getItem('pageList') ?? ''
    sessionStorage.setItem('pageList', pages.replace(/"formPhone":"\d*",/, ''))
  })
  await page.reload()
  await openFacts(page)
  await expect(field(page, '手机号')).toHaveValue('13911112222')
})

test('after a reload the reader goes on with the customer whom he was reading', async ({ page }) => {
  await openReading(page, '邵一帆')
  // Moves away from the customer with whom the screen was opened; the reload must come back to the
  // new one, not to the index that openReading gave.
  await button(page, '下一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '叶知秋')).toBeVisible()
  await button(page, '展开').tap()
  await page.getByRole('button', { name: /欠费信息/ }).tap()
  await reading(page).fill('600')
  await page.reload()
  await expect(title(page, '叶知秋')).toBeVisible()
  await expect(reading(page)).toHaveValue('600')
  // Nothing that he doesn't see is left open for the way back to close first.
  await page.getByText('返回').tap()
  await expect(reading(page)).toBeHidden()
})

test('a reading whose answer got lost is not typed again, and a double tap asks once', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await happen(page, '抄表开关', { name: 'commitRecordConfirmFlag', value: 'true' })
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await reading(page).blur()
  await behave(page, { path: 'batchProcess', outcome: 'silent', done: true, times: 1 })
  // With the check failing as well, the first try ends in doubt. The second must find the stored
  // reading.
  await behave(page, { path: 'queryTaskRecordUserDetail', outcome: 'error', times: 1 })
  await button(page, '提 交').dblclick()
  // The form's button is 提 交 with a space, the dialog's is 提交 without; the exact match keeps them
  // apart. Two dialogs from the double tap would give two matches and make this tap throw.
  await button(page, '提交').tap()
  await expect(page.getByText('记录提交超时')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, '提 交').tap()
  await button(page, '提交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
})

test('a correction after a failed try brings nothing back that had gone out', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await chooseFault(page)
  await behave(page, { path: 'batchProcess', outcome: 'fail', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText(/记录提交失败/)).toBeVisible()
  // This correction comes after the work order has gone out and must not bring it back into the
  // draft.
  await page.getByText('更新', { exact: true }).first().tap()
  await expect(page.getByText('更新手机号成功')).toBeVisible()

  // As after the end of the app: only what the device holds.
  const restarted = await page.context().newPage()
  // A new page of the same context shares IndexedDB but starts with an empty sessionStorage of its
  // own, so the kept draft is what gets sent.
  await login(restarted)
  await restarted.getByText('抄表提交', { exact: true }).tap()
  await button(restarted, '一键提交').tap()
  await expect(restarted.getByText('可提交0条', { exact: true })).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/workOrder/turnWorkOrder')).toHaveLength(1)
})

test('a reading that arrived while the app was being closed is no draft any more', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  await reading(page).blur()
  await behave(page, { path: 'batchProcess', outcome: 'silent', done: true, times: 1 })
  await button(page, '提 交').tap()
  // The reload waits until the server has the request, or the reading might never arrive.
  await expect.poll(async () => (await sent(page)).length).toBe(1)
  await page.reload()
  await expect(page.getByText('已审核')).toBeVisible()
  await expect(button(page, '提 交')).toBeHidden()
})

test('a saved reading whose photo has no address yet is sent from a full device', async ({ page }) => {
  await openReading(page, '邵一帆')
  await reading(page).fill('384')
  // The upload fails once, so the draft is kept with a photo that has no address; sending has to
  // make up for it.
  await behave(page, { path: 'uploadCachePhoto', outcome: 'fail', times: 1 })
  await photograph(page)
  await button(page, '暂 存').tap()
  await expect(reading(page)).toBeHidden()
  await openReading(page, '邵一帆')
  await expect(reading(page)).toHaveValue('384')
  // From here on each put to IndexedDB fails as if the storage were full. Sending must not depend
  // on being able to save first.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
  })
  await submit(page)
})

test('tags that were all taken off without a network are taken off with the readings', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '顾南星')
  // Without done the change does not arrive, so the app must keep it and send it later with the
  // reading.
  await behave(page, { path: 'editUserTags', outcome: 'silent', times: 1 })
  await button(page, '标记').tap()
  await page.getByRole('checkbox', { name: '养狗' }).tap()
  await button(page, '确认').tap()
  await expect(page.getByText('网络异常，标记已暂存')).toBeVisible()
  await page.reload()
  await reading(page).fill('345')
  await field(page, '表内余额').fill('20')
  await expect(page.getByText('养狗')).toBeHidden()
  await submit(page)
  // Skips the first call, which got lost, and takes the one that went out with the reading.
  const [, sentAgain] = await calls(page, '/meterread/mobile/user/editUserTags')
  expect(sentAgain.tagIds).toBe('')
})

test('a tap out of the reading sends it, unless it brings a warning', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await happen(page, '抄表开关', { name: 'checkGasQuantityAbnormalOfflineFlag', value: 'true' })
  // The limit is 20: 390 - 366 = 24 brings the warning, 384 - 366 = 18 does not.
  await happen(page, '抄表开关', { name: 'checkGasQuantityFormula', value: '">20"' })
  await openReading(page, '邵一帆')
  await reading(page).fill('390')
  // There is no blur before this tap, so the tap itself takes the focus from the field. The
  // warning must stop the sending: the last check accepts a single request, the one with 384.
  await button(page, '提 交').tap()
  await expect(page.getByText('请核实用量')).toBeVisible()
  await reading(page).fill('384')
  await submit(page)
  await expect.poll(() => sent(page)).toMatchObject([[{ thisMeterNum: 384 }]])
})
