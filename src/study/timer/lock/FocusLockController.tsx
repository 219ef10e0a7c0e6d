import { useEffect } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { vibrate } from '@/ui/device/vibrate'
import { showToast } from '@/ui/toast/toast'
import { useStudyStore } from '../../data/store/studyStore'
import { stopFocusLock, useFocusLockStore, watchFocusLock } from '../../data/timer/focusLock'
import { focusLockReleased } from '../../shared/timerLock'
import { focusSessionId, timesText } from './useFocusLockView'

function announceLock(times: number) {
  vibrate([16, 60, 24])
  showToast(`قفل شد؛ آفرینت ${timesText(times)} می‌شه`, {
    id: 'focus-lock',
    description: 'تا آخر این دور فقط داخل ولموری؛ داخل خود اپ هر جا بخوای می‌تونی بری.',
  })
}

function releaseLock() {
  if (useFocusLockStore.getState().wanted) void stopFocusLock()
}

/** Keeps the lock in step with the round. */
export function FocusLockController() {
  const isEnabled = useFeatureFlag('focus_lock')
  const wanted = useFocusLockStore(state => state.wanted)
  const times = useStudyStore(state => state.rules.lock_multiplier)
  const sessionId = useStudyStore(({ timer }) => focusSessionId(timer))
  const isCounting = useStudyStore(({ timer }) => timer.phase === 'focus' && timer.status === 'running')

  useEffect(() => {
    if (wanted) return watchFocusLock(sessionId, isCounting, focusLockReleased, () => announceLock(times))
  }, [wanted, sessionId, isCounting, times])

  useEffect(
    () =>
      useStudyStore.subscribe(({ timer }, before) => {
        const ended = focusSessionId(before.timer)
        if (ended && ended !== focusSessionId(timer)) releaseLock()
      }),
    [],
  )

  useEffect(() => {
    if (!isEnabled) releaseLock()
  }, [isEnabled])

  return null
}
