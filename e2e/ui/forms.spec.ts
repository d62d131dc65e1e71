import { type Page } from '@playwright/test'
import { behave, calls, expect, login, test } from '../app'

test.beforeEach(async ({ page }) => {
  await login(page)
  await page.goto('/#/labForm')
  await expect(page.getByLabel('用户编号')).toBeVisible()
})

/** A field that a tap opens, by its name and what it shows. */
const opener = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^(\\* )?${name}`) })

const confirmButton = (page: Page) => page.getByRole('button', { name: '确定' }).filter({ visible: true })

/** Opens the field's sheet; while its options are on their way a tap does nothing. */
async function openSheet(page: Page, name: string) {
  await expect(async () => {
    await opener(page, name).tap()
    await expect(confirmButton(page)).toBeVisible({ timeout: 1000 })
  }).toPass()
}

async function confirm(page: Page) {
  await confirmButton(page).tap()
  await expect(confirmButton(page)).toHaveCount(0)
}

/** Chooses options, level by level. */
async function choose(page: Page, name: string, ...options: string[]) {
  await openSheet(page, name)
  for (const option of options) {
    await page.getByRole('listitem').filter({ hasText: option, visible: true }).tap()
  }
  await confirm(page)
  await expect(opener(page, name)).toContainText(options[options.length - 1])
}

const submission = async (page: Page) =>
  JSON.parse((await page.locator('[data-panel=提交内容]').textContent()) ?? '')

test('a filled form is sent, opened again and sent again unchanged', async ({ page }) => {
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('请完善表单')).toBeVisible()
  await expect(page.getByText('请录入用户姓名')).toBeVisible()

  await page.getByLabel('用户编号').fill('10024')
  await page.getByRole('button', { name: '搜索' }).first().tap()
  await expect(page.getByLabel('用户姓名')).toHaveValue('许怀瑾')
  await page.getByLabel('银行卡号').fill('6222021234567890123')
  await page.getByLabel('表读数').fill('0012.345')
  await expect(page.getByLabel('表读数')).toHaveValue('12.34')

  await page.getByText('有隐患').tap()
  await openSheet(page, '隐患')
  await page.getByText('软管', { exact: true }).tap()
  await page.getByText('软管老化').tap()
  await page.getByText('私接三通').tap()
  await confirm(page)
  await expect(opener(page, '隐患')).toContainText('软管老化|私接三通')
  await openSheet(page, '整改期限')
  await confirm(page)
  await page.getByText('管道', { exact: true }).tap()

  await choose(page, '所在楼栋', '明湖苑', '3栋', '2单元')
  await choose(page, '受理班组', '抢修组')
  await choose(page, '受理人员', '苏晚晴')

  const picture = { name: '表具.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').setInputFiles(picture)
  await page.getByLabel('名称').fill('双眼灶')
  await page.getByRole('button', { name: '新增' }).tap()
  await choose(page, '材料', '自闭阀')
  await page.getByLabel('数量').fill('2')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByRole('cell', { name: '自闭阀' })).toBeVisible()

  await expect(async () => expect((await submission(page)).photos[0].photoUrl).toBeTruthy()).toPass()
  const sent = await submission(page)
  expect(sent).toMatchObject({
    customerNo: '10024',
    cardNo: '6222021234567890123',
    reading: 12.34,
    dangers: 'D21|D23',
    area: 'A22',
    acceptPersonId: 'P4',
    parts: [{ partId: 'M2', count: 2 }],
  })
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('已提交')).toBeVisible()

  await page.getByRole('button', { name: '重新打开' }).tap()
  await expect(opener(page, '受理人员')).toContainText('苏晚晴')
  await expect(async () => await expect.poll(() => submission(page)).toEqual(sent)).toPass()
})

test('fields follow one another: shown, filled and offered anew', async ({ page }) => {
  await page.getByText('无法入户').tap()
  await page.getByLabel('未入户原因').fill('家中无人')
  await page.getByText('合格', { exact: true }).tap()
  await expect(page.getByLabel('未入户原因')).toBeHidden()
  expect((await submission(page)).reason).toBe('')
  await page.getByText('无法入户').tap()
  await expect(page.getByLabel('未入户原因')).toHaveValue('家中无人')

  await choose(page, '用气类型', '商业')
  await expect(page.getByLabel('月用气量')).toHaveValue('300')

  await choose(page, '受理班组', '抢修组')
  await choose(page, '受理人员', '高野')
  await choose(page, '受理班组', '安检一组')
  await expect(opener(page, '受理人员')).not.toContainText('高野')
  await choose(page, '受理人员', '何守田')

  await page.getByRole('button', { name: '查询' }).tap()
  const popup = page.getByRole('dialog').filter({ visible: true })
  await page.goBack()
  await expect(popup).toHaveCount(0)
  await page.getByRole('button', { name: '查询' }).tap()
  await popup.getByLabel('姓名').fill('罗')
  await popup.getByRole('button', { name: '搜索' }).tap()
  await popup.getByRole('button', { name: '回填' }).tap()
  await expect(page.getByLabel('用户姓名')).toHaveValue('罗青禾')
})

test('a form whose options can’t be had keeps what was stored, and offers them later', async ({
  page: first,
  context,
}) => {
  let page = first
  /** A page of its own has no form to go on with. */
  const openAnew = async () => {
    page = await context.newPage()
    await page.goto('/#/labForm')
  }
  await choose(page, '受理班组', '抢修组')
  await choose(page, '受理人员', '高野')
  const { acceptGroupId, acceptPersonId } = await submission(page)
  await page.request.post('/lab/form/save', { data: { record: { acceptGroupId, acceptPersonId } } })

  await behave(page, { path: '/lab/groups', outcome: 'error' })
  await behave(page, { path: '/lab/persons', outcome: 'error' })
  await openAnew()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await expect.poll(() => submission(page)).toMatchObject({ acceptGroupId, acceptPersonId })

  await behave(page)
  await openAnew()
  await expect(opener(page, '受理人员')).toContainText('高野')
  expect((await calls(page, '/lab/persons')).pop()).toMatchObject({ acceptGroupId })
})

test('a link in a rich text leads out and back to the form as it was typed', async ({ page, context }) => {
  await context.route('https://safety.example/**', (route) =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: '<h1>用气须知</h1>' }),
  )
  const notice = '<a href="https://safety.example/notice">用气须知</a>'
  await page.request.post('/lab/form/save', { data: { record: { notice } } })
  await page.getByRole('button', { name: '重新打开' }).tap()
  await expect(page.getByRole('link', { name: '用气须知' })).toBeVisible()
  await page.getByLabel('用户编号').fill('10077')
  await page.getByRole('link', { name: '用气须知' }).tap()
  await expect(page.getByRole('heading', { name: '用气须知' })).toBeVisible()
  await page.goBack()
  await expect(page.getByLabel('用户编号')).toHaveValue('10077')
})
