import { create } from 'zustand'

const useSplash = create(() => ({ done: false }))

/** What starts by itself (tours, offers, nudges) waits for this. */
export function useSplashDone() {
  return useSplash(splash => splash.done)
}

export function markSplashDone() {
  useSplash.setState({ done: true })
}
