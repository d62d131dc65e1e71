/*
 * Makes one HTML page of unpaid bills for each household, under a path built from the appId and
 * the userNo. The set of paths is fixed when the server is set up, but the page text is made anew
 * for each request.
 */
import { households, type Household } from '../town.ts'
import { SimPage, type SimServer } from '../types.ts'
import { meterreadFlags } from './flags.ts'

/**
 * The link holds only a query, so it returns to the same path with all set, which turns isWhole on
 * and replaces the link with the closing sentence.
 */
const page = ({ userName, userNo, bills }: Household, isWhole: boolean) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 16px; font: 15px/1.6 sans-serif; }
  li { display: flex; justify-content: space-between; border-bottom: 1px solid #eee; }
  ul { padding: 0; }
</style>
<h3>${userName}（${userNo}）</h3>
<p>${bills.length ? '未缴账单' : '暂无未缴账单'}</p>
<ul>${bills.map(({ billDate, feeTotal }) => `<li><span>${billDate}</span><b>${feeTotal}元</b></li>`).join('')}</ul>
${isWhole ? '<p>近一年没有其他账单</p>' : '<a href="?all=1">查看全部账单</a>'}
</html>`

/** The utility's own pages about its customers' bills, one a customer; the app shows them in a frame. */
export const server: SimServer = (world) => {
  const { appId } = world.share(meterreadFlags)
  return Object.fromEntries(
    world
      .share(households)
      .map((household) => [
        `/userView/${appId}/${household.userNo}`,
        ({ params }) => new SimPage(page(household, !!params.all)),
      ]),
  )
}
