/*
 * Draws a pill with two buttons, one for the book and one for the teacher. It keeps no state: the
 * parent passes in what is chosen, and a tap merely calls the parent back, which is expected to
 * open the picker and pass new props.
 */
import { BookCover } from '@/books/covers/BookCover'
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import type { BookRecord } from '@/core/nav/bookRecord'
import { coachAttr } from '@/ui/activity/coachTarget'
import { TeacherAvatar } from '../../teachers/TeacherAvatar'

interface BookTeacherDockProps {
  /**
   * Decides between the cover and the empty slot, independently of the label. The two should be
   * null together, or a named book would stand beside an empty slot.
   */
  book: BookRecord | null
  bookLabel: string | null
  teacherId: string
  teacherLabel: string
  onPickBook: () => void
  onPickTeacher: () => void
}

/**
 * Spread into both the cover and the empty slot, so that the two are asked for the same size and
 * tilt when a book is picked.
 */
const cover = { w: 23, h: 32, tiltX: 4, tiltY: -16 }
const chip =
  'press-98 flex h-full min-w-0 items-center gap-2 rounded-full font-extrabold text-[12.5px] text-ink hover:bg-ink/5'

/** Shows which book the tutor answers from and how it talks, and lets the student change both. */
export function BookTeacherDock(props: BookTeacherDockProps) {
  const { book, bookLabel, teacherId, teacherLabel, onPickBook, onPickTeacher } = props
  return (
    <div className="mx-auto flex h-11.5 w-fit max-w-full items-center rounded-full bg-surf/90 p-1 shadow-vm-card inset-ring inset-ring-line backdrop-blur-xl in-data-solid:bg-surf in-data-solid:backdrop-blur-none">
      <button
        {...coachAttr('zerivu.book')}
        type="button"
        aria-label="انتخاب کتاب"
        onClick={onPickBook}
        className={`${chip} ps-3 pe-3.5`}
      >
        {book ? <BookCover book={book} {...cover} interactive={false} /> : <EmptyBookSlot {...cover} />}
        <span className="label-middle truncate">{bookLabel ?? 'انتخاب کتاب'}</span>
      </button>
      <span className="mx-0.5 h-5 w-px shrink-0 bg-line-strong" />
      <button
        {...coachAttr('zerivu.teacher')}
        type="button"
        aria-label="انتخاب معلم"
        onClick={onPickTeacher}
        className={`${chip} shrink-0 ps-1.5 pe-3.5`}
      >
        <TeacherAvatar id={teacherId} size={32} />
        <span className="label-middle max-w-28 truncate">{teacherLabel}</span>
      </button>
    </div>
  )
}
