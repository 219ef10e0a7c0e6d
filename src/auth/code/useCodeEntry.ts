import { useEffect, useRef, useState } from 'react'
import { ApiError, isPassingStatus } from '@/core/api/apiError'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { describeAuthError } from '../authApi'
import type { OtpScreenState } from '../controls/OtpCodeInput'
import { clearOtpAutofillCode, subscribeOtpAutofill } from './otpAutofill'
import { normalizeOtpCode, otpLength } from './otpCode'

export type CodeEntry = ReturnType<typeof useCodeEntry>

/**
 * The code in the boxes, typed or taken from the SMS. It is sent once, as soon as it is complete. `send` throws when the
 * code was refused.
 */
export function useCodeEntry<Answer>(send: (code: string) => Promise<Answer>, onRight: (answer: Answer) => void) {
  const [code, setCode] = useState('')
  const [state, setState] = useState<OtpScreenState>('idle')
  const [error, setError] = useState<string | null>(null)
  const [attempt, setAttempt] = useState(0)
  /** Set while a code is being checked, and for good once one was right. */
  const inFlight = useRef(false)
  const entered = useRef('')
  const refused = useRef<string | null>(null)
  /** Counts the requested codes, because the result of an earlier one no longer matters. */
  const round = useRef(0)

  const verify = async () => {
    const sent = entered.current
    const sentIn = round.current
    if (sent.length !== otpLength || inFlight.current) return
    inFlight.current = true
    setState('checking')
    setError(null)
    let answer: Answer
    try {
      answer = await send(sent)
    } catch (failure) {
      if (sentIn !== round.current) return
      inFlight.current = false
      // If only the answer was lost, the code may still be right.
      const isRefusal = failure instanceof ApiError && failure.status > 0 && !isPassingStatus(failure.status)
      if (isRefusal) refused.current = sent
      if (entered.current !== sent) {
        setState('idle')
        return verify()
      }
      setState('wrong')
      setError(describeAuthError(failure))
      setAttempt(count => count + 1)
      return
    }
    setState('ok')
    clearOtpAutofillCode()
    onRight(answer)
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
    void verify()
  }

  const receive = useLatestCallback((text: string) => {
    // A code that comes by itself may come twice.
    if (normalizeOtpCode(text) !== refused.current) enter(text)
  })
  useEffect(() => subscribeOtpAutofill(receive), [receive])

  return {
    code,
    state,
    error,
    attempt,
    verify,
    enter,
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
