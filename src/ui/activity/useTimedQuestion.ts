import { useEffect } from 'react'
import { openTimedQuestion } from '@/core/timedQuestion'
import { useScreenActive } from '../env/screenActive'

/** Says that the student's time is running, for as long as the calling screen isn't covered. */
export function useTimedQuestion(isOpen: boolean) {
  const isRunning = useScreenActive() && isOpen
  useEffect(() => (isRunning ? openTimedQuestion() : undefined), [isRunning])
}
