/** Files of the simulated phone. They outlive a reload of the page, as those of a real one do. */
const openFiles = () => caches.open('simulated-phone')

/** The app names a file by a path below its local root, or by the full path. */
const addressOf = (path: string) => `/phone/${path.slice(path.indexOf('Documents'))}`

export async function writeFile(content: Blob, extension: string) {
  const path = `Documents/${crypto.randomUUID()}.${extension}`
  await (await openFiles()).put(addressOf(path), new Response(content))
  return path
}

/** A missing file is the plugin's failure. */
export async function readFile(path: string) {
  const kept = await (await openFiles()).match(addressOf(path))
  if (!kept) throw '文件不存在'
  return kept.blob()
}

export async function deleteFile(path: string) {
  await (await openFiles()).delete(addressOf(path))
}
