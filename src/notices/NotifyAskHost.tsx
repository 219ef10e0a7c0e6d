import { useEffect, useState } from 'react'
import { shouldAskNotifications } from '@/study/shared/notifications'
import { NotifyAskSheet } from '@/study/timer/notify/NotifyAskSheet'
import type { NotifyAskMoment } from '@/ui/device/notifyAsk'

/** Opens the notification permission sheet when a part of the app requests it, if the student may be asked now. */
export function NotifyAskHost() {
  const [moment, setMoment] = useState<NotifyAskMoment | null>(null)
  useEffect(() => {
    let left = false
    const ask = async (event: Event) => {
      const asked = (event as CustomEvent<NotifyAskMoment>).detail
      const isRight = await shouldAskNotifications().catch(() => false)
      // A later request doesn't change a sheet that is already open.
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
