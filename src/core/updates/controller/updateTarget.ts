import { z } from 'zod'
import type { DistributionChannel } from '../../android/platform'
import { readStored, removeStored, writeStored } from '../../storage/localStore'

const targetSchema = z.object({
  /** A bundle over the air, the Android app, or the installed web app. */
  kind: z.enum(['ota', 'native', 'pwa']),
  /** Where a new Android app comes from. */
  channel: z.enum(['bazaar', 'myket', 'direct'] satisfies DistributionChannel[]).optional(),
  version: z.string(),
  changelog: z.string().catch(''),
  /** The app can't be used before the update is made. */
  forced: z.boolean(),
  apkUrl: z.string().optional(),
  sha256: z.string().optional(),
  /** The build number that satisfies a new Android app. */
  versionCode: z.number().optional(),
})
export type UpdateTarget = z.infer<typeof targetSchema>

export const updateTargetKey = ({ kind, version }: UpdateTarget) => `${kind}:${version}`

export const isFromStore = ({ kind, channel }: UpdateTarget) =>
  kind === 'native' && (channel === 'bazaar' || channel === 'myket')

/** A package is installed only after it was checked against its SHA-256. */
export const isPackageHash = (text: string) => /^[\da-f]{64}$/i.test(text)

// A forced target is stored, so that it blocks the next start before any answer arrives.

const key = 'study-forced-update'
const storedSchema = targetSchema.extend({ kind: z.enum(['native', 'pwa']), forced: z.literal(true) })

export const readForcedTarget = (): UpdateTarget | null => readStored(key, storedSchema)

export const dropForcedTarget = () => removeStored(key)

export function keepForcedTarget(target: UpdateTarget) {
  if (target.forced && target.kind !== 'ota') writeStored(key, target)
}
