/*
 * Mounts the timeline with three months that share one record, and reads the drawn text back from
 * each visible stop. Clicks then open a further month and a photo.
 */
import { mountKit, until } from '#testing/kit'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import timeline from './index.vue'

const photo = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9" fill="${colour}"/></svg>`)}`

test('groups fold each for itself, and a photo opens among those of its row', async () => {
  const record = { createTime: '05-06 09:30', result: '正常', photos: ['red', 'green', 'blue'].map(photo) }
  const { element } = await mountKit(timeline, {
    list: ['5月', '4月', '3月'].map((titleTime) => ({ titleTime, records: [record] })),
    rowlist: [
      { type: 'title', key: 'result' },
      { type: 'text', name: '结果', key: 'result' },
      { type: 'photo', name: '照片', key: 'photos' },
      { type: 'photo', name: '附图', key: 'none' },
      { type: 'other', name: '别的', key: 'result' },
    ],
  })
  const stops = () =>
    [...element.querySelectorAll<HTMLElement>('.tz-timeline__stop')].map((stop) =>
      stop.innerText.split(/\n+/),
    )
  // The first month alone starts open. A photo row without photos keeps its label, while the row
  // of type `other` draws nothing.
  expect(stops()).toEqual([['05-06 09:30', '结果：正常', '照片：', '附图：']])
  await page.getByText('3月').click()
  await until(() => stops().length === 2)

  // The second image gives "2 / 3": the viewer counts one row's photos, not those of both open
  // groups.
  element.querySelectorAll<HTMLElement>('.tz-timeline__photos img')[1].click()
  await expect.element(page.getByText('2 / 3')).toBeVisible()
})
