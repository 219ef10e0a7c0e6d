import { memo } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import type { ChatThread } from '../../chat/threads'
import type { StudyContext } from '../../entry/studyContext'
import type { TutorBookEntry } from '../../entry/tutorProps'
import type { CounselGoal } from '../../settings/tutorSettings'
import { TeacherPicker } from '../../teachers/TeacherPicker'
import { ConversationHistory } from '../history/ConversationHistory'
import { CounselGoalPicker } from './CounselGoalPicker'
import type { ZerivuAction } from './tutorActions'
import { ZerivuActionsSheet } from './ZerivuActionsSheet'

/** What is open over the conversation. */
export type ZerivuPanel = 'book' | 'teacher' | 'actions' | 'goal' | 'history' | null

/** What the panels of the tutor's modes need. */
interface PanelModes {
  actions: readonly ZerivuAction[]
  exact: boolean
  onPickAction: (action: ZerivuAction) => void
  scopeLabel: string | null
  onPickScope: () => void
  hasOutline: boolean
  teacherLabel: string
  onOpenTeacher: () => void
  goal: CounselGoal | null
  onPickGoal: (goal: CounselGoal) => void
  /** The goal is picked for a plan, which is asked for at once. */
  isPlanWaiting: boolean
}

interface ZerivuPanelsProps {
  panel: ZerivuPanel
  onClose: () => void
  books: readonly TutorBookEntry[]
  /** The book that the tutor answers from. */
  bookId: number | null
  onPickBook: (entry: TutorBookEntry) => void
  onAddBook: () => void
  teachers: StudyContext['teachers']
  teacherId: string | null
  onPickTeacher: (id: string) => void
  threads: readonly ChatThread[]
  threadId: string
  onOpenThread: (id: string) => void
  onDeleteThread: (id: string) => void
  onNew: () => void
  layer: number
  /** Null while the tutor has no modes. */
  modes: PanelModes | null
}

/** The panels all stay mounted, so that each can play its own closing. */
export const ZerivuPanels = memo(function ZerivuPanels(props: ZerivuPanelsProps) {
  const { panel, onClose, books, bookId, onPickBook, teacherId, layer, modes } = props
  const current = books.find(({ id }) => id === bookId)
  const entryOf = (ref: string) => books.find(({ book }) => book.id === ref)
  return (
    <>
      <BookPickerSheet
        open={panel === 'book'}
        onClose={onClose}
        layer={layer}
        title="از روی کدوم کتاب جواب بدم؟"
        description="هر جوابی که می‌دم از منابع همین کتاب میاد."
        books={books.map(({ book }) => book)}
        currentBookId={current?.book.id}
        describe={book => entryOf(book.id)?.meta}
        onSelect={book => {
          const entry = entryOf(book.id)
          if (entry && entry !== current) onPickBook(entry)
        }}
        onAddBook={props.onAddBook}
      />
      <TeacherPicker
        open={panel === 'teacher'}
        onClose={onClose}
        layer={layer}
        teachers={props.teachers}
        currentId={teacherId}
        onPick={props.onPickTeacher}
        samples={modes !== null}
      />
      {modes && (
        <>
          <ZerivuActionsSheet
            open={panel === 'actions'}
            onClose={onClose}
            layer={layer}
            actions={modes.actions}
            exact={modes.exact}
            onPick={modes.onPickAction}
            scopeLabel={modes.scopeLabel}
            onPickScope={modes.onPickScope}
            hasOutline={modes.hasOutline}
            teacherId={teacherId}
            teacherLabel={modes.teacherLabel}
            onPickTeacher={modes.onOpenTeacher}
          />
          <CounselGoalPicker
            open={panel === 'goal'}
            onClose={onClose}
            layer={layer}
            current={modes.goal}
            onPick={modes.onPickGoal}
            isFinal={modes.isPlanWaiting}
          />
        </>
      )}
      <ConversationHistory
        open={panel === 'history'}
        onClose={onClose}
        threads={props.threads}
        activeId={props.threadId}
        onOpen={id => {
          props.onOpenThread(id)
          onClose()
        }}
        onDelete={props.onDeleteThread}
        onNew={props.onNew}
      />
    </>
  )
})
