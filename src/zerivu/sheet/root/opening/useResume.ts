import { useEffect, useEffectEvent, useRef } from 'react'
import type { ChatThreads } from '../../../chat/useChatThreads'
import { normaliseMode, setMode, useModeStore } from '../../../settings/tutorSettings'
import { threadToResume } from './threadToResume'

interface Resuming {
  /** Changes each time the tutor is opened afresh. */
  newChatKey: number
  /** Changes each time it is opened for a lesson. */
  lessonKey: number
  /** True once it is known which book the tutor answers from. */
  isReady: boolean
  bookLabel: string | null
  /** True if the tutor has several modes. */
  modes: boolean
  busy: boolean
  threads: ChatThreads
  startNew: () => void
}

/** Chooses the conversation each time the tutor is opened afresh: it goes on with the last one, or starts anew. */
export function useResume(resuming: Resuming) {
  const { newChatKey, lessonKey, isReady, bookLabel, modes, busy, threads, startNew } = resuming
  const resume = useEffectEvent(() => {
    // The mode may have been changed by this very opening, which is not drawn yet.
    const mode = modes ? useModeStore.getState().mode : null
    const thread = threadToResume(threads.threads, { mode, bookLabel }, Date.now())
    if (!thread) startNew()
    else if (thread.id !== threads.threadId) threads.open(thread.id)
  })

  const isLoaded = useRef(false)
  const followThread = useEffectEvent(() => {
    if (!modes) return
    const isFirst = !isLoaded.current
    isLoaded.current = true
    const thread = threads.threads.find(({ id }) => id === threads.threadId)
    if (!thread?.messages.length) return
    const mode = normaliseMode(thread.mode)
    // A page begins with the newest conversation. Before a reload the student may have been in another one, or about to
    // begin one, and the question that is still in the composer must not go to the counsellor instead.
    if (isFirst && mode !== useModeStore.getState().mode) resume()
    else setMode(mode)
  })
  const { threadId } = threads
  // The student can change the mode, so it follows the conversation only when another one is opened.
  useEffect(() => followThread(), [threadId, modes])

  // What the student brings from a book is no matter for the counsellor. This comes after the effect above, which would
  // bring the counsellor back. It doesn't wait until the book is known, because the student can already ask and pay.
  const handledLesson = useRef(0)
  const leaveCounsel = useEffectEvent(() => {
    if (useModeStore.getState().mode !== 'counsel') return
    // The conversation is saved with the mode that it had.
    startNew()
    setMode('lesson')
  })
  useEffect(() => {
    if (!modes || lessonKey === handledLesson.current) return
    handledLesson.current = lessonKey
    leaveCounsel()
  }, [lessonKey, modes])

  // On a slow line the student may ask before the book is known, and the answer must not be taken away when it is. After
  // another opening for a lesson it may be about another book.
  const askedLesson = useRef<number | null>(null)
  const noteLesson = useEffectEvent(() => {
    if (!isReady) askedLesson.current = lessonKey
  })
  useEffect(() => {
    if (busy) noteLesson()
  }, [busy])

  const handledKey = useRef(0)
  useEffect(() => {
    if (!isReady) return
    const isBegun = askedLesson.current === lessonKey
    askedLesson.current = null
    if (newChatKey === handledKey.current) return
    handledKey.current = newChatKey
    if (!isBegun) resume()
  }, [newChatKey, lessonKey, isReady])
}
