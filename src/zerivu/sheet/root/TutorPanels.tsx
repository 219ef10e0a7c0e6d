import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { TutorBookEntry } from '../../entry/tutorProps'
import { tutorActions, type ZerivuAction } from '../panels/tutorActions'
import { ZerivuPanels } from '../panels/ZerivuPanels'
import type { Tutor } from './useTutor'

interface TutorPanelsProps {
  tutor: Tutor
  /** Lets the student pick a chapter or a lesson in the composer. */
  openTopicMenu: () => void
}

/** A panel is gone by then, and the composer can have the focus. */
const panelClosedMs = 320

export function TutorPanels({ tutor, openTopicMenu }: TutorPanelsProps) {
  const { props, choices, book, prices, box, chat, queue, openPanel, closePanel, setPanel } = tutor
  const { threads, threadId, open, remove } = chat.threads
  const { goftar, chapter } = box.scope

  const pickBook = useLatestCallback(({ id }: TutorBookEntry) => {
    // A refusal is seen in the composer, which shows the old book again.
    book.setBook(id).catch(() => {})
  })
  const pickTeacher = useLatestCallback((id: string) => {
    if (choices.hasModes) trackEvent('ai_tone_pick')
    book.setTeacher(id)
  })
  const addBook = useLatestCallback(() => {
    setPanel(null)
    props.onExploreBooks()
  })
  const pickAction = useLatestCallback(({ send: action, text }: ZerivuAction) => {
    trackEvent('ai_action_pick')
    if (action) queue.submit({ text, action })
    else tutor.prepare(text, { delayMs: panelClosedMs })
  })
  const pickScope = useLatestCallback(() => {
    trackEvent('ai_scope_open')
    setPanel(null)
    setTimeout(openTopicMenu, panelClosedMs)
  })
  const pickGoal = useLatestCallback(tutor.counselStarts.pickGoal)

  return (
    <ZerivuPanels
      panel={tutor.panel}
      onClose={closePanel}
      books={props.books}
      bookId={book.id}
      onPickBook={pickBook}
      onAddBook={addBook}
      teachers={book.teachers}
      teacherId={book.teacherId}
      onPickTeacher={pickTeacher}
      threads={threads}
      threadId={threadId}
      onOpenThread={open}
      onDeleteThread={remove}
      onNew={tutor.startNew}
      layer={props.layer}
      modes={
        choices.hasModes
          ? {
              actions: tutorActions(prices.costs),
              exact: prices.isExact,
              onPickAction: pickAction,
              scopeLabel: goftar?.label ?? chapter?.label ?? null,
              onPickScope: pickScope,
              hasOutline: props.topics.length > 0,
              teacherLabel: book.teacherLabel,
              onOpenTeacher: () => openPanel('teacher'),
              goal: choices.goal,
              onPickGoal: pickGoal,
              isPlanWaiting: tutor.counselStarts.isWaiting,
            }
          : null
      }
    />
  )
}
