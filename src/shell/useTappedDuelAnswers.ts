import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { storedKeys } from '@/core/storage/localStore'
import { openQuestionPrefix } from '@/duel/play/openQuestionPrefix'

const hurriedPauseMs = 1000

/**
 * Sends the duel answers that were tapped before the page was killed. What fails is tried again while the time of its
 * question runs, and when the network returns.
 */
export function useTappedDuelAnswers(userId: string | null) {
  const client = useQueryClient()
  useEffect(() => {
    if (!userId) return
    let isOver = false
    let timer: ReturnType<typeof setTimeout> | undefined
    async function send() {
      clearTimeout(timer)
      if (!storedKeys(openQuestionPrefix).length) return
      const { sendTapped } = await import('@/duel/play/sendTapped')
      if ((await sendTapped(client)) && !isOver) timer = setTimeout(trySending, hurriedPauseMs)
    }
    const trySending = () => void send().catch(() => {})
    trySending()
    window.addEventListener('online', trySending)
    return () => {
      isOver = true
      clearTimeout(timer)
      window.removeEventListener('online', trySending)
    }
  }, [userId, client])
}
