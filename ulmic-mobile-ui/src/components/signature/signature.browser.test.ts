/*
 * Checks the signature pad with real strokes on its canvas, and the data of the contract on its
 * own. `show` mounts the pad at a fixed size with spies for its events, `write` draws through
 * given points, and `ink` counts the dark dots, so a drawing can be compared before and after a
 * failure or a turn. `behave` makes the simulated server fail uploads, and the hook after each
 * test posts an empty order.
 */
import { mountKit, settled, until } from '#testing/kit'
import { afterEach, expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { contractInfo } from './contract'
import signature from './index.vue'

const config = { UploadCacheImageApi: '/tolvar/common/file/uploadCachePhoto' }
const behave = (behaviour: object) =>
  fetch('/__simulator/behave', { method: 'POST', body: JSON.stringify(behaviour) })

async function show(props: Record<string, any> = {}, width = 375) {
  const events = { onSumbit: vi.fn(), onRefuse: vi.fn(), onClosePop: vi.fn() }
  const mounted = await mountKit(signature, { value: {}, ...events, ...props }, { config })
  // The strokes use fixed coordinates, so the pad needs a known size; `flex: none` keeps the
  // surrounding layout from stretching or shrinking it.
  Object.assign(mounted.element.style, { height: '600px', flex: 'none', width: `${width}px` })
  await settled(50)
  return { ...mounted, ...events }
}

const canvas = () => document.querySelector<HTMLCanvasElement>('.tz-signature-canvas')!

/** One stroke by finger, through points within the drawing area. */
function write(...points: [number, number][]) {
  // The points count from the canvas corner, while pointer events want window coordinates.
  const { left, top } = canvas().getBoundingClientRect()
  points.forEach(([x, y], index) => {
    const name = index === 0 ? 'pointerdown' : 'pointermove'
    canvas().dispatchEvent(
      new PointerEvent(name, { pointerId: 1, clientX: left + x, clientY: top + y, bubbles: true }),
    )
  })
  canvas().dispatchEvent(new PointerEvent('pointerup', { pointerId: 1, bubbles: true }))
}

/** How much of the picture is ink, in dots. */
function ink() {
  const { width, height } = canvas()
  const { data } = canvas().getContext('2d')!.getImageData(0, 0, width, height)
  let dots = 0
  // Four bytes make a dot and only the red one is looked at. A transparent dot reads 0 there and
  // would count as ink, so this relies on the pad having a light background.
  for (let at = 0; at < data.length; at += 4) if (data[at] < 128) dots++
  return dots
}

afterEach(() => behave({}))

test('a customer signs: the drawing is uploaded and reported with his judgement', async () => {
  // `dataKey` names the keys under which `value` holds the three parts. The stored 'false' is a
  // refusal and no picture, so the pad opens empty and the first tap is answered with 未签名.
  const { onSumbit } = await show({
    proxyFlag: true,
    otherData: { photoType: 9 },
    dataKey: { signature: 'sign', evaluate: 'sign__evaluate', rate: 'sign__rate' },
    value: { sign: 'false', sign__evaluate: '1', sign__rate: [{ key: 'a', rate: 4, text: '态度' }] },
    rateDataSourceList: [{ label: '态度', value: 'a' }],
  })
  await page.getByText('代 签').click()
  await expect.element(page.getByText('未签名')).toBeVisible()
  write([20, 20], [120, 90], [200, 30])
  await page.getByText('代 签').click()
  await until(() => onSumbit.mock.calls.length)
  const [photo, ...others] = onSumbit.mock.calls[0]
  expect(photo).toMatchObject({ photoUrl: expect.stringContaining('/'), otherData: { photoType: 9 } })
  // After the photo come the stored judgement, the rates, and true for a signature by someone
  // else.
  expect(others).toEqual(['1', [{ key: 'a', rate: 4, text: '态度' }], true])
})

test('what was drawn for one record is no signature for the next', async () => {
  const { props, onSumbit } = await show()
  write([20, 20], [120, 90])
  // The new value is as empty as the old one; that it is another object is enough to clear the
  // pad.
  props.value = {}
  await settled()
  await page.getByText('签 名').click()
  await expect.element(page.getByText('未签名')).toBeVisible()
  expect([ink(), onSumbit.mock.calls]).toEqual([0, []])
})

test('a failed upload and a turned phone leave the drawing whole', async () => {
  const { onSumbit, element } = await show({ enforce: true })
  // The stroke reaches down to 400, below the 300 that the turned pad will have, so a drawing that
  // is merely kept in place would be cut off.
  write([20, 20], [330, 400])
  const drawn = ink()
  expect(drawn).toBeGreaterThan(200)
  await behave({ path: 'uploadCachePhoto', outcome: 'error' })
  await page.getByText('签 名').click()
  await expect.element(page.getByText('上传图片失败')).toBeVisible()
  expect(onSumbit).not.toHaveBeenCalled()
  expect(ink()).toBe(drawn)

  Object.assign(element.style, { width: '600px', height: '300px' })
  await until(() => canvas().clientWidth > 500)
  await settled(50)
  // The flatter pad shows the drawing at another size, so only a rough lower bound holds here.
  // Back at the first size the count must be exactly the old one, which a picture rescaled twice
  // would hardly give.
  expect(ink()).toBeGreaterThan(100)
  Object.assign(element.style, { width: '375px', height: '600px' })
  await until(() => canvas().clientWidth < 500)
  await settled(50)
  expect(ink()).toBe(drawn)
})

test('the first tap counts after a stroke that ends in a quick sweep', async () => {
  const { onSumbit } = await show({ directOutFlag: true })
  // Real touches and not the events of `write`, because only these let the browser treat a quick
  // sweep as a gesture of its own, which could swallow the next tap.
  const touch = (type: string, ...touchPoints: { x: number; y: number }[]) =>
    cdp().send('Input.dispatchTouchEvent', { type, touchPoints } as any)
  const { left, top } = canvas().getBoundingClientRect()
  const sweep = [50, 100, 70, 150].map((y, step) => ({ x: left + 50 + step * 50, y: top + y }))
  await touch('touchStart', sweep[0])
  for (const point of sweep.slice(1)) {
    await touch('touchMove', point)
    // About one frame between the moves, so they arrive as separate ones.
    await settled(16)
  }
  await touch('touchEnd')
  const button = page.getByText('签 名').element().getBoundingClientRect()
  // Follows the stroke without a pause; waiting here would let the gesture end and the test prove
  // nothing.
  await touch('touchStart', { x: button.left + 5, y: button.top + 5 })
  await touch('touchEnd')
  await until(() => onSumbit.mock.calls.length)
})

test('a stored signature may be confirmed again, or taken away until the pad is closed', async () => {
  const { onSumbit, onClosePop } = await show({ value: { signature: '/kept.png' } })
  await page.getByText('签 名').click()
  // Nothing was drawn, so the stored address itself is reported and not a newly uploaded photo.
  expect(onSumbit.mock.calls[0][0]).toBe('/kept.png')
  await page.getByLabelText('重新签名').click()
  await page.getByText('签 名').click()
  await expect.element(page.getByText('未签名')).toBeVisible()
  await page.getByLabelText('关闭').click()
  expect(onClosePop).toHaveBeenCalledOnce()
  // 重新签名 took the picture away only on the pad: closing without a new signature brings the stored
  // one back.
  await expect.element(page.getByAltText('签名')).toBeVisible()
})

test('a contract names the business and its agent only for business customers', () => {
  const customer = { userName: '锦城酒店', orgCode: '91510', userType: '2', remark: '三楼' }
  expect(contractInfo(customer, { userName: '林晓舟' })).toMatchObject({
    userName: '锦城酒店',
    orgName: '锦城酒店',
    orgCode: '91510',
    mark: '三楼',
    pAagentName: '林晓舟',
  })
  // The number 2 is not the text '2', so the business keys are missing, and the undefined remark
  // and address vanish from the JSON.
  const text = JSON.stringify(contractInfo({ ...customer, userType: 2, remark: undefined }, {}))
  expect(text).not.toMatch(/orgName|mark|gasAdress/)
})
