import { useEffect, useEffectEvent, useState } from 'react'
import type { ZerivuChat, ZerivuSendInput } from '../../chat/useZerivuChat'

interface QueueHost {
  chat: Pick<ZerivuChat, 'busy' | 'lastOutcome'>
  /** Nothing has come yet of the answer to the last question. */
  isUnanswered: boolean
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

const isOfCard = ({ chosen }: Waiting) => chosen?.reply === true

/**
 * Sends a question, or lets it wait for the running answer. After a failed answer it isn't sent: it would take the place
 * of the question that the student can still ask again. The composer keeps what was written. A card's question stands
 * nowhere else, and its card may be used up, so it waits for the next answer. In another conversation no question is sent.
 */
export function useQueuedSend(host: QueueHost) {
  const { chat, isUnanswered, threadId, hasContent, isReading, canSend, send } = host
  const [waiting, setWaiting] = useState<readonly Waiting[]>([])
  const { busy, lastOutcome } = chat
  const wanted = waiting.filter(one => one.threadId === threadId && (one.chosen || hasContent))
  if (wanted.length < waiting.length) setWaiting(wanted)

  const goOn = useEffectEvent((next: Waiting, others: readonly Waiting[]) => {
    // A student who stops an answer has read enough of it, unless there was nothing to read.
    const isOver = lastOutcome === 'answered' || (lastOutcome === 'stopped' && !isUnanswered && isOfCard(next))
    if (isOver) {
      setWaiting(others)
      if (next.chosen || canSend) send(next.chosen)
      return
    }
    const kept = waiting.filter(isOfCard)
    if (kept.length < waiting.length) setWaiting(kept)
  })
  useEffect(() => {
    const [next, ...others] = waiting
    if (next && !busy && (next.chosen || !isReading)) goOn(next, others)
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
      const kept = isReply ? waiting : waiting.filter(isOfCard)
      setWaiting([...kept, { threadId, chosen }])
    },
  }
}
