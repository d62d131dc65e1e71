/*
 * Pins how a template is cut: slashes go, kinds 0 to 2 are resolved, an unknown or absent kind
 * stays literal text.
 */
import { expect, test } from 'vitest'
import { piecesOf } from './smsPieces'

test.each([
  ['', ''],
  ['请留人在家。', 'text:请留人在家。'],
  ['尊敬的${name,客户,1}：${date,时间,2}上门', 'text:尊敬的 filled:客户 text:： time:时间 text:上门'],
  ['${a,栖川,0}/${b,x,7}${c}', 'text:栖川 text:${b,x,7} text:${c}'],
])('%s', (template, pieces) => {
  expect(
    piecesOf(template)
      .map(({ kind, text }) => `${kind}:${text}`)
      .join(' '),
  ).toBe(pieces)
})
