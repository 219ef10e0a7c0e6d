import { useEffect, useEffectEvent, useRef } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useInvalidateMyExams } from '../data/examQueries'
import { useExamLogRequest } from './examLogRequest'

const SyllabusLog = lateComponent(() => import('./SyllabusLog').then(file => file.SyllabusLog), { when: 'use' })

/** The device first has to send what was read, which can take more than one attempt. */
const refreshAfterMs = [3000, 10_000]

/** Lets the student record what they read of an exam's budget. The exam screens open it through `useExamLogRequest`. */
export function ExamSyllabusSheet({ books }: { books: readonly BookRecord[] }) {
  const { request, close } = useExamLogRequest()
  const refreshExams = useDelayedExamRefresh()
  // The sheet keeps its content while it slides away.
  const shown = useLastShown(request)
  const book = books.find(({ id }) => id === shown?.bookRef)
  if (!shown || !book) return null
  return (
    <SyllabusLog
      open={request !== null}
      request={shown}
      book={book}
      onClose={close}
      onLogged={() => {
        trackEvent('exam_mark')
        refreshExams()
      }}
    />
  )
}

/** Each call replaces the refreshes of the one before. */
function useDelayedExamRefresh() {
  const invalidate = useInvalidateMyExams()
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  const cancel = () => timers.current.forEach(clearTimeout)
  const cancelOnLeave = useEffectEvent(cancel)
  useEffect(() => () => cancelOnLeave(), [])
  return () => {
    cancel()
    timers.current = refreshAfterMs.map(delay => setTimeout(invalidate, delay))
  }
}
