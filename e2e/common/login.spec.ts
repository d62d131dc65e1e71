/*
 * Covers logging in by phone code and by password, and what happens to the screen when a login
 * expires. Expiry is provoked by a rule that lets a request answer as expired; the rule is taken
 * back before anybody logs in again. Two tests then continue as a different user and check that
 * nothing of the first one is left, neither messages nor a typed draft.
 */
import { behave, engineer, enter, expect, login, test } from '../app'

test('a user logs in by a code that was sent to the phone', async ({ page }) => {
  await page.goto('/')
  // Ten digits are one too few, so the number is refused before a code is sent.
  await page.getByPlaceholder('请输入手机号码').fill('1380000000')
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByText('手机号不正确')).toBeVisible()

  await page.getByPlaceholder('请输入手机号码').fill('13800000001')
  // A code is typed although none was requested, which the login refuses. The text stays in its
  // field, so after the request below the same code is used without typing it again.
  await page.getByPlaceholder('请输入验证码').fill('123456')
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await expect(page.getByText('请获取验证码')).toBeVisible()

  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByRole('button', { name: /\d+秒后可重试/ })).toBeVisible()
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await expect(page.getByText('栖川燃气')).toBeVisible()
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
})

test('a wrong password is told and can be put right', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByPlaceholder('请输入帐号').fill('linxz')
  await page.getByPlaceholder('请输入密码').fill('wrong')
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await expect(page.getByText('帐号或密码错误')).toBeVisible()
  // The refusal keeps the account name, so only the password has to be put right.
  await expect(page.getByPlaceholder('请输入帐号')).toHaveValue('linxz')

  await enter(page)
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
})

test('an expired login opens the login, and the same user goes on where he was', async ({ page }) => {
  await login(page)
  await expect(page.getByText('今日高温，户外作业请错峰')).toBeVisible()
  await page.getByRole('tab', { name: '我的' }).tap()
  await expect(page.getByText('林小舟')).toBeVisible()

  // The home screen asks for messages when it is opened, so tapping its tab is what meets the
  // expired login.
  await behave(page, { path: 'message/front/list', outcome: 'expired' })
  await page.getByRole('tab', { name: '首页' }).tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  // Taking the rule back has to come before the login, or the home screen would run into the
  // expiry again.
  await behave(page)
  await enter(page)
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
  await expect(page).toHaveURL(/coHome$/)
})

test('a second user on the same phone sees nothing of the first', async ({ page }) => {
  await login(page)
  await expect(page.getByText('明湖苑3栋有新的安检任务')).toBeVisible()
  await page.getByRole('tab', { name: '我的' }).tap()
  await expect(page.getByText('林小舟')).toBeVisible()
  await behave(page, { path: 'message/front/list', outcome: 'expired' })
  await page.getByRole('tab', { name: '首页' }).tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  await behave(page)
  // The home page data is held up for 1.5 seconds so that there is a time in which leftovers of
  // the first user would show. With an instant answer they could be replaced before the checks
  // look.
  await behave(page, { delay: 1500, path: '/tolvar/homepage' })
  await enter(page, engineer)
  await expect(page).toHaveURL(/coHome$/)
  await expect(page.getByText('入户安检')).toHaveCount(0)
  await expect(page.getByRole('heading', { name: '管网巡检' })).toBeVisible()
  await expect(page.getByText('今日巡检路线已下发')).toBeVisible()
  await expect(page.getByText('明湖苑3栋有新的安检任务')).toHaveCount(0)

  await expect(page.getByText('您的账号密码已连续使用超过120天')).toBeVisible()
  // The notice about the old password is dismissed before the rest of the home screen is looked
  // at.
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('移动工单暂未开通').first()).toBeVisible()
})

test('a reload right after another user’s login leads to nothing that the first one typed', async ({
  page,
}) => {
  await login(page)
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText('设置').tap()
  await page.getByText('意见反馈').tap()
  await page.getByText('产品').tap()
  await page.getByText('抄表', { exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByPlaceholder('请填写200字以内的问题描述').fill('林小舟的草稿')
  // The draft is typed first and sent into an expired login, so it is still unsent when the second
  // user arrives.
  await behave(page, { outcome: 'expired' })
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  await behave(page)
  // Reloads the page at the earliest moment after the second login. The timer looks every 5 ms
  // whether opId differs from the first user's; as soon as it does, it stops itself and reloads,
  // while the app may still be busy with the change of user.
  await page.evaluate(() => {
    const former = localStorage.getItem('opId')
    const timer = setInterval(() => {
      if (localStorage.getItem('opId') === former) return
      clearInterval(timer)
      location.reload()
    }, 5)
  })
  // The wait has to start before the login that sets off the reload, or the load event could pass
  // unnoticed.
  const reloaded = page.waitForEvent('load')
  await enter(page, engineer)
  await reloaded
  // The reload leads back to the login, so the second user enters again and must land on his own
  // home screen.
  await enter(page, engineer)
  await expect(page.getByRole('heading', { name: '管网巡检' })).toBeVisible()
})
