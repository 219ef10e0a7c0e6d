import { useEffect, useEffectEvent, useState } from 'react'
import { usePageVisible } from '@/ui/env/signals'
import { claimAutoAsk } from './autoAsk'

interface AutoAsk {
  messageId: string
  /** The question can be paid and asked now. */
  ready: boolean
  onAsk: () => void
}

/** Asks once as soon as the question is ready. Returns true while it does. A hidden window waits until it is seen. */
export function useAutoAsk({ messageId, ready, onAsk }: AutoAsk) {
  const [asking, setAsking] = useState(false)
  const isSeen = usePageVisible()
  const ask = useEffectEvent(onAsk)

  useEffect(() => {
    if (!ready || !isSeen) return
    let isDropped = false
    claimAutoAsk(messageId).then(
      isMine => {
        if (!isMine || isDropped) return
        setAsking(true)
        ask()
      },
      () => {},
    )
    return () => {
      isDropped = true
      setAsking(false)
    }
  }, [messageId, ready, isSeen])
  return asking
}
