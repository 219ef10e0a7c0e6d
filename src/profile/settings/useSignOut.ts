import { useEffect, useRef, useState } from 'react'
import { logoutToSignIn } from '@/core/session/logout'
import { describeSignOutLoss, findSignOutLoss } from './signOutLoss'

/** `armed` and `warned` each wait for one more tap. */
type SignOutStep = 'idle' | 'armed' | 'checking' | 'warned' | 'leaving'

/**
 * Signs out at the second tap, and at the third if something would be lost. `isOffered` is false while the button can't
 * be seen, which takes back all taps.
 */
export function useSignOut(isOffered: boolean) {
  const [step, setStep] = useState<SignOutStep>('idle')
  const [losses, setLosses] = useState<string[]>([])
  if (!isOffered && step !== 'idle' && step !== 'leaving') setStep('idle')

  /** Counts how often the button has come and gone. */
  const visits = useRef(0)
  useEffect(
    () => () => {
      visits.current++
    },
    [isOffered],
  )

  const leave = () => {
    setStep('leaving')
    void logoutToSignIn()
  }

  const press = async () => {
    if (step === 'idle') setStep('armed')
    if (step === 'warned') leave()
    if (step !== 'armed') return
    setStep('checking')
    const visit = visits.current
    const found = describeSignOutLoss(await findSignOutLoss())
    // The student has closed the sheet in the meantime.
    if (visit !== visits.current) return
    if (!found.length) return leave()
    setLosses(found)
    setStep('warned')
  }

  return { step, losses, press }
}
