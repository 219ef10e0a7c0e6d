import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { readPendingDuelCode } from '@/economy/pendingCodes'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
import { useDuelChallenge } from '../create/duelChallenge'
import { findDuelCodeOwner } from '../data/duelApi'
import type { DuelCodeOwner } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'
import { settleDuelLink } from '../data/settleDuelLink'

/**
 * Looks up the code that a duel link has left on the device. It stays there until the duel is created or the student
 * closes the sheet, so that neither a dead line nor a killed page costs the invitation. Only a code that the server
 * refuses is removed here. Returns what to show after a failure.
 */
export function usePendingDuelCode(onFound: (owner: DuelCodeOwner) => void) {
  const [failure, setFailure] = useState<{ code: string; text: string } | null>(null)
  const { mutate, isPending } = useMutation({ mutationFn: findDuelCodeOwner, networkMode: 'always' })
  const isActive = useScreenActive()

  // The page stays mounted for a while after it is left. The code is looked up again at the next visit.
  const show = useLatestCallback((owner: DuelCodeOwner) => {
    if (isActive) onFound(owner)
  })

  // These callbacks aren't called once the page is hidden.
  const lookUp = useLatestCallback((code: string) =>
    mutate(code, {
      onSuccess: owner => {
        setFailure(null)
        // `settleDuelLink` compares the codes, so the owner has to carry the link's own spelling.
        show({ ...owner, code })
      },
      onError: error => {
        if (!isOutcomeUnknown(error)) settleDuelLink(code)
        setFailure({ code, text: duelErrorText(error) })
      },
    }),
  )

  useEffect(() => {
    if (!isActive) return
    // The failure belongs to the earlier visit.
    setFailure(null)
    const lookUpPending = () => {
      const code = readPendingDuelCode()
      // With the sheet already open, the owner would be found for a second one.
      if (code && useDuelChallenge.getState()?.opponent?.code !== code) lookUp(code)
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
