/*
 * Lays out the mode switch and, beside it, the controls that suit the current mode: the goal in
 * counsel mode, otherwise the book and the tone of the answers. It is fully controlled, so each
 * tap goes to a callback and the bar changes once the parent passes new props. The goal and the
 * book share BarButton, while the tone is a bare avatar whose name is given to screen readers and
 * in the tooltip.
 */
import type { ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { TutorMode } from '../../chat/tutorTables'
import { TeacherAvatar } from '../../teachers/TeacherAvatar'
import { ModeSwitch } from './ModeSwitch'

interface ModeBarProps {
  mode: TutorMode
  onMode: (mode: TutorMode) => void
  /**
   * Just the palette is needed here, for the small spine drawn as a gradient from entry 0 to entry
   * 2. Null shows a plus sign instead and marks the button as empty.
   */
  book: Pick<BookRecord, 'palette'> | null
  /**
   * Null puts the invitation to pick a book in both the visible label and the accessible name.
   */
  bookLabel: string | null
  onPickBook: () => void
  /** The goal's label. */
  goal: string
  /** False if the student has not chosen a goal yet. */
  goalSet?: boolean
  onPickGoal: () => void
  teacherId: string
  teacherLabel: string
  onPickTone: () => void
  /**
   * Blocks the switch and whichever buttons the mode shows, so the mode, goal, book and tone can't
   * be changed while it is true.
   */
  disabled: boolean
}

/** The head of the composer: what the tutor is for at the moment, and what it answers from. */
export function ModeBar({ goalSet = true, ...props }: ModeBarProps) {
  // The callbacks stay on props. goalSet was taken out in the signature, where an absent value
  // becomes true, so a parent that doesn't track it gets a goal in the ordinary colour.
  const { mode, book, bookLabel, goal, teacherId, teacherLabel, disabled } = props
  return (
    <div className="flex min-w-0 items-center gap-1.5">
      <ModeSwitch value={mode} onChange={props.onMode} disabled={disabled} />
      {mode === 'counsel' ? (
        <BarButton
          name={`هدف: ${goal}، عوض کردن`}
          label={goal}
          isEmpty={!goalSet}
          disabled={disabled}
          onClick={props.onPickGoal}
        >
          <Icon name="target" size={15} className="shrink-0" />
        </BarButton>
      ) : (
        <>
          <BarButton
            name={bookLabel ? `کتاب: ${bookLabel}، عوض کردن` : 'انتخاب کتاب'}
            label={bookLabel ?? 'انتخاب کتاب'}
            coach="zerivu.book"
            isEmpty={!book}
            disabled={disabled}
            onClick={props.onPickBook}
          >
            {book ? (
              <span
                className="h-4.5 w-2 shrink-0 rounded-[2px] inset-ring inset-ring-white/15"
                style={{ background: `linear-gradient(${book.palette[0]}, ${book.palette[2]})` }}
              />
            ) : (
              <Icon name="plus" size={15} strokeWidth={2.4} className="shrink-0" />
            )}
          </BarButton>
          <button
            {...coachAttr('zerivu.teacher')}
            type="button"
            aria-label={`لحن جواب: ${teacherLabel}، عوض کردن`}
            title={`لحن: ${teacherLabel}`}
            disabled={disabled}
            onClick={props.onPickTone}
            className="press-92 grid size-9 shrink-0 place-items-center rounded-full hover:bg-ink/6 disabled:opacity-40"
          >
            <TeacherAvatar id={teacherId} size={22} crop="face" />
          </button>
        </>
      )}
    </div>
  )
}

interface BarButtonProps {
  name: string
  label: string
  /**
   * The coach target of the button. Without it nothing is spread, as with the goal button, which
   * therefore carries no target.
   */
  coach?: string
  /** Nothing has been chosen yet. */
  isEmpty: boolean
  disabled: boolean
  onClick: () => void
  children: ReactNode
}

/**
 * The label truncates while the icons keep their size, so a long book title can't push the chevron
 * out. The automatic end margin takes up the free space and moves what follows, such as the tone
 * button, to the far end. When isEmpty is false, data-empty becomes undefined and React leaves the
 * attribute out, so a selector on its mere presence works.
 */
const BarButton = ({ name, label, coach, isEmpty, disabled, onClick, children }: BarButtonProps) => (
  <button
    {...(coach && coachAttr(coach))}
    type="button"
    aria-label={name}
    data-empty={isEmpty || undefined}
    disabled={disabled}
    onClick={onClick}
    className={mergeClassNames(
      'press-98 me-auto flex h-9 min-w-0 items-center gap-1.5 rounded-full px-2.5 font-extrabold text-[12px] hover:bg-ink/6 disabled:opacity-40',
      isEmpty ? 'text-brand-text in-data-[tone=counsel]:text-ember-text' : 'text-ink',
    )}
  >
    {children}
    <span className="label-middle truncate">{label}</span>
    <Icon name="chev" size={13} strokeWidth={2.4} className="shrink-0 text-faint" />
  </button>
)
