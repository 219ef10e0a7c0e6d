import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readingMs } from '@/ui/activity/strayTaps'
import type { ZerivuSendInput } from '../../../chat/useZerivuChat'
import type { ComposerBox } from '../../../composer/useComposerBox'
import type { ZerivuAsk } from '../../../entry/tutorProps'
import { setMode } from '../../../settings/tutorSettings'

interface AskHost {
  open: boolean
  /** True once it is known which book the tutor answers from. */
  isReady: boolean
  ask: ZerivuAsk | null
  /** Called before anything is done, so that no question is asked twice. */
  onAskTaken: () => void
  /** True if the tutor has several modes. */
  modes: boolean
  busy: boolean
  isBeingAnswered: (text: string) => boolean
  needsBook: boolean
  box: ComposerBox
  send: (question: ZerivuSendInput) => void
  startNew: () => void
}

/** Starts a new conversation with what another screen wants asked. */
export function useTutorAsks(host: AskHost) {
  const { open, isReady, ask, busy } = host
  /** The ask waits for the new conversation and its mode to be drawn. */
  const [pending, setPending] = useState<ZerivuAsk | null>(null)

  const last = useRef({ text: '', takenAt: 0 })
  /** Beside the open tutor the button that asks stays in its place. A second tap on it would pay for two answers. */
  function isSecondTap(text: string) {
    const { current } = last
    last.current = { text, takenAt: performance.now() }
    const isQuick = text === current.text && last.current.takenAt < current.takenAt + readingMs
    return isQuick || host.isBeingAnswered(text)
  }
  const take = useEffectEvent((taken: ZerivuAsk) => {
    host.onAskTaken()
    if (!taken.draft && isSecondTap(taken.text)) return
    host.startNew()
    if (host.modes) setMode(taken.mode)
    setPending(taken)
  })
  useEffect(() => {
    if (open && isReady && ask) take(ask)
  }, [open, isReady, ask])

  const deliver = useEffectEvent(({ text, draft, exam }: ZerivuAsk) => {
    const { box, needsBook, send } = host
    if (draft) {
      box.setScope(exam ? { exam } : {})
      if (text) box.prepare(text)
    } else if (needsBook) box.prepare(text)
    // What the student has prepared in the composer, such as a photo, belongs to another question.
    else send({ text, reply: true })
  })
  useEffect(() => {
    if (!pending || busy) return
    setPending(null)
    deliver(pending)
  }, [pending, busy])
}
