const loading = new Map<string, Promise<void>>()

/** Adds a script from outside to the page, once; a failure may be tried again. */
export function loadScript(address: string): Promise<void> {
  const known = loading.get(address)
  if (known) return known
  const promise = new Promise<void>((resolve, reject) => {
    if (!address) return reject(new Error('未配置脚本地址'))
    const script = document.createElement('script')
    script.src = address
    script.onload = () => resolve()
    script.onerror = () => {
      script.remove()
      loading.delete(address)
      reject(new Error(`脚本加载失败：${address.split('?')[0]}`))
    }
    document.head.append(script)
  })
  loading.set(address, promise)
  if (!address) loading.delete(address)
  return promise
}
