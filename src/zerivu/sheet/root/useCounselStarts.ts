import { useEffect, useEffectEvent, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { type CounselGoal, setGoal } from '../../settings/tutorSettings'
import { counselStartOf } from './counselStart'

interface CounselHost {
  goal: CounselGoal | null
  send: (text: string) => void
  /** Puts the text into the composer. */
  prepare: (text: string) => void
  openGoals: () => void
}

/** Carries out the buttons of the counsel welcome. A plan that has no goal yet waits until one is picked. */
export function useCounselStarts({ goal, send, prepare, openGoals }: CounselHost) {
  const [held, setHeld] = useState<string | null>(null)
  const [released, setReleased] = useState<string | null>(null)

  const sendReleased = useEffectEvent(send)
  useEffect(() => {
    // Sent from an effect, the question carries the goal that was just picked.
    if (released === null) return
    setReleased(null)
    sendReleased(released)
  }, [released])

  return {
    /** The next goal that is picked sends a question. */
    isWaiting: held !== null,
    start(buttonId: string) {
      const entry = counselStartOf(buttonId)
      if (!entry) return
      trackEvent('ai_counsel_start')
      if (entry.plans && !goal) {
        setHeld(entry.text)
        openGoals()
      } else if (entry.photo) prepare(entry.text)
      else send(entry.text)
    },
    pickGoal(picked: CounselGoal) {
      trackEvent('ai_goal_pick')
      setGoal(picked)
      setReleased(held)
      setHeld(null)
    },
    /** Forgets the plan that waits for a goal. */
    drop: () => setHeld(null),
  }
}
