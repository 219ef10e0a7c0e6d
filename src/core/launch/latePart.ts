import { useEffect } from 'react'
import { create } from 'zustand'
import { awaitedParts, tappedParts } from '../api/foreground'
import { createSignal } from '../signal'
import { runWhenIdle } from '../time/idle'
import { wait } from '../time/wait'
import { ChunkLoadError, isChunkLoadError } from './chunkLoadError'
import { importForLater, type Patience } from './importForLater'
import { reloadIfServed } from './reloadIfServed'
import { reportFault } from './reportFault'

/**
 * When a part is fetched if nobody has asked for it earlier: right after the first screen, at an idle moment after
 * that, or not at all until its first use.
 */
export type LoadTime = 'start' | 'idle' | 'use'

/**
 * Why a part is not there. A stalled one can't be fetched for now and is tried again, and is no longer stalled while that
 * takes its time; a broken one threw an error.
 */
export type LateTrouble = 'stalled' | 'broken'

const firstPauseMs = 1000
const longestPauseMs = 30_000
/** A short network failure should not flash a message at the student. */
const failuresUntilStalled = 3
/** A try that takes longer than this is on its way, and did not fail at once for want of a network. */
const underWayMs = 500
const tellAgainMs = 5000

/**
 * The window event for a part that the student is waiting for and that can't be fetched. After an update of the site it
 * may be gone for good.
 */
export const partMissingEvent = 'velmor:part-missing'

const afterStart: (() => unknown)[] = []
let hasStarted = false
let hasTapped = false

export const hasAppStarted = () => hasStarted

/** Runs it now, or as soon as the first screen is there. */
export function runAfterStart(run: () => unknown) {
  if (hasStarted) run()
  else afterStart.push(run)
}

/** Called once the first screen is there. Resolves when each part of the start has had its first try. */
export async function loadLateParts() {
  hasStarted = true
  const noteTap = () => {
    hasTapped = true
  }
  window.addEventListener('click', noteTap, { capture: true, once: true })
  const loads: unknown[] = []
  for (const begin of afterStart.splice(0)) {
    loads.push(begin())
    // All at once would keep a weak phone busy for most of a second, while the splash is leaving.
    await wait(0)
  }
  await Promise.all(loads)
}

/**
 * Code that the first screen does without; call this once, at the top of a module. A fetch that fails is repeated with
 * growing pauses, and not at all while the device is offline. Any other error is reported and is final.
 */
export function latePart<Part extends object>(fetchPart: () => Promise<Part>, when: LoadTime) {
  const useLate = create<{ part: Part | null; trouble: LateTrouble | null }>(() => ({ part: null, trouble: null }))
  let fetching: Promise<Part | null> | undefined
  let failures = 0
  let lastError: unknown
  let cancelRetry: (() => void) | undefined

  let loadAgain = loadAhead
  const expected = createSignal()
  const needed = createSignal()
  const patience: Patience = { whenExpected: expected.given, whenNeeded: needed.given, isUrgent: when === 'start' }
  /** Lets other code be fetched beside the part again. */
  let letOthersGo = () => {}

  /** Fetches the part now, unless it is there or on its way. Resolves to null if this try fails, and never rejects. */
  function load() {
    needed.give()
    const loading = loadExpected()
    loadAgain = load
    // Before the first tap it is the screen that asks for its parts, and they should not hold up each other.
    if (!useLate.getState().part && hasTapped) {
      const unwanted = createSignal()
      letOthersGo = unwanted.give
      void tappedParts.add(Promise.race([loading, unwanted.given]))
    }
    return loading
  }

  /** Like `load`, for a part whose place the student sees or that she may have asked for. What she has tapped goes first. */
  function loadExpected() {
    if (loadAgain === loadAhead) loadAgain = loadExpected
    expected.give()
    return useLate.getState().part ? fetching! : awaitedParts.add(loadAhead())
  }

  /** Like `load`, but until the part is expected or needed, whatever the student waits for goes first. */
  function loadAhead() {
    cancelRetry?.()
    fetching ??= fetchNow()
    return fetching
  }

  function fetchNow() {
    const loading = importForLater(fetchPart, patience).then(keep, fail)
    if (useLate.getState().trouble) {
      const timer = setTimeout(() => useLate.setState({ trouble: null }), underWayMs)
      void loading.then(() => clearTimeout(timer))
    }
    return loading
  }

  /** The first try after the network has returned often comes too early, and then the next one should follow soon. */
  function startOver() {
    failures = 0
    return loadAgain()
  }

  function keep(part: Part) {
    useLate.setState({ part, trouble: null })
    return part
  }

  function fail(error: unknown) {
    lastError = error
    if (isChunkLoadError(error)) {
      fetching = undefined
      cancelRetry = retryLater(loadAgain, startOver, ++failures)
      if (failures >= failuresUntilStalled || !navigator.onLine) useLate.setState({ trouble: 'stalled' })
    } else {
      reportFault(error, 'late_part')
      useLate.setState({ trouble: 'broken' })
    }
    return null
  }

  if (when !== 'use') runAfterStart(when === 'start' ? loadAhead : () => runWhenIdle(loadAhead))

  return {
    load,
    loadExpected,
    loadAhead,
    /**
     * The student asks for another try. A script that threw, is gone, or failed in the browser's own import may never
     * load in this page, so then the page is reloaded.
     */
    async retry() {
      if (!(await load()) && !(lastError instanceof ChunkLoadError)) await reloadIfServed()
    },
    /** Returns the part, or null while it is not there. With `isWanted` it is fetched at once. */
    usePart(isWanted = false) {
      const isMissing = useLate(late => late.trouble === 'stalled')
      // biome-ignore lint/correctness/useExhaustiveDependencies: `load` is made once for each part, not by each render.
      useEffect(() => {
        if (!isWanted) return
        void load()
        return () => letOthersGo()
      }, [isWanted])
      useEffect(() => {
        if (!isWanted || !isMissing) return
        const tell = () => window.dispatchEvent(new Event(partMissingEvent))
        tell()
        // Whoever hears it may have to wait until something else is done.
        const timer = setInterval(tell, tellAgainMs)
        return () => clearInterval(timer)
      }, [isWanted, isMissing])
      return useLate(late => late.part)
    },
    useTrouble: () => useLate(late => late.trouble),
  }
}

/** Calls back when the network returns, or after a pause if the device seems to be online. Returns its cleanup. */
function retryLater(retry: () => void, onOnline: () => void, failures: number) {
  const pauseMs = Math.min(longestPauseMs, firstPauseMs * 1.5 ** (failures - 1))
  const timer = navigator.onLine ? setTimeout(retry, pauseMs) : undefined
  window.addEventListener('online', onOnline)
  return () => {
    clearTimeout(timer)
    window.removeEventListener('online', onOnline)
  }
}
