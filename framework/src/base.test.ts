import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { toPlain, ULMBase } from './base'

test('reading the page address', () => {
  const cases: [string, string, string | null][] = [
    ['opid', 'http://a/?opId=9&x=1', '9'],
    ['opId', 'http://a/?x=1&opId=9#/coHome', '9'],
    ['opId', 'http://a/#/coHome?opId=9', '9'],
    ['name', 'http://a/?name=%E5%BC%A0%26b', '张%26b'],
    ['bad', 'http://a/?bad=100%', '100%'],
    ['Id', 'http://a/?opId=9', null],
  ]
  for (const [name, address, value] of cases) expect(ULMBase.getPramVal(name, address), address).toBe(value)
})

test('comparing, copying and tidying values', () => {
  expect(ULMBase.deepCompare(undefined, {})).toBe(true)
  expect(ULMBase.deepCompare(null, {})).toBe(false)
  expect(ULMBase.deepCompare({ a: [1, { b: 2 }] }, { a: [1, { b: 2 }] })).toBe(true)
  expect(ULMBase.deepCompare({ a: 1 }, { a: 1, b: 2 })).toBe(false)
  expect(ULMBase.isEmptyObject([])).toBe(false)
  expect(['   ', 0, false, null].map(ULMBase.isEmpty)).toEqual([true, false, false, true])
  const texts = ['null', null, '', '  ', ' a '] as string[]
  expect(texts.map((text) => ULMBase.trim(text, ' x '))).toEqual(['x', 'x', 'x', '', 'a'])
  expect(['12.00', 3.14159, '', '2.005'].map(ULMBase.numberTofixed)).toEqual([12, 3.14, '', 2])
  expect(ULMBase.indexValueOf({ id: 2 }, [{ id: 1 }, { id: 2 }], ['id', 'name'])).toBe(1)

  const check = () => ''
  const day = new Date()
  const row = Object.assign([{ check, day }], { enName: 'pair' })
  const copy = ULMBase.deepCopy({ row, none: null })
  expect(copy).toEqual({ row, none: null })
  expect(copy.row.enName).toBe('pair')
  expect(ULMBase.deepCompare({ day }, { day: new Date(0) })).toBe(false)
  expect(copy.row[0]).not.toBe(row[0])
  expect([copy.row[0].check, copy.row[0].day]).toEqual([check, day])
})

test('a plain copy can be stored whatever was reactive in it', () => {
  const inner = reactive({ list: [reactive({ photo: new Blob(['x']), day: new Date(5) })], none: null })
  const plain = toPlain({ inner, act: () => 1 })
  expect(structuredClone(plain)).toEqual({
    inner: { list: [{ photo: expect.any(Blob), day: new Date(5) }], none: null },
  })
})

test('a serial batch runs one task after another, thousands without waiting too', async () => {
  const log: unknown[] = []
  const wait = (name: string) => (next: () => void) => {
    log.push(name)
    setTimeout(next, 1)
  }
  await new Promise<void>((done) =>
    ULMBase.batchSerialQueue(
      [wait('a'), wait('b')],
      (left) => log.push(left),
      () => done(),
    ),
  )
  expect(log).toEqual([1, 'a', 0, 'b'])

  const done = vi.fn()
  const atOnce = () => Array.from({ length: 20_000 }, () => (next: () => void) => next())
  ULMBase.batchSerialQueue(atOnce(), undefined, done)
  ULMBase.batchParallelQueue(atOnce(), undefined, done)
  expect(done).toHaveBeenCalledTimes(2)

  const after = vi.fn()
  const fail = vi.fn()
  ULMBase.batchSerialQueue([(_next, stop) => stop(), after], undefined, done, fail, 'ctx')
  expect([after.mock.calls.length, fail.mock.calls]).toEqual([0, [['ctx']]])
})

test('a batch ends once, whatever its tasks still do', async () => {
  for (const run of [ULMBase.batchSerialQueue, ULMBase.batchParallelQueue]) {
    const done = vi.fn()
    const fail = vi.fn()
    const after = vi.fn()
    const hasty = (next: () => void, stop: () => void) => {
      setTimeout(next, 1)
      stop()
      throw new Error('late')
    }
    run([hasty, after], undefined, done, fail)
    await new Promise((resolve) => setTimeout(resolve, 10))
    expect([done, fail, after].map((told) => told.mock.calls.length)).toEqual([0, 1, 0])
  }
})

test('a parallel batch keeps four tasks going', async () => {
  let running = 0
  let most = 0
  const task = (next: () => void) => {
    most = Math.max(most, ++running)
    setTimeout(() => {
      running--
      next()
    }, 1)
  }
  await new Promise<void>((done) => ULMBase.batchParallelQueue(Array(11).fill(task), undefined, () => done()))
  expect([most, running]).toEqual([4, 0])
})

test('the packed form of a value gives its JSON text back', async () => {
  const value = { name: '燃气😀', list: [1, null] }
  expect(await ULMBase.unzip(await ULMBase.zip(value))).toBe(JSON.stringify(value))
})
