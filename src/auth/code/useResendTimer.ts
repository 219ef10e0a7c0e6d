import { useState } from 'react'
import { useCountdown } from '@/economy/useCountdown'

/** Seconds between two codes. */
export const resendWaitSeconds = 60

/** Counts towards a deadline, so that it is still right when the student comes back from reading the message. */
export function useResendTimer() {
  const [deadline, setDeadline] = useState(nextDeadline)
  // A second that has begun is still shown.
  const left = useCountdown(deadline + 999, 1000)!
  return { left, restart: () => setDeadline(nextDeadline()) }
}

const nextDeadline = () => Date.now() + resendWaitSeconds * 1000
