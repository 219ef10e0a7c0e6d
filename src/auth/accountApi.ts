import { apiFetch } from '@/core/api/apiFetch'
import { sessionSchema, userSchema } from '@/core/session/records'
import { applyRewards } from '@/economy/rewards'
import { passwordStatusSchema, reauthWindowSchema } from './authRecords'

// A change may be refused with REAUTHENTICATION_REQUIRED; after verifyReauthCode it can be repeated.

const passwordPath = '/api/v1/me/security/password'

/** Its time limit is short because the page shows nothing before it, not even a way back. */
export const fetchPasswordStatus = async () =>
  passwordStatusSchema.parse(await apiFetch(passwordPath, { timeoutMs: 15_000 }))

/** Sets or changes the fixed password. The caller puts the session into the cache. */
export async function setPassword(passwords: { new_password: string; current_password?: string }) {
  const { new_password, current_password } = passwords
  const body = { new_password, current_password: current_password || undefined }
  return sessionSchema.parse(await apiFetch(passwordPath, { method: 'PUT', body }))
}

export async function disablePassword(currentPassword?: string) {
  const body = currentPassword ? { current_password: currentPassword } : undefined
  return sessionSchema.parse(await apiFetch(passwordPath, { method: 'DELETE', body }))
}

export const requestReauthCode = async () =>
  reauthWindowSchema.parse(await apiFetch('/api/v1/auth/reauth/otp/request', { method: 'POST', body: {} }))

export const verifyReauthCode = async (code: string) =>
  reauthWindowSchema.parse(await apiFetch('/api/v1/auth/reauth/otp/verify', { method: 'POST', body: { code } }))

export interface ProfilePatch {
  first_name?: string
  last_name?: string
  education?: { stage: 'school'; grade_id: number; major_id: number | null }
}

/**
 * The caller puts the user into the cached session. The time limit is short because the student waits, and a repeated
 * change does no harm.
 */
export async function updateProfile(patch: ProfilePatch) {
  const sentAt = Date.now()
  const user = userSchema.parse(await apiFetch('/api/v1/me', { method: 'PATCH', body: patch, timeoutMs: 20_000 }))
  applyRewards(user.rewards, null, sentAt)
  return user
}
