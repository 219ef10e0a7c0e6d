import { useEffect, useEffectEvent, useState } from 'react'
import type { ZerivuChat, ZerivuSendInput } from '../../chat/useZerivuChat'

interface QueueHost {
  chat: Pick<ZerivuChat, 'busy' | 'lastOutcome'>
  /** The conversation on the screen. */
  threadId: string
  hasContent: boolean
  canSend: boolean
  /** Sends the given question, or else what the composer holds. */
  send: (chosen: ZerivuSendInput | null) => void
}

interface Waiting {
  threadId: string
  /** A question that the student chose from a menu. Null for the composer's own. */
  chosen: ZerivuSendInput | null
}

/**
 * Sends a question, or lets it wait for the running answer. After a failed answer it isn't sent: it would take the place
 * of the question that the student can still ask again. The same holds for another conversation. The composer keeps what
 * was written.
 */
export function useQueuedSend({ chat, threadId, hasContent, canSend, send }: QueueHost) {
  const [waiting, setWaiting] = useState<Waiting | null>(null)
  const { busy, lastOutcome } = chat
  if (waiting && (waiting.threadId !== threadId || !(waiting.chosen || hasContent))) setWaiting(null)

  const leave = useEffectEvent(({ chosen }: Waiting) => {
    if (lastOutcome === 'answered' && (chosen || canSend)) send(chosen)
  })
  useEffect(() => {
    if (!waiting || busy) return
    setWaiting(null)
    leave(waiting)
  }, [waiting, busy])

  return {
    queued: waiting !== null,
    submit: (chosen: ZerivuSendInput | null = null) => (busy ? setWaiting({ threadId, chosen }) : send(chosen)),
  }
}
