import { minuteMs } from '../../time/durations'
import type { CheckResult } from './launchCheck'

// When to ask for a new bundle again. Failed checks are repeated with growing pauses.

const restMs = 30 * minuteMs
const firstRetryMs = 60_000
const longestRetryMs = 15 * minuteMs

let failures = 0
let lastCheckAt = 0
let retry: ReturnType<typeof setTimeout> | undefined
let runRetry = () => {}

export const setRetry = (check: () => void) => {
  runRetry = check
}

export const isCheckDue = (now = Date.now()) => failures > 0 || Math.abs(now - lastCheckAt) >= restMs

export const noteCheckStart = () => {
  lastCheckAt = Date.now()
}

export function noteCheckSuccess() {
  failures = 0
}

export function noteCheckFailure() {
  failures += 1
  clearTimeout(retry)
  // A hidden page does nothing: the return to the app checks again.
  retry = setTimeout(
    () => {
      if (document.visibilityState === 'visible') runRetry()
    },
    Math.min(longestRetryMs, firstRetryMs * 2 ** Math.min(4, failures - 1)),
  )
}

/** Takes the launch's own check into account. */
export function recordCheckOutcome(kind: CheckResult['kind']) {
  noteCheckStart()
  if (kind === 'answer') noteCheckSuccess()
  else if (kind !== 'offline') noteCheckFailure()
}
