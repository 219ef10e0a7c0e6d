import { useEffect } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { CoachVoiceStatus } from './coachVoice'

/** Calls back at every frame while the narration plays, and once at any other change of its status. */
export function useWhileLive(status: CoachVoiceStatus, callback: () => void) {
  const run = useLatestCallback(callback)
  useEffect(() => {
    let frame = 0
    const next = () => {
      run()
      if (status === 'playing' || status === 'loading') frame = requestAnimationFrame(next)
    }
    next()
    return () => cancelAnimationFrame(frame)
  }, [status, run])
}
