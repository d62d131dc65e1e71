/*
 * Describes two readings whose remark is corrected after sending, one inside a plan and one
 * outside all plans, and hands both to corrections. Each case gives the steps to enter and send,
 * the request paths, the message expected while the outcome is unknown, the late correction and
 * the closing check. Both correct the same remark but use different request paths.
 */
import type { Page } from '@playwright/test'
import { expect, happen, login } from '../app'
import { corrections } from '../corrections'
import { openReading } from './customers'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Several fields can carry one label, so the last visible one is taken.
 */
const field = (page: Page, label: string) => page.getByLabel(label).filter({ visible: true }).last()
const submit = (page: Page) => button(page, '提 交').tap()

async function read(page: Page) {
  // No photo is attached here; the switch is set before the form opens.
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await field(page, '本次抄表').fill('384')
  await field(page, '本次抄表').blur()
}

corrections({
  'the remark of a reading': {
    enter: read,
    send: submit,
    sending: 'batchProcess',
    asking: 'queryTaskRecordUserDetail',
    unknown: '记录提交超时',
    correct: (page) => field(page, '抄表备注').fill('表前阀门漏气'),
    async ends(page) {
      await expect(page.getByText('之后的修改未提交')).toBeVisible()
      // Also by the next day, when the device has only its draft.
      await login(page)
      // The draft counts as not submittable, yet its form must open with the corrected remark.
      await page.getByText('抄表提交', { exact: true }).tap()
      await page.getByText('不可提交1条').tap()
      await page.getByText('过期数据').tap()
      await expect(field(page, '抄表备注')).toHaveValue('表前阀门漏气')
    },
  },

  'the remark of a reading outside all plans': {
    async enter(page) {
      await happen(page, '抄表开关', { name: 'photoMustFlag' })
      await login(page)
      await page.getByText('抄表补录', { exact: true }).tap()
      await page.getByText('邵一帆').first().tap()
      await field(page, '本次抄表').fill('390')
      await field(page, '本次抄表').blur()
    },
    send: submit,
    sending: 'supplementProcess',
    asking: 'supplementRecordList',
    unknown: '记录提交超时',
    correct: (page) => field(page, '抄表备注').fill('表前阀门漏气'),
    ends: (page) => expect(page.getByText('之后的修改未提交')).toBeVisible(),
  },
})
