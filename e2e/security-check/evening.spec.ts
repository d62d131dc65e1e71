/*
 * Plays visits to households and then looks at what SCCacheList makes of the drafts they left
 * behind. The tests prepare the server's answers first, open SCTaskRecord, touch or fill
 * something, and leave by going back, by a crash or after a failed submission. What counts as
 * inspected shows in the tabs of the list, which tell submittable from unsubmittable drafts, or in
 * the recordProcess calls that one tap sets off. The last tests are generated from a table of
 * fields that already hold a figure.
 */
import type { Page } from '@playwright/test'
import { behave, calls, crash, expect, openScreen, test } from '../app'

test.use({ geolocation: { latitude: 30.28, longitude: 120 }, permissions: ['geolocation'] })

const METERS = 'meterBalanceQuantity/show'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Answering the notice about it keeps a draft, and is no inspection. */
const silent = {
  showLongtimeNoCommunicationOperationFlag: true,
  safeMeterLongtimeNoCommunicationOperationRecordDto: { lastMeterReadTime: '2026-01-01 08:00:00' },
}

test('with one tap goes out what was inspected, also after the app has ended, and nothing else', async ({
  page,
}) => {
  await behave(page, { path: 'record/detail', result: silent })
  // Two ids let 下一户 lead from one to the other: 70024 gets the notice answered and nothing more,
  // 70025 gets a remark as well.
  const params = { currentIndex: 0, taskRecordIdList: ['70024', '70025'], total: 2 }
  await openScreen(page, 'SCTaskRecord', params)
  await button(page, '暂未操作').tap()
  await expect(button(page, '暂未操作')).toBeHidden()
  await button(page, '下一户').tap()
  await button(page, '取消').tap()
  await expect(page.getByText('杜若')).toBeVisible()
  await button(page, '暂未操作').tap()
  await page.getByPlaceholder('请输入备注').fill('用气正常')

  // The remark is the last thing done before the crash. From here on the page that crash returns
  // has to be used.
  const next = await crash(page)
  await openScreen(next, 'SCCacheList')
  await expect(next.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
  await button(next, '一键提交').tap()
  await button(next, '是').tap()
  await expect(next.locator('.van-toast').getByText('提交成功')).toBeVisible()
  const sent = await calls(next, '/safecheck/mobile/recordProcess')
  // The full list is compared, so a submitted 70024 would fail the test as surely as a missing
  // 70025.
  expect(sent.map(({ reqJson }) => JSON.parse(reqJson).taskRecordId)).toEqual(['70025'])
})

test('a household without findings whose sending got no answer goes out in the evening, once', async ({
  page,
}) => {
  await openScreen(page, 'SCTaskRecord', { currentIndex: 0, taskRecordIdList: ['70025'] })
  await expect(page.getByText('杜若')).toBeVisible()
  await behave(page, { path: 'recordProcess', outcome: 'error', done: true, times: 1 })
  // The detail request fails once as well, and the inspector is told of a timeout. Later calls are
  // answered again, which the evening's submission needs.
  await behave(page, { path: 'record/detail', outcome: 'error', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('记录提交超时')).toBeVisible()
  await page.getByText('返回').tap()
  await expect(page.getByText('杜若')).toBeHidden()

  await openScreen(page, 'SCCacheList')
  await button(page, '一键提交').tap()
  await button(page, '是').tap()
  await expect(page.locator('.van-toast').getByText('提交成功')).toBeVisible()
  // One call in all, counting the try on the screen and the evening together.
  await expect.poll(() => calls(page, '/safecheck/mobile/recordProcess')).toHaveLength(1)
})

test('a household in which only the meters were read goes out in the evening, one whose figures were taken back does not', async ({
  page,
}) => {
  await behave(page, { path: 'record/detail', result: silent })
  await openScreen(page, 'SCTaskRecord', { currentIndex: 0, taskRecordIdList: ['70024', '70025'], total: 2 })
  await button(page, '暂未操作').tap()
  await button(page, '表具核算').tap()
  // A figure typed and then emptied leaves this household with nothing but the answered notice.
  for (const figure of ['512', '']) await page.getByLabel('字轮数').first().fill(figure)
  await page.goBack()
  await button(page, '下一户').tap()
  await button(page, '取消').tap()
  await expect(page.getByText('杜若')).toBeVisible()
  await button(page, '表具核算').tap()
  // The same 512 in the three fields gives the imbalance of 0.00 expected below.
  for (const name of ['表端余额', '字轮数', '液晶数']) await page.getByLabel(name).fill('512')
  const imbalance = page.locator('.tz-cell', { hasText: '差额' })
  await expect(imbalance).toContainText('0.00')
  await button(page, '刷新').tap()
  // Two openings of 表具核算 and one refresh make three requests. Waiting for the third keeps the next
  // check from passing before the refresh has even been asked for.
  await expect.poll(() => calls(page, `/safecheck/mobile/${METERS}`)).toHaveLength(3)
  await expect(imbalance).toContainText('0.00')
  await page.goBack()
  await page.getByText('返回').tap()

  await openScreen(page, 'SCCacheList')
  // The name has to be exact, because 不可提交1条 contains 可提交1条 and would match too.
  await expect(page.getByRole('tab', { name: '可提交1条', exact: true })).toBeVisible()
  await expect(page.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
})

/** Fields that hold 312 before the inspector comes: the way to each, and what its server answers. */
const numbers = {
  使用年限: {
    // Its section opens by itself, since it holds something.
    open: (page: Page) => page.getByRole('button', { name: '信息采集' }).tap(),
    path: 'record/detail',
    values: { deviceCollectionRecordList: [{ collectionId: '2204', sortNo: 0, collectionValue: '312' }] },
  },
  字轮数: {
    open: (page: Page) => button(page, '表具核算').tap(),
    path: METERS,
    values: { meterBigType: 4, wordWheelQuantity: 312 },
  },
  液晶累积量: {
    async open(page: Page) {
      await button(page, '更多').tap()
      await page.getByText('流量计登记').tap()
    },
    path: 'flowMeterListQuery',
    values: { inspectionInfoThisTime: { lcdTotal: '312' } },
  },
}

// The key serves twice, as the label by which the field is found and as part of the test's title.
for (const [name, { open, path, values }] of Object.entries(numbers)) {
  test(`a household goes out in the evening once ${name} is typed, not when it was only tapped`, async ({
    page,
  }) => {
    await behave(page, { path: 'record/detail', result: silent })
    // Lays the figures over the server's own answer. A list has each of its entries changed; a
    // single object has no map, so the optional call gives undefined and the object itself is
    // changed.
    await page.route(`**/${path}`, async (route) => {
      const { result, ...rest } = await (await route.fetch()).json()
      const change = (one: object) => ({ ...one, ...values })
      await route.fulfill({ json: { ...rest, result: result.map?.(change) ?? change(result) } })
    })
    // Without figures the visit answers the notice, which keeps a draft, and merely taps the
    // field. With figures it types them one after another; visit('400', '312') ends on the figure
    // that was there before.
    const visit = async (...figures: string[]) => {
      await openScreen(page, 'SCTaskRecord', { currentIndex: 0, taskRecordIdList: ['70024'] })
      if (!figures.length) await button(page, '暂未操作').tap()
      await open(page)
      const field = page.getByLabel(name).first()
      // The field must show 312 before it is tapped, since the test is about a figure that was
      // there already.
      await expect(field).toHaveValue('312')
      await field.tap()
      for (const figure of figures) {
        await field.fill(figure)
        // Leaving the field after each figure makes them separate entries.
        await field.blur()
      }
      await page.goBack()
      await expect(field).toBeHidden()
      await page.getByText('返回').tap()
      await expect(button(page, '提 交')).toBeHidden()
      await openScreen(page, 'SCCacheList')
    }
    await visit()
    await expect(page.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
    if (path === METERS) {
      // Typing 400 and then 312 again ends where the meter began, so the household stays
      // unsubmittable.
      await visit('400', '312')
      await expect(page.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
    }
    await visit('400')
    await expect(page.getByRole('tab', { name: '可提交1条', exact: true })).toBeVisible()
  })
}
