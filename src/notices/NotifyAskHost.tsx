import { useEffect, useState } from 'react'
import { shouldAskNotifications } from '@/study/shared/notifications'
import { NotifyAskSheet } from '@/study/timer/notify/NotifyAskSheet'
import type { NotifyAskMoment } from '@/ui/device/notifyAsk'

/** Offers the notification permission when some part of the app finds the moment right. */
export function NotifyAskHost() {
  const [moment, setMoment] = useState<NotifyAskMoment | null>(null)
  useEffect(() => {
    let left = false
    const ask = async (event: Event) => {
      const asked = (event as CustomEvent<NotifyAskMoment>).detail
      const isRight = await shouldAskNotifications().catch(() => false)
      // The first moment stays while its sheet is open.
      if (isRight && !left) setMoment(held => held ?? asked)
    }
    window.addEventListener('velmor:notify-ask', ask)
    return () => {
      left = true
      window.removeEventListener('velmor:notify-ask', ask)
    }
  }, [])
  return <NotifyAskSheet open={moment !== null} moment={moment ?? 'zerivu'} onDone={() => setMoment(null)} />
}
