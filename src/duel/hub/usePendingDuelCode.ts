import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { clearPendingDuelCode, readPendingDuelCode } from '@/economy/pendingCodes'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
import { findDuelCodeOwner } from '../data/duelApi'
import type { DuelCodeOwner } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'

/** The link has been answered. By now another one may have left its own code. */
function settle(code: string) {
  if (readPendingDuelCode() !== code) return
  clearPendingDuelCode()
  trackEvent('duel_link_opened')
}

/**
 * Looks up the code that a duel link has left on the device. It stays there until the server has answered, so that a
 * dead line doesn't cost the invitation. Returns what to show after a failure.
 */
export function usePendingDuelCode(onFound: (owner: DuelCodeOwner) => void) {
  const [failure, setFailure] = useState<{ code: string; text: string } | null>(null)
  const { mutate, isPending } = useMutation({ mutationFn: findDuelCodeOwner, networkMode: 'always' })
  const isActive = useScreenActive()

  // These callbacks aren't called once the student has left the page. It then looks the code up at the next visit.
  const lookUp = useLatestCallback((code: string) =>
    mutate(code, {
      onSuccess: owner => {
        settle(code)
        setFailure(null)
        onFound(owner)
      },
      onError: error => {
        if (!isOutcomeUnknown(error)) settle(code)
        setFailure({ code, text: duelErrorText(error) })
      },
    }),
  )

  useEffect(() => {
    if (!isActive) return
    // The page stays mounted for a while after it is left, and the failure belongs to the earlier visit.
    setFailure(null)
    const lookUpPending = () => {
      const code = readPendingDuelCode()
      if (code) lookUp(code)
    }
    lookUpPending()
    // A link may reach the running app while this page is open.
    window.addEventListener('velmor:gift-link', lookUpPending)
    window.addEventListener('online', lookUpPending)
    return () => {
      window.removeEventListener('velmor:gift-link', lookUpPending)
      window.removeEventListener('online', lookUpPending)
    }
  }, [isActive, lookUp])

  return failure && { text: failure.text, isRetrying: isPending, retry: () => lookUp(failure.code) }
}
