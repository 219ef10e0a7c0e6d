import { useStudyStore } from '@/study/data/store/studyStore'
import { useFocusMusic } from './musicStore'

export const isFocusRunning = () => {
  const { phase, status } = useStudyStore.getState().timer
  return phase === 'focus' && status === 'running'
}

/** True while a focus round runs whose music starts and stops with it. */
export const followsTimer = () => useFocusMusic.getState().onlyWhileFocusing && isFocusRunning()
