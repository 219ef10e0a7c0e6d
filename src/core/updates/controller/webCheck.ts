import { z } from 'zod'
import { apiFetch } from '../../api/apiFetch'
import { appVersion } from '../../appVersion'
import { getWorkerRegistration } from '../../worker/registration'
import { isNewerVersion, isVersion } from '../versions'
import { whenUnoccupied } from '../wouldReloadCost'
import { hasReloadedFor } from './applyWebUpdate'
import { startUpdate } from './startUpdate'
import { clearUpdateTarget, readUpdate, setUpdateTarget } from './updateStore'

const answerSchema = z.object({
  version: z.string().refine(isVersion),
  changelog: z.string().catch(''),
  force_update: z.boolean().catch(false),
  /** Versions older than this one must be updated. */
  force_from: z.string().nullish().catch(''),
})

/** Asks whether this version of the web app may still be used. */
export async function checkWebVersion() {
  await getWorkerRegistration()
  const answer = answerSchema.parse(await apiFetch('/api/v1/app/web-version', { auth: 'public' }))
  const { version, changelog, force_update, force_from } = answer
  const isTooOld = Boolean(force_from) && isNewerVersion(force_from!, appVersion)
  if (isNewerVersion(version, appVersion) && (force_update || isTooOld)) {
    await whenUnoccupied()
    setUpdateTarget({ kind: 'pwa', version, changelog, forced: true })
    if (!hasReloadedFor(version)) void startUpdate()
  } else if (readUpdate().target?.kind === 'pwa') clearUpdateTarget()
}
