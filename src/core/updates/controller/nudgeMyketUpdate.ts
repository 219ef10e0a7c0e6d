import { z } from 'zod'
import { readAppInfo } from '../../android/appInfo'
import { AppUpdate } from '../../android/appUpdate'
import { apiFetch } from '../../api/apiFetch'
import { settings } from '../../settings'
import { readStored, writeStored } from '../../storage/localStore'
import { dayMs } from '../../time/durations'
import { nativeVersionSchema } from '../check/launchCheck'

const key = 'velmor.myket-update:v1'
const nudgeSchema = z.object({ code: z.number(), at: z.number() })
const restMs = dayMs

/** Opens Myket's own update page if it has a newer app, at most once a day for each build. */
export async function nudgeMyketUpdate() {
  try {
    const [installed, answer] = await Promise.all([readAppInfo(), apiFetch('/api/v1/app/version', { auth: 'public' })])
    const code = nativeVersionSchema.parse(answer).version_code
    const last = readStored(key, nudgeSchema)
    if (code <= installed.code || (last?.code === code && Math.abs(Date.now() - last.at) < restMs)) return
    writeStored(key, { code, at: Date.now() })
    await AppUpdate.openStore({ url: `myket://check-update?id=${settings.androidPackage}` })
  } catch {}
}
