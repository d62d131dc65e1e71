/*
 * Cuts the raw bytes of a form at its boundary marks; heads and plain fields become text, while
 * the content of files stays bytes.
 */
import type { SimFile } from './types.ts'

/** Splits a multipart body into its fields and files. */
export function readMultipart(body: Buffer, contentType: string) {
  const fields: Record<string, string> = {}
  const files: Record<string, SimFile> = {}
  const boundary = /boundary=("?)([^";]+)\1/.exec(contentType)?.[2]
  if (!boundary) return { fields, files }

  const mark = Buffer.from(`--${boundary}`)
  let start = body.indexOf(mark)
  while (start >= 0) {
    const end = body.indexOf(mark, start + mark.length)
    if (end < 0) break
    // The two bytes dropped at either end are the line breaks after this mark and before the next
    // one; left in, they would become part of the content.
    const part = body.subarray(start + mark.length + 2, end - 2)
    const split = part.indexOf('\r\n\r\n')
    const head = part.subarray(0, split).toString()
    const content = part.subarray(split + 4)
    const name = /name="([^"]*)"/.exec(head)?.[1]
    const fileName = /filename="([^"]*)"/.exec(head)?.[1]
    if (name && fileName !== undefined) {
      const type = /Content-Type:\s*(\S+)/i.exec(head)?.[1] ?? 'application/octet-stream'
      files[name] = { name: fileName, type, content }
    } else if (name) {
      fields[name] = content.toString()
    }
    start = end
  }
  return { fields, files }
}
