import { useEffect } from 'react'
import { openDuelsHub } from '@/duel/data/openDuels'
import { readPendingDuelCode } from '@/economy/pendingCodes'

/**
 * The invitation for which the hub has opened. Its code stays on the device until the student has answered it, and the
 * hub must not open again each time the student comes back to the root screen.
 */
let openedCode: string | null = null

/** Opens the duels hub for an invitation that came with a link. */
export function useDuelRequests(userId: string | null) {
  useEffect(() => {
    if (!userId) return
    const openInvitation = () => {
      openedCode = readPendingDuelCode()
      if (openedCode) openDuelsHub()
    }
    if (readPendingDuelCode() !== openedCode) openInvitation()
    // A link that reaches the running Android app also opens its start screen. The hub has to come after that.
    const onLink = () => queueMicrotask(openInvitation)
    window.addEventListener('velmor:gift-link', onLink)
    return () => window.removeEventListener('velmor:gift-link', onLink)
  }, [userId])
}
