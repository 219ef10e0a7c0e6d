import { useEffect, useEffectEvent, useState } from 'react'
import type { TourStep } from '../guideRecords'
import { type CoachNarration, useCoachVoice } from '../voice/coachVoice'
import { readingMs } from './stepTime'

const voiceLimitMs = 4000
const afterVoiceMs = 1500

/**
 * Calls `onEnd` for an automatic step: after its narration has ended, or after the reading time if no narration plays.
 * Returns the reading time while that countdown runs, and null otherwise.
 */
export function useStepTimer(
  step: TourStep,
  isHeld: boolean,
  narration: CoachNarration | null,
  onEnd: () => void,
): number | null {
  const { muted, src, status: playerStatus } = useCoachVoice()
  const status = src !== null && src === narration?.src ? playerStatus : 'idle'
  const [isLate, setLate] = useState(false)
  const [shownAt] = useState(() => performance.now())
  const end = useEffectEvent(onEnd)

  const isAuto = step.advance === 'auto' && !isHeld
  const canSpeak = narration !== null && !muted && status !== 'blocked' && status !== 'error'
  const isAwaited = canSpeak && (status === 'idle' || status === 'loading')
  const speaks = canSpeak && !(isAwaited && isLate)
  const timerMs = isAuto && !speaks ? readingMs(step) : null
  const hasSpoken = isAuto && speaks && status === 'ended'

  useEffect(() => {
    if (!isAuto || !isAwaited) return
    const timer = setTimeout(() => setLate(true), voiceLimitMs)
    return () => clearTimeout(timer)
  }, [isAuto, isAwaited])

  useEffect(() => {
    if (timerMs === null) return
    const timer = setTimeout(() => end(), timerMs)
    return () => clearTimeout(timer)
  }, [timerMs])

  useEffect(() => {
    if (!hasSpoken) return
    const leftMs = shownAt + (step.autoMs ?? 0) - performance.now()
    const timer = setTimeout(() => end(), Math.max(afterVoiceMs, leftMs))
    return () => clearTimeout(timer)
  }, [hasSpoken, shownAt, step.autoMs])

  return timerMs
}
