import { useEffect } from 'react'
import { useScreenActive } from '../env/screenActive'

// While the student answers against a clock, nothing may open over her question by itself.

let open = 0

/** Says that the student's time is running, for as long as the calling screen isn't covered. */
export function useTimedQuestion(isOpen: boolean) {
  const isRunning = useScreenActive() && isOpen
  useEffect(() => {
    if (!isRunning) return
    open++
    return () => void open--
  }, [isRunning])
}

export const isTimedQuestionOpen = () => open > 0
