/*
 * Simulates signing a contract on a web page: business opens an event and hands out the page's
 * address, the page's button posts to sign, and archiveimg then yields a picture of the signature.
 * Until the contract is signed, archiveimg answers an empty list; afterwards each call stores the
 * picture again.
 */
import { SimPage, type SimServer } from '../types.ts'

const signed = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="150" viewBox="0 0 300 150">
<path d="M40 90c20-50 35-50 30 0s20 10 35-20 20 30 30 20 10-40 25-35-5 45 20 30 25-35 60-30" fill="none" stroke="#1c2733" stroke-width="4" stroke-linecap="round"/></svg>`

/**
 * The eventId is written into the button's script; after the post, the button shows that signing
 * is done.
 */
const page = (eventId: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 24px; font: 16px/1.6 sans-serif; }
  button { width: 100%; height: 48px; border: 0; border-radius: 8px; color: #fff; font-size: 16px; background: #459dee; }
</style>
<h3>燃气使用合同</h3>
<p>本人已阅读并同意合同条款。</p>
<button onclick="fetch('/archive/sign?eventId=${eventId}', { method: 'POST' }).then(() => (this.textContent = '已签署，请返回'))">签署</button>
</html>`

/** The service where customers sign electronic contracts. */
export const server: SimServer = () => {
  const contracts = new Map<string, { isSigned: boolean }>()
  return {
    '/archive/business': () => {
      // Contracts are never removed, so the size gives a new id each time: E1, then E2.
      const eventId = `E${contracts.size + 1}`
      contracts.set(eventId, { isSigned: false })
      return { eventId, pageUrl: `/archive/page?eventId=${eventId}` }
    },
    '/archive/page': ({ params }) => new SimPage(page(contracts.has(params.eventId) ? params.eventId : '')),
    '/archive/sign': ({ params }) => {
      const contract = contracts.get(params.eventId)
      if (contract) contract.isSigned = true
    },
    '/archive/archiveimg': ({ params, keepPicture }) =>
      contracts.get(params.eventId)?.isSigned ? [keepPicture(Buffer.from(signed), 'image/svg+xml')] : [],
  }
}
