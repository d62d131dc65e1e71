/*
 * Puts `pagedList` on screens that draw nothing and checks its state after each answer. Most tests
 * replace `ULMNet.doRequest` with a stub that collects the calls, so that they can answer, fail or
 * reorder them; one supplies a reader function instead. A request goes out synchronously, so it
 * can be inspected right after the move that caused it, but its answer reaches the list through
 * promises and has to be awaited.
 */
import { mountKit, settled, until } from '#testing/kit'
import { pagedList, type PageReader, type PageRequest } from '#ui'
import { ULMNet, type RequestOptions, type ResponseEnvelope } from '#framework'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'

interface Row {
  id: number
}

const Rows = defineComponent({
  mixins: [pagedList<Row>(10)],
  data: () => ({ filter: 'a' }),
  methods: {
    loadPage(): PageRequest<Row> {
      // Passes on all three numbers of the page, where the default would leave out `pageNum`.
      return { url: '/rows', params: { filter: this.filter }, paging: (page) => ({ ...page }) }
    },
    firstId(): number {
      return this.list[0]?.id
    },
  },
  render: () => null,
})

interface Call {
  params: Record<string, any>
  answer: (rows: number[], total: number, isLocal?: boolean) => void
  fail: () => void
  cancelled: boolean
}

/** Holds the requests back; the test answers them when and in the order it likes. */
function serveByHand() {
  const calls: Call[] = []
  vi.spyOn(ULMNet, 'doRequest').mockImplementation(
    (options: RequestOptions, success?: (response: ResponseEnvelope) => void) => {
      const call: Call = {
        params: options.params as Record<string, any>,
        cancelled: false,
        answer(rows, total, isLocal) {
          // The total is a string here, which the list has to turn into a number before it
          // compares.
          const result = { list: rows.map((id) => ({ id })), total: String(total) }
          const response = { responseCode: '100000', message: '', result, isLocal }
          options.complete?.(response)
          success?.(response)
        },
        // Without a response there is no success code, and the success callback isn't called: the
        // page resolves to undefined.
        fail: () => options.complete?.(),
      }
      calls.push(call)
      // Cancelling merely leaves a mark, so a cancelled call can still be answered late.
      options.cancel?.(() => (call.cancelled = true))
    },
  )
  return calls
}

const ids = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)

async function show() {
  const calls = serveByHand()
  const { component } = await mountKit(Rows)
  return { calls, rows: component() as InstanceType<typeof Rows> }
}

/** A list that no server is asked for. */
async function showRead(read: PageReader<Row>) {
  const ask = vi.fn(read)
  const screen = defineComponent({
    mixins: [pagedList<Row>(10)],
    methods: { loadPage: () => ask },
    // A function instead of a request object: the list calls it directly and `doRequest` is not
    // involved.
    render: () => null,
  })
  const { component } = await mountKit(screen)
  return { ask, rows: component() as InstanceType<typeof screen> }
}

afterEach(() => vi.restoreAllMocks())

test('pages follow one another until the total is reached', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  expect(calls[0].params).toMatchObject({ pageNum: 1, startNum: 0, pageSize: 10 })
  calls[0].answer(ids(1, 10), 13)
  await until(() => !rows.isFinishedMore)
  rows.onLoadMore()
  expect(calls[1].params).toMatchObject({ pageNum: 2, startNum: 10, pageSize: 10 })
  calls[1].answer(ids(11, 13), 13)
  await until(() => rows.list.length === 13)
  expect(rows.isFinishedMore).toBe(true)
})

test('rows that are done leave gaps in a downloaded list, which hide none of the others', async () => {
  // Ten rows spread over places up to 405. The total given below counts the rows, not the places.
  const places = [...ids(10, 12), 25, ...ids(400, 405)]
  const answerFrom = ({ params, answer }: Call) => {
    const { startNum, pageSize } = params
    answer(
      places.filter((place) => place >= startNum && place < startNum + pageSize),
      places.length,
      true,
    )
  }
  const { calls, rows } = await show()
  rows.onLoadRefresh(4)
  // Answers each request as it comes; once loading has ended with rows still due, it asks for
  // more.
  for (let at = 0; !rows.list.length || !rows.isFinishedMore; at++) {
    await until(() => calls.length > at || !rows.isLoadingRefresh)
    if (calls[at]) answerFrom(calls[at])
    else rows.onLoadMore()
    await settled()
  }
  expect(rows.list.map(({ id }) => id)).toEqual(places)
  // Steps over empty places double up to 200, so 8 requests suffice here: from places 0, 10, 30,
  // 40, 60, 100, 180 and 340. Steps of 10 would take 41.
  expect(calls.length).toBeLessThan(12)
})

test('a downloaded list that counts rows which nobody finds comes to an end', async () => {
  const { ask, rows } = await showRead(async () => ({ rows: [], total: 3, hasGaps: true }))
  await rows.onLoadRefresh()
  // The total of 3 is never reached, so reading goes on until the start passes place 100,000. The
  // empty result then sets the total to 0.
  expect(ask.mock.calls.length).toBeGreaterThan(10)
  expect([rows.isFinishedMore, rows.isNoData]).toEqual([true, true])
})

test('further pages ask what the first one asked, and the total follows the latest answer', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  calls[0].answer(ids(1, 10), 30)
  await until(() => !rows.isFinishedMore)
  rows.filter = 'typed since'
  rows.onLoadMore()
  // The first page's question is kept with a copy of its parameters; a reload drops it and calls
  // `loadPage` again.
  expect(calls[1].params).toMatchObject({ filter: 'a', startNum: 10 })
  calls[1].answer(ids(11, 20), 20)
  await until(() => rows.list.length === 20)
  expect([rows.total, rows.isFinishedMore]).toEqual([20, true])
  rows.onLoadRefresh()
  expect(calls[2].params).toMatchObject({ filter: 'typed since', startNum: 0 })
})

test('an empty page ends the list, although rows are missing from the total', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  calls[0].answer(ids(1, 10), 13)
  await until(() => !rows.isFinishedMore)
  rows.onLoadMore()
  calls[1].answer([], 10)
  await settled()
  // The total falls from 13 to the 10 rows held, which ends the list without marking it as empty.
  expect([rows.list.length, rows.isFinishedMore, rows.isNoData]).toEqual([10, true, false])
})

test('a new question calls the old one off, and its late answer changes nothing', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  rows.filter = 'b'
  rows.startOver()
  expect(calls[0].cancelled).toBe(true)
  calls[1].answer([7], 1)
  // The old answer comes last, yet its request is no longer the one awaited, so it is dropped.
  calls[0].answer(ids(1, 10), 10)
  await settled()
  expect(rows.list).toEqual([{ id: 7 }])
})

test('a reload asks for whole pages, shows the old rows meanwhile and goes on behind them', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  calls[0].answer(ids(1, 10), 60)
  await until(() => rows.list.length === 10)
  rows.onLoadRefresh(25)
  expect(rows.list.length).toBe(10)
  // 25 rows are rounded up to three pages of 10.
  expect(calls[1].params).toMatchObject({ pageNum: 1, startNum: 0, pageSize: 30 })
  calls[1].answer(ids(1, 30), 60)
  await until(() => rows.list.length === 30)
  rows.onLoadMore()
  // Page numbers go by 10 rows, whatever the size of the reload: 30 / 10 + 1 = 4.
  expect(calls[2].params).toMatchObject({ pageNum: 4, startNum: 30 })
})

test('a failure ends the loading marks and is not told as an empty list', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  calls[0].fail()
  await until(() => rows.isFailed)
  // The total is still -1 after a failure, and the list counts as empty at 0 alone.
  expect([rows.isLoadingRefresh, rows.isFinishedMore, rows.isNoData]).toEqual([false, true, false])
  rows.onLoadRefresh()
  calls[1].answer([], 0)
  await until(() => rows.isNoData)
})

test('a page that failed can be asked for again', async () => {
  const { calls, rows } = await show()
  rows.onLoadRefresh()
  calls[0].answer(ids(1, 10), 30)
  await until(() => !rows.isFinishedMore)
  rows.onLoadMore()
  calls[1].fail()
  await until(() => rows.isFailed)
  expect(rows.isFinishedMore).toBe(true)
  // Clears the marks but sends nothing; the test then calls `onLoadMore` in place of the list
  // control.
  rows.retryPage()
  expect([rows.isFinishedMore, rows.isFailed]).toEqual([false, false])
  rows.onLoadMore()
  calls[2].answer(ids(11, 20), 30)
  await until(() => rows.list.length === 20)

  rows.onLoadRefresh()
  calls[3].fail()
  await until(() => rows.isFailed)
  rows.onLoadMore()
  // The failed reload has left `startNum` at 0 with 20 old rows shown, so asking for more repeats
  // the reload for all 20.
  expect(calls[4].params).toMatchObject({ pageNum: 1, startNum: 0, pageSize: 20 })
  calls[4].answer(ids(5, 24), 30)
  await settled()
  // The answer replaces the old rows instead of being added behind them.
  expect(rows.list.map(({ id }) => id)).toEqual(ids(5, 24))
})
