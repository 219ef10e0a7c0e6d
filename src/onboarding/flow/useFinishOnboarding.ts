import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { describeAuthError } from '@/auth/authApi'
import { sessionQuery, useSessionCache } from '@/auth/session/sessionQuery'
import { avatarForGender } from '@/avatar/data/avatar'
import { clearReadingPositions } from '@/books/store/positions'
import { setShelfOwner, useShelfStore } from '@/books/store/shelf'
import { apiFetch } from '@/core/api/apiFetch'
import { leaveSteps } from '@/core/history/router'
import { userSchema } from '@/core/session/records'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { readPendingGroupCode } from '@/economy/pendingCodes'
import { applyRewards } from '@/economy/rewards'
import { setLibraryTab } from '@/library/libraryTab'
import { armInstallNudge } from '@/profile/install/installNudge'
import { hydrateStudyStore, saveStudyAvatar } from '@/study/data/store/studyActions'
import { studyBootstrapQuery } from '@/study/data/sync/bootstrapQuery'
import { showToast } from '@/ui/toast/toast'
import { armWidgetOffer } from '@/widget/widgetOffer'
import { type OnboardingDraft, useOnboardingDraft } from '../draft'
import { claimPendingInviteGift } from './inviteGift'

/** The last page is still mounted while the app opens, and would send a student without a draft back to the start. */
const draftLingersMs = 1500
/** A database that another window holds must not keep the student out. The look is then stored later. */
const lookPatienceMs = 500

/** Sends the profile, puts the books on the shelf and opens the app. */
export function useFinishOnboarding() {
  const client = useQueryClient()
  const sessionCache = useSessionCache()
  const [busy, setBusy] = useState(false)

  const finish = async (
    books: string[],
    libraryTab: 'mine' | 'explore',
    { declined = [] }: { declined?: string[] } = {},
  ) => {
    if (busy) return
    setBusy(true)
    const draft = useOnboardingDraft.getState()
    const sentAt = Date.now()
    const user = await sendProfile(draft).catch(error => {
      trackImportantEvent('onboarding_failed')
      showToast.error(describeAuthError(error))
      setBusy(false)
    })
    if (!user) return
    await Promise.race([storeLook(draft), wait(lookPatienceMs)])

    applyRewards(user.rewards, null, sentAt)
    trackEvent('onboarding_done')
    armInstallNudge()
    armWidgetOffer()

    setShelfOwner(user.id)
    clearReadingPositions()
    const shelf = useShelfStore.getState()
    for (const id of books) shelf.add(id)
    for (const id of declined) shelf.remove(id)

    const session = client.getQueryData(sessionQuery.queryKey)
    if (session) sessionCache.set({ ...session, user, onboarding_required: false })
    void claimPendingInviteGift()
    void client.invalidateQueries({ queryKey: studyBootstrapQuery.queryKey })
    setLibraryTab(libraryTab)

    await leaveSteps(destinationOf(draft))
    setTimeout(draft.reset, draftLingersMs)
  }

  return { finish, busy }
}

/** The app would open the study data only after its first screen, which would greet a girl with a boy's face. */
async function storeLook({ gender }: OnboardingDraft) {
  if (!gender) return
  void hydrateStudyStore()
  await saveStudyAvatar(avatarForGender(gender)).catch(() => {})
}

async function sendProfile({ firstName, lastName, gender, gradeId, majorId }: OnboardingDraft) {
  const body = {
    first_name: firstName,
    last_name: lastName,
    gender: gender ?? undefined,
    education: { stage: 'school', grade_id: gradeId, major_id: majorId },
  }
  // The student waits for it, and sending the same profile again does no harm.
  return userSchema.parse(await apiFetch('/api/v1/me/onboarding', { method: 'PUT', body, timeoutMs: 20_000 }))
}

function destinationOf({ returnTo }: OnboardingDraft) {
  if (readPendingGroupCode()) return '/#/study/crowd'
  return returnTo && returnTo !== '/' ? returnTo : '/#/home'
}
