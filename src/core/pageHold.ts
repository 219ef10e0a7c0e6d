import { minuteMs } from './time/durations'

// An update loads the page anew. That would break off what is being sent, received or recorded, so whoever does such work
// holds the page meanwhile.

/** Work that hangs doesn't hold the page for ever. The longest recording takes ten minutes. */
const longestMs = 30 * minuteMs

const holds = new Set<{ since: number }>()

/** Returns the function that lets the page go. */
export function holdPage(): () => void {
  const hold = { since: performance.now() }
  holds.add(hold)
  return () => void holds.delete(hold)
}

/** Holds the page until the work has ended, and returns the work. */
export function holdPageDuring<Result>(work: Promise<Result>): Promise<Result> {
  const release = holdPage()
  work.then(release, release)
  return work
}

export const isPageHeld = () => [...holds].some(({ since }) => performance.now() - since < longestMs)
