import { useRef, useState } from 'react'
import { ApiError } from '@/core/api/apiError'
import { isPassingStatus } from '@/core/session/transientAuthError'
import { trackEvent } from '@/core/telemetry/telemetry'
import { storePendingInviteCode } from '@/economy/pendingCodes'
import { describeAuthError, verifyLoginCode } from '../authApi'
import type { OtpScreenState } from '../controls/OtpCodeInput'
import { storePendingCampaign } from '../gifts/campaignCode'
import { leaveSignIn } from '../session/returnTo'
import { useSessionCache } from '../session/sessionQuery'
import { clearOtpAutofillCode } from './otpAutofill'
import { normalizeOtpCode, otpLength } from './otpCode'

/** Long enough to see that the code was right. */
const welcomeMs = 420

/** The code in the boxes, and signing in with it. However it gets there, it is sent once. */
export function useCodeSignIn(flowId: string | null, returnTo: string) {
  const session = useSessionCache()
  const [code, setCode] = useState('')
  const [state, setState] = useState<OtpScreenState>('idle')
  const [error, setError] = useState<string | null>(null)
  const [attempt, setAttempt] = useState(0)
  /** Set while a code is being checked, and for good once one was right. */
  const inFlight = useRef(false)
  const entered = useRef('')
  const refused = useRef<string | null>(null)
  /** Counts the codes asked for: what is said about an earlier one no longer matters. */
  const round = useRef(0)

  const verify = async () => {
    const sent = entered.current
    const sentIn = round.current
    if (sent.length !== otpLength || inFlight.current || !flowId) return
    inFlight.current = true
    setState('checking')
    setError(null)
    try {
      const answer = await verifyLoginCode(flowId, sent)
      setState('ok')
      clearOtpAutofillCode()
      storePendingCampaign(null)
      // A new student's invite is redeemed at the end of onboarding.
      if (!answer.onboarding_required) storePendingInviteCode(null)
      trackEvent('login_success_otp')
      session.set(answer)
      setTimeout(leaveSignIn, welcomeMs, returnTo)
    } catch (failure) {
      trackEvent('login_otp_wrong')
      if (sentIn !== round.current) return
      inFlight.current = false
      // Lost on the way, a code may still be right.
      const isRefusal = failure instanceof ApiError && failure.status > 0 && !isPassingStatus(failure.status)
      if (isRefusal) refused.current = sent
      if (entered.current !== sent) {
        setState('idle')
        return verify()
      }
      setState('wrong')
      setError(describeAuthError(failure))
      setAttempt(count => count + 1)
    }
  }

  const enter = (text: string) => {
    if (state === 'ok') return
    const digits = normalizeOtpCode(text)
    entered.current = digits
    setCode(digits)
    if (state === 'wrong') {
      setState('idle')
      setError(null)
    }
    verify()
  }

  return {
    code,
    state,
    error,
    attempt,
    verify,
    enter,
    /** For codes that come by themselves, maybe twice. */
    enterReceived: (text: string) => {
      if (normalizeOtpCode(text) !== refused.current) enter(text)
    },
    /** A new code is on its way. */
    reset: () => {
      round.current++
      inFlight.current = false
      entered.current = ''
      setCode('')
      setError(null)
      setState('idle')
    },
  }
}
