import { useState } from 'react'
import { useCountdown } from '@/economy/useCountdown'

/** Seconds between two codes. */
export const resendWaitSeconds = 60

/** Counts from a deadline, so that it is right after a look into the messages. */
export function useResendTimer() {
  const [deadline, setDeadline] = useState(nextDeadline)
  // A second that has begun is still shown.
  const left = useCountdown(deadline + 999, 1000)!
  return { left, restart: () => setDeadline(nextDeadline()) }
}

const nextDeadline = () => Date.now() + resendWaitSeconds * 1000
