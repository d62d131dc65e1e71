import { ulmic, type PageLocation } from '#framework'

/** Forms open one another: a record its hidden danger, an event its record. */
const FORM = 'comit'

export const formPage = (name: string, params?: Record<string, any>): PageLocation => ({
  name,
  params,
  pageType: FORM,
})

/** How many screens lead back to where the first of these forms was opened. */
export function getBackCount() {
  const { pageList, currentPageIndex } = ulmic.runtime
  const below = pageList.slice(0, currentPageIndex + 1).reverse()
  const isForm = ({ pageUrl }: (typeof below)[number]) =>
    typeof pageUrl === 'object' && pageUrl.pageType === FORM
  const others = below.findIndex((entry) => !isForm(entry))
  return Math.max(1, others)
}
