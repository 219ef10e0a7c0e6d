import { z } from 'zod'
import { shippedBundle } from '../android/bundleUpdater'
import { readStored, writeStored } from '../storage/localStore'

// What the device remembers of its bundles. It belongs to the device, so no wipe removes it.

const name = z.string().min(1)

const stagedSchema = z
  .object({
    id: name,
    version: name,
    forced: z.unknown().optional(),
    /** Older versions of the app wrote this in place of `forced`. */
    hotfix: z.unknown().optional(),
  })
  .transform(({ id, version, forced, hotfix }) => ({ id, version, forced: forced === true || hotfix === true }))
/** A bundle on the device that waits to be switched to. A forced one is switched to at the next return to the app. */
export type StagedBundle = z.infer<typeof stagedSchema>

const pendingSchema = z.looseObject({
  fromId: name,
  toId: name,
  toVersion: name,
  /** The page's fragment at the switch, so that the student comes back to the same screen. */
  hash: z.string().catch(''),
  at: z.number(),
})

const strikesSchema = z.object({ version: name, count: z.number() })

const mostFailed = 20

const lastNames = z
  .array(z.unknown())
  .transform(all => all.filter(one => typeof one === 'string' && one !== '').slice(-mostFailed) as string[])

const stateSchema = z.object({
  staged: stagedSchema.nullable().catch(null),
  /** A switch that has begun and is not confirmed yet. */
  pending: pendingSchema.nullable().catch(null),
  /** Versions that are never taken again. */
  failed: lastNames.catch([]),
  /** Corrupt downloads of one version in a row. */
  strikes: strikesSchema.nullable().catch(null),
})
type OtaState = z.infer<typeof stateSchema>

const key = 'velmor.ota:v1'

export const readOtaState = (): OtaState => readStored(key, stateSchema) ?? stateSchema.parse({})

export function updateOtaState(change: (state: OtaState) => OtaState): OtaState {
  const next = change(readOtaState())
  writeStored(key, next)
  return next
}

export function markVersionFailed(state: OtaState, version: string): OtaState {
  if (version === shippedBundle || state.failed.includes(version)) return state
  return { ...state, failed: [...state.failed, version].slice(-mostFailed) }
}
