import type { Page, Route } from 'playwright-core'
import { hourMs } from '../../src/core/time/durations'

/** Keeps a tour's steps from going on by themselves, which on a busy machine they do before the test has pressed. */
export const holdTours = (page: Page) =>
  // A test may end while an answer is on its way, and then nobody waits for it.
  page.route('**/api/v1/me/guide', route => answerWithSlowTours(route).catch(() => {}))

async function answerWithSlowTours(route: Route) {
  // Only browsers know that app.localhost is this machine.
  const response = await route.fetch({ url: route.request().url().replace('app.localhost', '127.0.0.1') })
  const guide = await response.json()
  for (const step of guide.tours.flatMap((tour: { steps: object[] }) => tour.steps)) {
    if (step.advance === 'auto') step.autoMs = hourMs
  }
  await route.fulfill({ response, json: guide })
}
