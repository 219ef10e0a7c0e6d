import { useEffect, useEffectEvent, useState } from 'react'
import type { ZerivuChat, ZerivuSendInput } from '../../chat/useZerivuChat'

interface QueueHost {
  chat: Pick<ZerivuChat, 'busy' | 'lastOutcome'>
  /** The conversation on the screen. */
  threadId: string
  hasContent: boolean
  /** A photo of the composer's question is still being read. */
  isReading: boolean
  canSend: boolean
  /** Sends the given question, or else what the composer holds. */
  send: (chosen: ZerivuSendInput | null) => void
}

interface Waiting {
  threadId: string
  /** A question that the student chose from a menu or a card. Null for the composer's own. */
  chosen: ZerivuSendInput | null
}

/**
 * Sends a question, or lets it wait for the running answer. After a failed answer it isn't sent: it would take the place
 * of the question that the student can still ask again. The same holds for another conversation. The composer keeps what
 * was written.
 */
export function useQueuedSend({ chat, threadId, hasContent, isReading, canSend, send }: QueueHost) {
  const [waiting, setWaiting] = useState<readonly Waiting[]>([])
  const { busy, lastOutcome } = chat
  const wanted = waiting.filter(one => one.threadId === threadId && (one.chosen || hasContent))
  if (wanted.length < waiting.length) setWaiting(wanted)

  const leave = useEffectEvent(({ chosen }: Waiting) => {
    if (lastOutcome === 'answered' && (chosen || canSend)) send(chosen)
  })
  useEffect(() => {
    const [next, ...others] = waiting
    if (!next || busy || (isReading && !next.chosen)) return
    setWaiting(others)
    leave(next)
  }, [waiting, busy, isReading])

  const isOwnWaiting = waiting.some(({ chosen }) => chosen === null)
  return {
    /** What the composer shows. A question in it that isn't sent yet is not the one that waits. */
    queued: isOwnWaiting || (waiting.length > 0 && !hasContent),
    submit(chosen: ZerivuSendInput | null = null) {
      if (!busy) return send(chosen)
      const isReply = chosen?.reply
      // A second tap on a card's button means the same question.
      if (isReply && waiting.some(one => one.chosen?.text === chosen.text)) return
      // A card's question leaves the composer alone. The others take its photos and scope with them, so one of them waits.
      const kept = isReply ? waiting : waiting.filter(one => one.chosen?.reply)
      setWaiting([...kept, { threadId, chosen }])
    },
  }
}
