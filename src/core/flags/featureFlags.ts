import { z } from 'zod'
import { getDistributionChannel, platformName } from '../android/platform'
import { apiFetch } from '../api/apiFetch'
import { appVersion } from '../appVersion'
import { createEmitter } from '../emitter'
import { getStudyDeviceId } from '../owner/deviceId'
import { readStored, readText, writeStored } from '../storage/localStore'

/** The known flags, each with the value it has until the server says otherwise. */
export const flagDefaults = {
  duels: true,
  handout_ai: true,
  interactive_handouts: true,
  focus_lock: true,
  zerivu_teaching: true,
  zerivu_walkthrough: false,
  daily_loop: true,
  zerivu_two_speed: false,
  zerivu_modes: false,
  zerivu_widgets: false,
  exam_prep: false,
  zerivu_memory: false,
}
export type FeatureFlag = keyof typeof flagDefaults
/** Whose flags apply: the device's while nobody is signed in, else the account's. */
type FlagScope = 'device' | 'account'
type FlagValues = Partial<Record<FeatureFlag, boolean>>

const featureFlags = Object.keys(flagDefaults) as FeatureFlag[]
const storageKeys: Record<FlagScope, string> = { device: 'velmor.flags.device.v1', account: 'velmor.flags.v1' }
const answerSchema = z.object({ flags: z.record(z.string(), z.boolean()) })

let activeScope: FlagScope = 'device'
const values: Partial<Record<FlagScope, FlagValues>> = {}
const requests: Partial<Record<FlagScope, Promise<void>>> = {}
/** Whether a request for the account's flags has ended since the student signed in, with or without an answer. */
let hasAskedForAccount = false
const changes = createEmitter()

export const isFeatureEnabled = (flag: FeatureFlag): boolean => readValues(activeScope)[flag] ?? flagDefaults[flag]

export const getAllFlags = () =>
  Object.fromEntries(featureFlags.map(flag => [flag, isFeatureEnabled(flag)])) as Record<FeatureFlag, boolean>

/** Calls the listener when the active scope or one of its flags changes, or becomes known. Returns its cleanup. */
export const subscribeFlags = changes.subscribe

export const getFlagScope = () => activeScope

export function setFlagScope(scope: FlagScope) {
  if (scope === activeScope) return
  activeScope = scope
  hasAskedForAccount = false
  changes.emit()
}

/**
 * Tells whether a flag that is off is off for the signed-in student. Right after the start the device's flags apply, and
 * on a new device the defaults do until the first request has ended.
 */
export const areAccountFlagsKnown = () =>
  activeScope === 'account' && (hasAskedForAccount || readText(storageKeys.account) !== null)

/** Replaces the scope's values; a flag that is missing returns to its default. */
export function storeFlags(scope: FlagScope, flags: Record<string, unknown>) {
  const before = readValues(scope)
  const next = pickKnown(flags)
  values[scope] = next
  writeStored(storageKeys[scope], next)
  if (scope === activeScope && featureFlags.some(flag => before[flag] !== next[flag])) changes.emit()
}

const askAgainMs = 30_000

/**
 * Fetches the scope's flags. Concurrent calls share one request, and a failure keeps the last known values. Where there
 * are none yet, the request is repeated: the defaults hide features that the account has.
 */
export function fetchFeatureFlags(scope: FlagScope): Promise<void> {
  requests[scope] ??= requestFlags(scope)
    .catch(() => {
      if (!readText(storageKeys[scope])) setTimeout(() => scope === activeScope && fetchFeatureFlags(scope), askAgainMs)
    })
    .finally(() => {
      delete requests[scope]
      if (scope !== 'account' || activeScope !== 'account' || hasAskedForAccount) return
      hasAskedForAccount = true
      changes.emit()
    })
  return requests[scope]
}

async function requestFlags(scope: FlagScope) {
  const query = new URLSearchParams({
    platform: platformName(),
    channel: await getDistributionChannel(),
    version: appVersion,
    device_id: getStudyDeviceId(),
  })
  const answer = await (scope === 'account'
    ? apiFetch(`/api/v1/me/flags?${query}`, { timeoutMs: 10_000 })
    : apiFetch(`/api/v1/public/flags?${query}`, { timeoutMs: 10_000, auth: 'public' }))
  storeFlags(scope, answerSchema.parse(answer).flags)
}

function readValues(scope: FlagScope): FlagValues {
  values[scope] ??= pickKnown(readStored(storageKeys[scope], z.record(z.string(), z.unknown())) ?? {})
  return values[scope]
}

const pickKnown = (flags: Record<string, unknown>): FlagValues =>
  Object.fromEntries(featureFlags.filter(flag => typeof flags[flag] === 'boolean').map(flag => [flag, flags[flag]]))
