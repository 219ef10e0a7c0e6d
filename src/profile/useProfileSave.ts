import { useQueryClient } from '@tanstack/react-query'
import { type ProfilePatch, updateProfile } from '@/auth/accountApi'
import { sessionQuery, useSessionCache } from '@/auth/session/sessionQuery'

/** Returns a function that saves changes of the profile and puts the answer into the cached session. */
export function useProfileSave() {
  const client = useQueryClient()
  const cache = useSessionCache()
  return async (patch: ProfilePatch) => {
    const user = await updateProfile(patch)
    // This is read after the call: an answer that arrives after a sign-out must not bring the session back.
    const session = client.getQueryData(sessionQuery.queryKey)
    if (!session) return
    cache.set({ ...session, user, onboarding_required: patch.education ? false : session.onboarding_required })
  }
}
