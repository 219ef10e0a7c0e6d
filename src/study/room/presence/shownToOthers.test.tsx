/*
 * Checks what outdatedPresence reads from changes that wait to be sent; when two wait, the first
 * one decides.
 */
import { expect, test } from 'vitest'
import { outdatedPresence } from './shownToOthers'

/**
 * The payload holds presence_enabled in each case, so only its absence from before gives null for
 * focus_minutes.
 */
const change = (settings: Record<string, unknown>) => ({
  type: 'preferences.update',
  before: settings,
  payload: { presence_enabled: false, ...settings },
})
const [hides, returns] = [change({ presence_enabled: false }), change({ presence_enabled: true })]

test.each([
  ['nothing waits', [], null],
  ['another setting waits', [change({ focus_minutes: 50 })], null],
  ['they hide', [hides], true],
  ['they return', [returns], false],
  ['they hide and return at once', [hides, returns], true],
])('what the others see of a student when %s', (_, unsent, seen) => {
  expect(outdatedPresence(unsent)).toBe(seen)
})
