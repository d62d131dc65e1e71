/*
 * Turns print lines into a strip of page elements, one `div` for each line, that lies in the page
 * until it is clicked. All rows are drawn before the strip is attached, so it appears complete, or
 * not at all when a row fails.
 */
import { drawQrCode, type PrintLine } from '#framework'

const PICTURE = 1
const CODE = 3

async function drawLine(line: PrintLine) {
  const row = document.createElement('div')
  row.style.textAlign = ['left', 'center', 'right'][Number(line.position)]
  if (line.contenttype === PICTURE) {
    const picture = document.createElement('img')
    picture.src = line.content
    row.append(picture)
  } else if (line.contenttype === CODE) {
    await drawQrCode(row, line.content, 130)
  } else {
    row.textContent = line.content
    if (line.size) row.style.fontSize = '20px'
    if (Number(line.fontstyle) === 1) row.style.fontWeight = '600'
  }
  // A `newlineNum` of 2 leaves 3em below the row.
  row.style.marginBottom = `${Number(line.newlineNum) * 1.5}em`
  if (Number(line.cutoffline)) row.classList.add('phone-paper-cut')
  return row
}

/** What the printer in the technician's bag puts out, over the app until it is torn off. */
export async function print(lines: PrintLine[]) {
  const paper = document.createElement('div')
  paper.className = 'phone-paper'
  paper.title = '点按撕下'
  paper.onclick = () => paper.remove()
  // Rows are drawn at the same time, but `Promise.all` keeps them in the order of `lines`.
  paper.append(...(await Promise.all(lines.map(drawLine))))
  document.body.append(paper)
  return '打印成功'
}
