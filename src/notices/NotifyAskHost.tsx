import { useEffect, useState } from 'react'
import { useNavStack } from '@/core/nav/navStack'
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

  // A round ends by itself, also while the student answers a duel's question against the clock. The other moments follow
  // what she has just done on the page.
  const isOnTab = useNavStack(({ stack }) => stack.at(-1)?.kind === 'tab')
  const isWaiting = moment !== null && (moment !== 'round' || isOnTab)
  // The focus scene, for example, may be showing its backdrops when the student starts the first round.
  useEffect(() => (isWaiting ? whenScreenIsFree(() => setOpen(true), 0) : undefined), [isWaiting])

  const finish = () => {
    setOpen(false)
    setMoment(null)
  }
  return <NotifyAskSheet open={open} moment={moment ?? 'zerivu'} onDone={finish} />
}
