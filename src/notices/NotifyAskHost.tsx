import { useEffect, useState } from 'react'
import { shouldAskNotifications } from '@/study/shared/notifications'
import { NotifyAskSheet } from '@/study/timer/notify/NotifyAskSheet'
import { type NotifyAskMoment, takeNotifyAsk } from '@/ui/device/notifyAsk'
import { whenScreenIsFree } from './whenScreenIsFree'

/** Opens the notification permission sheet when a part of the app requests it, if the student may be asked now. */
export function NotifyAskHost() {
  const [moment, setMoment] = useState<NotifyAskMoment | null>(null)
  const [open, setOpen] = useState(false)
  useEffect(() => {
    let left = false
    const ask = async () => {
      const asked = takeNotifyAsk()
      const isRight = asked && (await shouldAskNotifications().catch(() => false))
      // A later request doesn't change a question that is already open or waiting.
      if (isRight && !left) setMoment(held => held ?? asked)
    }
    void ask()
    window.addEventListener('velmor:notify-ask', ask)
    return () => {
      left = true
      window.removeEventListener('velmor:notify-ask', ask)
    }
  }, [])

  // The focus scene, for example, may be showing its backdrops when the student starts the first round.
  useEffect(() => (moment ? whenScreenIsFree(() => setOpen(true), 0) : undefined), [moment])

  const finish = () => {
    setOpen(false)
    setMoment(null)
  }
  return <NotifyAskSheet open={open} moment={moment ?? 'zerivu'} onDone={finish} />
}
