import { create } from 'zustand'

const retryTime = 3000

const loaders: (() => Promise<void>)[] = []
let isTime = false

/** The first screen is there: now all late parts are fetched. */
export async function loadLateParts() {
  isTime = true
  await Promise.all(loaders.map(load => load()))
}

/**
 * A part of the app that its first screen does without. It is fetched right after that screen, or as soon as somebody
 * calls for it. A fetch that fails is tried again, so that what waits for the part is not lost.
 */
export function latePart<Part extends object>(fetchPart: () => Promise<Part>) {
  const usePart = create<{ part: Part | null }>(() => ({ part: null }))
  let fetching: Promise<void> | undefined

  async function fetch() {
    try {
      usePart.setState({ part: await fetchPart() })
    } catch {
      setTimeout(() => {
        fetching = fetch()
      }, retryTime)
    }
  }

  const load = () => (fetching ??= fetch())
  loaders.push(load)
  if (isTime) load()

  return {
    load,
    /** Null while it is not there. */
    usePart: () => usePart(late => late.part),
  }
}
