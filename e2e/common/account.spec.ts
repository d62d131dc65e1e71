/*
 * Runs journeys through the settings: changing a password, logging out, uploading what the device
 * holds and sending feedback. Each test logs in and opens the settings through the same helper,
 * then works on simulated servers of its own. Failures are switched on with behave and end with a
 * call without an outcome. Where the screen alone proves too little, calls tells what has reached
 * the servers.
 */
import { behave, calls, engineer, enter, expect, login, test } from '../app'
import type { Page } from '@playwright/test'

/**
 * The label must match exactly, because 新密码 is also a part of 确认新密码 and would find two fields.
 */
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })

async function openSettings(page: Page) {
  await login(page)
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText('设置').tap()
  await expect(page.getByText('版本更新')).toBeVisible()
}

test('a password is changed once the old one is right, and counts from then on', async ({ page }) => {
  await openSettings(page)
  await page.getByText('修改密码').tap()
  const [old, fresh] = [field(page, '原密码'), field(page, '新密码')]
  // Filled before the new password, so that leaving that field has something to compare with.
  await field(page, '确认新密码').fill('qichuan-9')
  await fresh.fill('short')
  await fresh.blur()
  await expect(page.getByText('两次密码输入不一致')).toBeVisible()
  await old.fill('wrong')
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('密码最少六位以上')).toBeVisible()

  const place = () => page.getByRole('button', { name: '提交' }).boundingBox()
  const before = await place()
  await fresh.fill('qichuan-9')
  await fresh.blur()
  await expect(page.getByText('两次密码输入不一致')).toBeHidden()
  // Who taps it straight from the field meets it where he saw it.
  expect(await place()).toEqual(before)
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('原密码错误')).toBeVisible()
  // A wrong old password must not cost the user the new one he has typed.
  await expect(fresh).toHaveValue('qichuan-9')

  await old.fill('qichuan-1')
  // The button has to be done with the refused try before it is tapped again.
  await expect(page.getByRole('button', { name: '提交' })).not.toHaveClass(/loading/)
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('修改密码成功~')).toBeVisible()
  await expect(page.getByText('版本更新')).toBeVisible()
  // Three taps but two calls: the password of five characters was turned away before anything was
  // sent, the wrong old one was refused by the server, and the last try went through.
  await expect.poll(() => calls(page, '/tolvar/user/uptPwd')).toHaveLength(2)

  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByText('确认退出').tap()
  // This still logs in with the old password, so the refusal proves that the change counts.
  await enter(page)
  await expect(page.getByText('帐号或密码错误')).toBeVisible()
})

test('passwords typed when the login ends are not kept on the device', async ({ page }) => {
  await openSettings(page)
  await page.getByText('修改密码').tap()
  for (const label of ['原密码', '新密码', '确认新密码']) await field(page, label).fill('secret-7')
  await behave(page, { outcome: 'expired' })
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  // Both storages are joined into one text, so the password is found under whatever key it might
  // have been kept.
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage, ...localStorage }))).not.toContain(
    'secret-7',
  )

  await behave(page)
  await enter(page)
  await expect(page.getByText('确认新密码')).toBeVisible()
  // The try that the expired login cut short must not leave the button loading.
  await expect(page.getByRole('button', { name: '提交' })).not.toHaveClass(/loading/)
})

test('after a log-out another user finds a home of his own', async ({ page }) => {
  await openSettings(page)
  // The second tap must not close what the first one opened.
  await page.getByRole('button', { name: '退出登录' }).dblclick({ delay: 30 })
  await page.getByText('我再考虑').tap()
  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByText('确认退出').tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  // Drops what the page holds in memory, so that only what is left on the device could still show
  // the first user.
  await page.reload()

  await enter(page, engineer)
  await expect(page.getByRole('heading', { name: '管网巡检' })).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('tab', { name: '我的' }).tap()
  await expect(page.getByText('周雨桐')).toBeVisible()
  await expect(page.getByText('林小舟')).toHaveCount(0)
})

test('five taps on the version show the upload of what the device holds', async ({ page }) => {
  await openSettings(page)
  const upload = page.getByText('上传本地暂存数据')
  for (let tap = 0; tap < 4; tap++) await page.getByText('版本更新').tap()
  await expect(upload).toHaveCount(0)
  await page.getByText('版本更新').tap()
  await upload.tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('本地数据已上传，请联系开发人员进行数据校验')).toBeVisible()
  await expect.poll(() => calls(page, '/tolvar/common/file/appLog')).toMatchObject([{ productCode: 'P02' }])
})

test('feedback goes out with its photos, whatever had to be tried again', async ({ page }) => {
  await openSettings(page)
  await page.getByText('意见反馈').tap()
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('请输入必填信息！')).toBeVisible()

  await page.getByText('产品').tap()
  await page.getByText('抄表', { exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  // The spaces at both ends don't count: of the 11 characters typed, 4 + 1 + 4 = 9 are counted,
  // and the content is sent without them too.
  await page.getByPlaceholder('请填写200字以内的问题描述').fill(' 抄表列表 滑动卡顿 ')
  await expect(page.getByText('9/200')).toBeVisible()
  const photo = { name: 'screen.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await behave(page, { path: 'uploadCachePhoto', outcome: 'error' })
  await page.locator('input[type=file]').setInputFiles(photo)
  // The photo counts as chosen although its upload fails; the feedback then has to wait for it.
  await expect(page.getByText('1/4')).toBeVisible()
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('图片上传未完成，请稍后重试')).toBeVisible()
  expect(await calls(page, '/tolvar/feeback/put')).toEqual([])

  await behave(page)
  await page.getByRole('button', { name: '提交' }).dblclick()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(page.getByText('0/200')).toBeVisible()
  await expect(page.getByText('0/4')).toBeVisible()
  const sent = await calls(page, '/tolvar/feeback/put')
  // The second of the two quick taps must not send the feedback again.
  expect(sent).toHaveLength(1)
  // The picture travels in a call of its own; the feedback carries only its address and leaves the
  // data empty.
  expect(JSON.parse(sent[0].reqJson)).toMatchObject({
    productCode: 'P0203',
    content: '抄表列表 滑动卡顿',
    photoList: [{ photoUrl: expect.stringMatching(/pictures/), data: '' }],
  })
})
