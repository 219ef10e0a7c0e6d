import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { storedKeys } from '@/core/storage/localStore'
import { openQuestionPrefix } from '@/duel/play/openQuestionPrefix'

/**
 * Sends the duel answers that were tapped before the page was killed, while the time of their questions may still run.
 * What fails is tried again when the network returns.
 */
export function useTappedDuelAnswers(userId: string | null) {
  const client = useQueryClient()
  useEffect(() => {
    if (!userId) return
    const send = () => {
      if (!storedKeys(openQuestionPrefix).length) return
      import('@/duel/play/sendTapped').then(({ sendTapped }) => sendTapped(client)).catch(() => {})
    }
    send()
    window.addEventListener('online', send)
    return () => window.removeEventListener('online', send)
  }, [userId, client])
}
