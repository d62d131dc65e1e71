import type { Page } from '@playwright/test'
import { behave, expect, test } from './app'

interface Place {
  /** Leads to a record and fills it in, up to the tap that sends it. */
  enter: (page: Page) => Promise<unknown>
  send: (page: Page) => Promise<unknown>
  /** Part of the sending's path, and of the question that tells whether it has arrived. */
  sending: string
  asking: string
  /** How often the same is asked before anything is sent. */
  askedBefore?: number
  /** What the user is told while nobody knows. */
  unknown: string | RegExp
  correct: (page: Page) => Promise<unknown>
  /** After the second try: the correction is on the server, or the user knows that it isn't. */
  ends: (page: Page) => Promise<unknown>
}

/**
 * The server does what it is asked, its answer and the look after it get lost, and the user corrects something before
 * he sends again: he is never told a success that leaves his correction out.
 */
export function corrections(places: Record<string, Place>) {
  for (const [name, place] of Object.entries(places)) {
    test(`corrected after a lost answer: ${name}`, async ({ page }) => {
      await place.enter(page)
      await behave(page, { path: place.sending, outcome: 'error', done: true, times: 1 })
      await behave(page, { path: place.asking, outcome: 'error', skip: place.askedBefore, times: 1 })
      await place.send(page)
      const told = page.getByText(place.unknown).filter({ visible: true })
      await expect(told.first()).toBeVisible()
      await expect(told).toHaveCount(0)
      await place.correct(page)
      await place.send(page)
      await place.ends(page)
    })
  }
}
