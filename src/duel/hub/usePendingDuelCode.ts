import { useEffect, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { clearPendingDuelCode, readPendingDuelCode } from '@/economy/pendingCodes'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
import { findDuelCodeOwner } from '../data/duelApi'
import type { DuelCodeOwner } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'
import { useOpenDuelRequest } from '../data/openDuels'

/**
 * Looks up the code that a duel link has left on the device. The code is removed first, so a code that doesn't work isn't
 * tried again at each visit. Returns the text of a failure.
 */
export function usePendingDuelCode(onFound: (owner: DuelCodeOwner) => void) {
  const [error, setError] = useState<string | null>(null)
  const found = useLatestCallback(onFound)
  const isActive = useScreenActive()
  // A link that reaches the running app asks for this page, which may be open already.
  const request = useOpenDuelRequest(state => state.request)
  useEffect(() => {
    if (!isActive) return
    const code = readPendingDuelCode()
    // The page stays mounted for a while after it is left, and the error belongs to the earlier visit.
    setError(null)
    if (!code) return
    clearPendingDuelCode()
    trackEvent('duel_link_opened')
    findDuelCodeOwner(code).then(found, reason => setError(duelErrorText(reason)))
  }, [found, isActive, request])
  return error
}
