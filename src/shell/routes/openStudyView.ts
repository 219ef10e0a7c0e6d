import { useStudyStore } from '@/study/data/store/studyStore'
import { setStudyView, studyViewStore } from '@/study/shared/studyPageState'

const isIdle = () => useStudyStore.getState().timer.status === 'idle'

let stop = () => {}

/**
 * Shows the view that a link names. A new round switches the study page to its timer. One that was running before the link
 * is heard of only later, from the device or the server, and must not take the view away.
 */
export function openStudyView(view: 'plan' | 'timer') {
  const openedAt = Date.now()
  stop()
  setStudyView(view)
  if (!isIdle()) return
  const stopTimer = useStudyStore.subscribe(({ timer }) => {
    if (timer.status === 'idle') return
    stop()
    if (Date.parse(timer.startedAt ?? '') < openedAt) setStudyView(view)
  })
  // While no round is known, only the student changes the view, and her choice stands.
  const stopView = studyViewStore.subscribe(() => isIdle() && stop())
  stop = () => {
    stopTimer()
    stopView()
  }
}
