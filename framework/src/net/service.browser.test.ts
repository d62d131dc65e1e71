/*
 * Runs `ULMNet.doRequest` and `askServer` against simulated servers and checks which callbacks
 * run, in which order, and how a promise ends. One table tells whether device or server answers,
 * another what follows when the server is asked; the first test combines them. The server's
 * behaviour, `isChangePage`, the offline choice and the user are shared state, so what one case
 * changes must be put back before another relies on it.
 */
import { beforeEach, expect, test } from 'vitest'
import { settled, startApp, until } from '#testing'
import { ulmic } from '../runtime'
import type { CancelHandle, RequestOptions } from '../types'
import { askServer, REQUEST_DROPPED } from './ask'
import { behave, calls, enterWorld, logOf, setOffline } from './samples'
import { ULMNet } from './service'

/** One address for each mode. */
const urls = ['/lab/buildings', '/lab/organizations', '/lab/groups']

beforeEach(async () => {
  enterWorld('service')
  const policies = urls.map((url, offline) => [url, { offline }])
  const config = { UrlConfigDictory: Object.fromEntries(policies) }
  await startApp({ screens: { Home: { render: () => null } }, config })
  ULMNet.setCommonParamsFunc((params) => Object.assign(params, { accountNo: '8001', timestamp: Date.now() }))
})

/**
 * With 'device, else server' a question that the device can't answer goes on to the server; with
 * 'device' it fails.
 */
type Road = 'server' | 'device' | 'device, else server'

/** Who answers, by the URL's mode, the user's offline choice and `force`. */
const roads: [mode: number, offline: boolean, force: boolean, Road][] = [
  [0, false, false, 'server'],
  [0, false, true, 'server'],
  [0, true, false, 'server'],
  [0, true, true, 'server'],
  [1, false, false, 'device, else server'],
  [1, false, true, 'server'],
  [1, true, false, 'device, else server'],
  [1, true, true, 'server'],
  [2, false, false, 'server'],
  [2, false, true, 'server'],
  [2, true, false, 'device'],
  [2, true, true, 'server'],
]

const HIT = ['before', 'complete 100000', 'success 100000']
const MISS = ['before', 'complete', 'error']

/** What runs when the server is asked. */
const outcomes: [what: string, log: string[], behaviour?: object, options?: RequestOptions][] = [
  ['success', HIT],
  ['business failure', ['before', 'complete 200001', 'fail 200001'], { outcome: 'fail' }],
  ['expired login', ['before', 'complete 10001003', 'logout'], { outcome: 'expired' }],
  ['transport failure', MISS, { outcome: 'error' }],
  ['no answer in time', MISS, { outcome: 'silent' }, { timeout: 60 }],
  ['cancelled', ['before'], { outcome: 'silent' }, { cancel: (handle) => setTimeout(() => handle?.()) }],
  ['dropped', []],
]

test('who answers a request, and what its caller is told', async () => {
  // 12 roads, 7 outcomes, kept or not: 168 cases one after another, hence the long time limit.
  for (const [mode, offline, force, road] of roads) {
    for (const [what, atServer, behaviour, options] of outcomes) {
      for (const isKept of [false, true]) {
        // Sent as a parameter, the name makes each question a different one, so no answer kept for
        // an earlier case can serve it.
        const name = `mode ${mode}, offline ${offline}, force ${force}, ${what}, kept ${isKept}`
        const request = () => ({ url: urls[mode], params: { name }, force })
        // Must come before the behaviour is set, or there would be no good answer to keep; `force`
        // reaches the server even if the last case left the user offline.
        if (isKept) await askServer({ ...request(), force: true })
        if (behaviour) await behave(behaviour)
        setOffline(offline)
        // An earlier case with an expired login has logged the user out.
        ulmic.store.state.ulmic.opId = '8001'
        ulmic.runtime.isChangePage = what === 'dropped'

        // A drop outranks the roads. Otherwise a kept answer gives `HIT` even while the server
        // fails, and a device without one gives `MISS` even if the server would answer.
        let expected = atServer
        if (what !== 'dropped' && road !== 'server') {
          if (isKept) expected = HIT
          else if (road === 'device') expected = MISS
        }
        expect(await logOf({ ...request(), ...options }, expected.length), name).toEqual(expected)
        // A request left over would meet the behaviour and flags of the next case.
        await until(() => !ULMNet.cancelMap.size, `${name}: a request is still in flight`)
        ulmic.runtime.isChangePage = false
        if (behaviour) await behave()
      }
    }
  }
}, 120_000)

test('a failure that its caller does not take is told to the user', async () => {
  const cases: [behaviour: object, text: string][] = [
    [{ outcome: 'fail', message: '该任务已被他人领取' }, '该任务已被他人领取'],
    [{ outcome: 'fail', message: '' }, '服务返回数据异常'],
    [{ outcome: 'error' }, '网络超时，请检查网络'],
  ]
  const shown = () => document.querySelector('.van-toast')?.textContent
  for (const [behaviour, text] of cases) {
    await behave(behaviour)
    // Without callbacks the message must reach a toast; an empty one from the server gives way to
    // a general text.
    ULMNet.doRequest({ url: urls[0] })
    await until(() => shown() === text, text)
    await behave()
  }
  // What a public network answers before one has agreed to its terms.
  expect(await logOf({ url: '/' }, 3)).toEqual(MISS)
})

test('a callback that fails runs once and changes nothing else', async () => {
  const log: string[] = []
  const fail = (what: string) => () => {
    log.push(what)
    throw new Error('a fault of the screen')
  }
  ULMNet.doRequest({ url: urls[1], complete: fail('complete') }, fail('success'), fail('fail'), fail('error'))
  await until(() => log.length === 2)
  // The same question, now answered by the device. A `success` that throws must not pass for a
  // missing answer, which would run `error` or call the server again.
  ULMNet.doRequest({ url: urls[1] }, fail('success'), fail('fail'), fail('error'))
  await settled(100)
  expect([log, (await calls()).length]).toEqual([['complete', 'success', 'success'], 1])
})

test('each request calls off the one before, however quickly they follow', async () => {
  await behave({ delay: 200 })
  let callOff: CancelHandle | undefined
  const answered: number[] = []
  for (const turn of [1, 2, 3]) {
    callOff?.()
    ULMNet.doRequest({ url: urls[0], cancel: (handle) => (callOff = handle) }, () => answered.push(turn))
    // Turns 20 ms apart against answers after 200 ms keep the requests in flight together, so the
    // first two stay silent only because they are called off.
    await settled(20)
  }
  await until(() => !ULMNet.cancelMap.size)
  expect(answered).toEqual([3])
  await behave()
})

test('parameters reach the server whatever way they travel', async () => {
  const params = () => ({ list: [1, { a: '张&三' }], none: null, absent: undefined, text: 'a+b #' })
  const form = new FormData()
  form.append('file', new Blob(['x']), 'x.txt')
  form.append('text', '张三')
  const common = { accountNo: '8001', timestamp: expect.any(String) }
  // Form and address carry text, so 1 arrives as '1'; null is empty in a form, left out of an
  // address and kept in JSON. `FormData` travels without the common parameters.
  const cases: [RequestOptions, received: object][] = [
    [{ params: params() }, { list: ['1', { a: '张&三' }], none: '', text: 'a+b #', ...common }],
    [
      { params: params(), method: 'get' },
      { list: ['1', { a: '张&三' }], text: 'a+b #', ...common },
    ],
    [
      { params: params(), requestHeaderType: 'json' },
      { list: [1, { a: '张&三' }], none: null, text: 'a+b #', ...common, timestamp: expect.any(Number) },
    ],
    [{ params: form, requestHeaderType: 'upload' }, { text: '张三' }],
  ]
  for (const [options, received] of cases) {
    await askServer({ url: urls[0], ...options })
    expect((await calls()).at(-1)?.params).toEqual(received)
  }
})

test('a wrong kind of request is refused before anything is sent', async () => {
  // Wrapped in a function because `doRequest` throws at once instead of running a callback;
  // methods count only in lower case.
  const ask = (options: object) => () => ULMNet.doRequest({ url: urls[0], ...options })
  expect(ask({ requestHeaderType: 'xml' })).toThrow('只支持form/json两种格式')
  expect(ask({ method: 'POST' })).toThrow('只能传入get/post方法')
  expect(() => ULMNet.setRequestHeader('x' as any)).toThrow('只支持传入对象')
  expect(await calls()).toEqual([])
})

test('a promise for an answer always ends, and tells what the user is to read', async () => {
  const url = urls[0]
  // `failed` goes before the server's message or the general text; `unanswered` stands alone when
  // no response came.
  const texts = { failed: '保存失败，', unanswered: '保存失败，请检查网络' }
  expect((await askServer({ url }, texts)).result).toEqual(expect.anything())
  const reasonOf = (options: RequestOptions = {}) =>
    askServer({ url, ...options }, texts).catch((failure) => failure)

  const refusals: [behaviour: object, message: string, code?: string][] = [
    [{ outcome: 'fail', message: '已被他人领取' }, '保存失败，已被他人领取', '200001'],
    [{ outcome: 'fail', message: '' }, '保存失败，服务返回数据异常', '200001'],
    [{ outcome: 'error' }, '保存失败，请检查网络'],
  ]
  for (const [behaviour, message, code] of refusals) {
    await behave(behaviour)
    const failure = await reasonOf()
    expect([failure.message, failure.response?.responseCode]).toEqual([message, code])
  }
  // Expired login, call-off and change of page all reject with the same object, so callers can
  // tell them from failures by identity, as `downloadPages` does.
  await behave({ outcome: 'expired' })
  expect(await reasonOf()).toBe(REQUEST_DROPPED)
  await behave({ outcome: 'silent' })
  expect(await reasonOf({ cancel: (handle) => setTimeout(() => handle?.()) })).toBe(REQUEST_DROPPED)
  ulmic.runtime.isChangePage = true
  expect(await reasonOf()).toBe(REQUEST_DROPPED)
  ulmic.runtime.isChangePage = false
  await behave()
})
