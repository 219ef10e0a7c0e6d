import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { hasContent, isPhotoQuestion, questionPrice, type ScopeKind } from '../../composer/composerRules'
import { composerHints, composerPlaceholder } from '../../composer/composerTexts'
import { ModeBar } from '../../composer/pickers/ModeBar'
import { quickCommands } from '../../composer/quickCommands'
import type { useSlashMenu } from '../../composer/useSlashMenu'
import { composerStarters, goalLabel, setSpeed } from '../../settings/tutorSettings'
import { ZerivuComposerDock } from '../ZerivuComposerDock'
import { tutorSuggestions } from './suggestions'
import type { Tutor } from './useTutor'

interface TutorFootProps {
  tutor: Tutor
  slash: ReturnType<typeof useSlashMenu>
}

/** The composer of the tutor's sheet, with what stands above it. */
export function TutorFoot({ tutor, slash }: TutorFootProps) {
  const { props, choices, book, prices, box, chat, blocked, send, queue, write, openPanel, notice, setNotice } = tutor
  const { counsel, hasModes, speed } = choices
  const { needsBook } = book
  const { costs, isExact } = prices
  const { messages, busy } = chat
  const isEmpty = messages.length === 0

  const isFilled = hasContent(box)
  const isPhoto = isPhotoQuestion(box, messages)
  const price = questionPrice(costs, { counsel, deep: speed === 'deep' })
  const cost = isPhoto ? costs.image_chat : price

  const suggestions = tutorSuggestions({
    isClosed: busy || needsBook || blocked,
    counsel,
    hasQuote: box.quote !== null,
    isEmpty,
    lastAnswer: tutor.lastAnswer,
  })
  const pickSuggestion = useLatestCallback((id: string) => {
    const starter = composerStarters.find(one => id === `start-${one.id}`)
    const command = quickCommands.find(one => id === `cmd-${one.id}`)
    if (starter) {
      if (hasModes) trackEvent('ai_starter')
      const begun = starter.before + box.text.trim()
      write(begun + starter.after, { caret: begun.length })
    } else if (command) send({ text: command.text, action: command.action === 'quiz' ? 'quiz' : undefined })
    else send({ text: id.slice('q:'.length) })
  })

  const openScope = useLatestCallback((kind: Exclude<ScopeKind, 'exam'>) => {
    const { page, resourceId, chapter, goftar } = box.scope
    if (kind !== 'page') tutor.openTopic((kind === 'chapter' ? chapter : goftar)?.id)
    else if (page != null) props.onOpenPrintedPage(page, resourceId)
  })
  const submit = useLatestCallback(() => queue.submit())
  const openBooks = () => openPanel('book')
  const openTeachers = () => openPanel('teacher')
  const slashKeys = useLatestCallback(slash.onKeyDown)
  const pickSlash = useLatestCallback(slash.pick)
  const openSlash = useLatestCallback(() => slash.open(false))

  const teacher = { teacherId: book.teacherId ?? '', teacherLabel: book.teacherLabel }
  const hasActions = hasModes && !counsel && !needsBook && !blocked
  const emptyLabel = props.topics.length ? 'چیزی با این اسم پیدا نشد.' : 'برای این کتاب هنوز فصلی ثبت نشده.'
  const state = { blocked, counsel, needsBook }
  return (
    <ZerivuComposerDock
      notice={notice}
      onNoticeShown={() => setNotice(null)}
      slash={
        slash.slash && !needsBook
          ? {
              options: slash.options,
              activeIndex: slash.index,
              onPick: pickSlash,
              onHover: slash.setIndex,
              emptyLabel,
            }
          : null
      }
      suggestions={suggestions}
      onPickSuggestion={pickSuggestion}
      lead={hasActions ? { label: 'همهٔ کارها', onOpen: () => openPanel('actions') } : null}
      hasMessages={!isEmpty}
      dock={
        hasModes
          ? null
          : { book: book.book, bookLabel: book.label, ...teacher, onPickBook: openBooks, onPickTeacher: openTeachers }
      }
      composer={{
        fieldRef: tutor.field,
        text: box.text,
        onText: box.setText,
        onKeyDown: slashKeys,
        onCaret: slash.sync,
        scope: box.scope,
        onScope: box.setScope,
        onOpenScope: openScope,
        quote: box.quote,
        onClearQuote: () => box.setQuote(null),
        files: box.files,
        reading: box.reading,
        setReading: box.setReading,
        onFiles: box.setFiles,
        onFileError: setNotice,
        cost: isFilled ? cost : undefined,
        costExact: isExact,
        speed:
          speed && !isPhoto ? { value: speed, onChange: setSpeed, fast: costs.chat, deep: costs.chat_deep } : undefined,
        modes: hasModes
          ? {
              head: (
                <ModeBar
                  mode={counsel ? 'counsel' : 'lesson'}
                  onMode={tutor.switchMode}
                  book={book.book}
                  bookLabel={book.label}
                  onPickBook={openBooks}
                  goal={goalLabel(choices.goal)}
                  goalSet={choices.goal !== null}
                  onPickGoal={() => openPanel('goal')}
                  {...teacher}
                  onPickTone={openTeachers}
                  disabled={blocked}
                />
              ),
              restCost: blocked || needsBook ? undefined : price,
              tone: counsel ? 'counsel' : 'lesson',
            }
          : undefined,
        disabled: blocked,
        placeholder: composerPlaceholder({ ...state, modes: hasModes }),
        hints: isEmpty ? composerHints(state, book.label) : null,
        busy,
        queued: queue.queued,
        canSend: tutor.canSend,
        onSubmit: submit,
        onStop: chat.stop,
        onSlash: openSlash,
      }}
    />
  )
}
