import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { useModeStore, useSpeedStore } from '../../settings/tutorSettings'

/** How the student uses the tutor, as far as the tutor's features are switched on. */
export function useTutorChoices() {
  const hasModes = useFeatureFlag('zerivu_modes')
  const hasSpeeds = useFeatureFlag('zerivu_two_speed')
  const widgets = useFeatureFlag('zerivu_widgets')
  const { mode, goal } = useModeStore()
  const { speed } = useSpeedStore()
  const counsel = hasModes && mode === 'counsel'
  return {
    hasModes,
    counsel,
    widgets,
    goal,
    /** Null if the tutor has no modes. */
    mode: hasModes ? mode : null,
    /** Null if there is no choice. */
    speed: hasSpeeds && !counsel ? speed : null,
  }
}
