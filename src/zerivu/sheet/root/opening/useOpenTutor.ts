import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useNavStack } from '@/core/nav/navStack'
import { getActiveTour, useTourRunning } from '@/guides/tour/tourEngine'
import { requestNotifyAsk } from '@/ui/device/notifyAsk'
import { useModeStore } from '../../../settings/tutorSettings'
import type { ZerivuPanel } from '../../panels/ZerivuPanels'

/** The sheet has come to rest by then. */
const bookPanelDelayMs = 420
const settledMs = 450

interface OpenTutor {
  open: boolean
  needsBook: boolean
  /** What another screen has prepared for the next question. */
  draft: string
  quote: object | null
  field: RefObject<HTMLTextAreaElement | null>
  setPanel: (change: (panel: ZerivuPanel) => ZerivuPanel) => void
  /** Tells whether an answer has arrived since the last call. */
  takeAnswered: () => boolean
}

/** Does what belongs to the opening and the closing of the tutor's sheet. */
export function useOpenTutor(tutor: OpenTutor) {
  const { open, needsBook, draft, quote, field } = tutor
  const setPanel = useEffectEvent(tutor.setPanel)
  const takeAnswered = useEffectEvent(tutor.takeAnswered)

  useEffect(() => {
    if (!open) setPanel(() => null)
  }, [open])

  // She is asked once, and again when she comes back from the counsellor, who needs no book. A choice that is lost on the way
  // to the server is no reason to ask: by the time this is known she may be writing.
  const { mode } = useModeStore()
  const hasAskedForBook = useRef(false)
  useEffect(() => {
    hasAskedForBook.current = false
  }, [open, mode])

  // The book picker would cover what a guided tour points at, so it waits until the tour has ended. A student who closed it
  // before the tour isn't asked again.
  const isTouring = useTourRunning()
  useEffect(() => {
    if (!open || !needsBook || isTouring || hasAskedForBook.current) return
    const timer = setTimeout(() => {
      // The tutor's own tour may be due in the same moment. Whichever comes second has to find the other one open.
      if (getActiveTour()) return
      hasAskedForBook.current = true
      flushSync(() => setPanel(panel => panel ?? 'book'))
    }, bookPanelDelayMs)
    return () => clearTimeout(timer)
  }, [open, needsBook, isTouring])

  useEffect(() => {
    if (!open || (!draft && !quote)) return
    const timer = setTimeout(() => field.current?.focus({ preventScroll: true }), settledMs)
    return () => clearTimeout(timer)
  }, [open, draft, quote, field])

  // The tutor also closes for the page that an answer leads to, which the question must not cover. So it waits until the
  // student has left the tutor and the book.
  const isInUse = useNavStack(({ stack }) => stack.some(({ kind }) => kind === 'ai' || kind === 'reader'))
  const isLeft = !open && !isInUse
  useEffect(() => {
    if (!isLeft) return
    const timer = setTimeout(() => takeAnswered() && requestNotifyAsk('zerivu'), settledMs)
    return () => clearTimeout(timer)
  }, [isLeft])
}
