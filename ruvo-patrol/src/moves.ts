import { ulmic, type PageLocation } from '#framework'
import type { ComponentPublicInstance } from 'vue'
import { putLaunchValues } from './service/launchValues'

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

/**
 * Writes launch values for the next screen, then opens it: a value that could not be written would leave it with
 * the record of the one before.
 */
export async function handOver(
  screen: ComponentPublicInstance,
  values: Record<string, unknown>,
  page: PageLocation,
) {
  if (await putLaunchValues(values)) screen.ulmOpenPage(page)
}
