import { trackEvent } from '@/core/telemetry/telemetry'
import { storePendingInviteCode } from '@/economy/pendingCodes'
import { verifyLoginCode } from '../authApi'
import { storePendingCampaign } from '../gifts/campaignCode'
import { leaveSignIn } from '../session/returnTo'
import { useSessionCache } from '../session/sessionQuery'
import { useCodeEntry } from './useCodeEntry'

/** Long enough to see that the code was right. */
const welcomeMs = 420

/** The code in the boxes, and signing in with it. */
export function useCodeSignIn(flowId: string, returnTo: string) {
  const session = useSessionCache()

  const send = async (code: string) => {
    try {
      return await verifyLoginCode(flowId, code)
    } catch (failure) {
      trackEvent('login_otp_wrong')
      throw failure
    }
  }

  return useCodeEntry(send, answer => {
    storePendingCampaign(null)
    // A new student's invite is redeemed at the end of onboarding.
    if (!answer.onboarding_required) storePendingInviteCode(null)
    trackEvent('login_success_otp')
    session.set(answer)
    setTimeout(leaveSignIn, welcomeMs, returnTo)
  })
}
