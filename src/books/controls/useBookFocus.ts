import { useEffect, useRef } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useStudyStore, whenStudyHydrated } from '@/study/data/store/studyStore'
import { useChooseTask } from '@/study/timer/pickers/useChooseTask'

/**
 * Returns the action that starts or resumes a round on the book, and the properties of the `EndRoundSwitchSheet` with
 * which the student first agrees to end a round on something else. Otherwise its minutes would go to the wrong book.
 */
export function useBookFocus({ id, entityId, shortTitle, title }: BookRecord, onFocus: () => void) {
  const { pending, busy, choose, confirm, cancel } = useChooseTask(onFocus)

  // On a slow device a tap waits. Only the last one then counts, and none if the page has been closed or covered.
  const lastTap = useRef<symbol>(undefined)
  useEffect(
    () => () => {
      lastTap.current = undefined
    },
    [],
  )

  async function focus() {
    const tap = Symbol()
    lastTap.current = tap
    // Until the stored timer has been read, none seems to be running.
    await whenStudyHydrated()
    if (lastTap.current !== tap) return
    const { status, bookRef } = useStudyStore.getState().timer
    if (status === 'idle' || bookRef === id) return onFocus()
    const book = entityId === undefined ? undefined : { id: entityId, ref: id, label: shortTitle ?? title }
    await choose({ book, start: true })
  }
  return { focus, endRound: { open: pending !== null, busy, onConfirm: confirm, onCancel: cancel } }
}
