/*
 * Draws one section of a sitting in one of three shapes: two buttons while nothing is chosen, a
 * text field for a subject typed by hand, or a button that shows the book. Below the last two come
 * the pages or, for a book with an id, a choice of how much of it is covered. The section belongs
 * to the caller: changes go out through onChange and come back as props. Local state holds just
 * whether the student is typing and which scope is chosen.
 */
import { useState } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { pagesLaterText } from '../examLabels'
import type { EditedSection } from './editedExam'
import { SectionPages } from './SectionPages'
import {
  chapterUnit,
  offeredChapters,
  type ScopeMode,
  scopeChanges,
  scopeModeOf,
  scopeModes,
  toggleUnit,
} from './sectionScope'

interface CustomSectionRowProps {
  section: EditedSection
  books: readonly BookRecord[]
  /**
   * Fields left out of the change keep their value, so the receiver has to merge it into the
   * section and not replace the section with it.
   */
  onChange: (change: Partial<EditedSection>) => void
  onRemove: () => void
  /**
   * Only asks for the picker. The chosen book comes back through `section`, as its book_id and
   * book_name.
   */
  onPickBook: () => void
}

/** A book or subject of a sitting, and how much of it the exam covers. */
export function CustomSectionRow({ section, books, onChange, onRemove, onPickBook }: CustomSectionRowProps) {
  const { book_id, book_name, subject, ranges } = section
  // A section that arrives with a subject opens on the text field, while an empty or blank one
  // opens on the two buttons. It isn't set back to false, so deleting the last letter of a subject
  // leaves the field in place instead of bringing the buttons back under the student's fingers.
  const [isTyping, setTyping] = useState(book_id === null && subject.trim() !== '')
  // Undefined for a section without an id, and also if `books` has no such book. In the second
  // case the row falls back to the name in the section.
  const book = book_id === null ? undefined : books.find(({ entityId }) => entityId === book_id)
  // A name alone is enough, because a book picked without an entityId is stored with a null
  // book_id and its title.
  const hasBook = book_id !== null || Boolean(book_name)

  if (!hasBook && !isTyping)
    return <EmptySection onPick={onPickBook} onType={() => setTyping(true)} onRemove={onRemove} />
  // The lower half goes by book_id and not by hasBook. A book known only by name therefore gets
  // its button on top, but the page fields, if it has ranges, in place of the scope choice.
  return (
    <div className="flex flex-col gap-2.5 rounded-vm-lg bg-surf p-2.5 inset-ring inset-ring-line">
      <div className="flex items-center gap-1.5">
        {hasBook ? (
          <BookButton book={book} name={book ? bookShortTitle(book) : (book_name ?? '')} onClick={onPickBook} />
        ) : (
          <input
            // The student has just asked for this field.
            // biome-ignore lint/a11y/noAutofocus: it appears on a tap
            autoFocus={subject === ''}
            value={subject}
            maxLength={120}
            autoComplete="off"
            aria-label="اسم کتاب یا درس"
            placeholder="اسم کتاب یا درس (مثلاً «انشا»)"
            onChange={event => onChange({ subject: event.target.value })}
            className="h-10 min-w-0 flex-1 rounded-vm-sm bg-field px-3 font-bold text-[14px] text-ink inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-[12.5px] placeholder:text-faint"
          />
        )}
        <IconButton
          label="حذف این درس"
          tone="plain"
          size={36}
          className="text-faint"
          data-final
          onClick={takingRow(onRemove)}
        >
          <Icon name="trash" size={16} />
        </IconButton>
      </div>
      {book_id === null ? (
        <>
          {/* Pages that came with a proposal are checked before the exam is saved, so they must be seen and corrected. */}
          {ranges.length > 0 && <SectionPages ranges={ranges} onChange={changed => onChange({ ranges: changed })} />}
          <p className="text-[12px] text-mut">
            کتابش تو ولمور هست؟{' '}
            <button type="button" onClick={onPickBook} className="font-extrabold text-brand-text">
              از کتابخونه انتخاب کن
            </button>
          </p>
        </>
      ) : (
        <SectionScope section={section} chapters={book?.chapters} onChange={onChange} />
      )}
    </div>
  )
}

interface EmptySectionProps {
  onPick: () => void
  /**
   * Changes nothing in the exam yet. The subject is first reported when something is typed.
   */
  onType: () => void
  onRemove: () => void
}

/**
 * Stands in for the whole row until a book is picked or typing begins, so it needs a remove button
 * of its own.
 */
const EmptySection = ({ onPick, onType, onRemove }: EmptySectionProps) => (
  <div className="flex flex-col items-center gap-1.5">
    <div className="flex w-full gap-2">
      <Button
        variant="secondary"
        className="min-w-0 flex-1 px-2 text-[13px]"
        icon={<Icon name="book" size={16} className="text-brand-text" />}
        onClick={onPick}
      >
        از کتابخونه
      </Button>
      <Button
        variant="secondary"
        className="min-w-0 flex-1 px-2 text-[13px]"
        icon={<Icon name="pen" size={16} className="text-brand-text" />}
        onClick={onType}
      >
        کتاب یا درس دیگه
      </Button>
    </div>
    <Button variant="ghost" size="xs" isFinal onClick={takingRow(onRemove)}>
      حذف این درس
    </Button>
  </div>
)

/**
 * Without a `book` a plain icon takes the place of the cover, and `name` is still shown, so the
 * section can be recognised and its book changed.
 */
const BookButton = ({ book, name, onClick }: { book: BookRecord | undefined; name: string; onClick: () => void }) => (
  <button
    type="button"
    aria-label={`عوض کردن کتاب ${name}`}
    onClick={onClick}
    className="press-98 flex min-w-0 flex-1 items-center gap-2.5 text-start"
  >
    <span aria-hidden className="grid h-10 w-7.5 shrink-0 place-items-center">
      {book ? (
        <BookCover book={book} w={30} h={40} tiltX={0} tiltY={0} interactive={false} />
      ) : (
        <Icon name="book" size={20} className="text-faint" />
      )}
    </span>
    <span className="min-w-0">
      <span className="block truncate font-extrabold text-[14px] text-ink">{name}</span>
      <span className="block text-[11.5px] text-brand-text">عوض کردن کتاب</span>
    </span>
  </button>
)

interface SectionScopeProps extends Pick<CustomSectionRowProps, 'section' | 'onChange'> {
  /**
   * Undefined if the book wasn't found. It reaches the buttons through offeredChapters, and a
   * result of 3 draws the units for chapters 1, 2 and 3, as the index is raised by one.
   */
  chapters: number | undefined
}

/**
 * Mounted only while the section has a book_id, so going from no id to a book reads the mode
 * afresh, while swapping one such book for another keeps the mode.
 */
function SectionScope({ section, chapters, onChange }: SectionScopeProps) {
  // Read from the section once. After that the mode moves only through choose, so emptying the
  // page fields or switching off the last chapter doesn't make the open controls jump to another
  // choice.
  const [mode, setMode] = useState(() => scopeModeOf(section))

  function choose(next: ScopeMode) {
    setMode(next)
    // The mode is local and the section is the caller's, so both have to be told. Without this the
    // exam would keep the scope of the previous choice while other controls are shown.
    onChange(scopeChanges(next))
  }

  return (
    <>
      {/* Another choice drops the pages. */}
      <div role="radiogroup" data-final aria-label="چقدر از کتاب" className="flex gap-1 rounded-vm-md bg-ink/5 p-1">
        {scopeModes.map(({ value, label }) => (
          <button
            key={value}
            type="button"
            role="radio"
            aria-checked={value === mode}
            onClick={() => choose(value)}
            className={mergeClassNames(
              'h-9 min-w-0 flex-1 rounded-vm-sm font-extrabold text-[12px] whitespace-nowrap',
              value === mode
                ? 'bg-brand-quiet text-brand-text inset-ring inset-ring-brand/40'
                : 'text-mut hover:text-ink',
            )}
          >
            {label}
          </button>
        ))}
      </div>
      {mode === 'pages' && <SectionPages ranges={section.ranges} onChange={ranges => onChange({ ranges })} />}
      {mode === 'chapters' && (
        <div role="group" aria-label="فصل‌ها" className="flex flex-wrap gap-1.5">
          {Array.from({ length: offeredChapters(chapters) }, (_, index) => chapterUnit(index + 1)).map(unit => (
            <button
              key={unit}
              type="button"
              aria-pressed={section.units.includes(unit)}
              onClick={() => onChange({ units: toggleUnit(section.units, unit) })}
              className={mergeClassNames(
                'press-95 h-9 rounded-full px-3 font-extrabold text-[12px]',
                section.units.includes(unit)
                  ? 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand'
                  : 'text-mut inset-ring inset-ring-line-strong hover:text-ink',
              )}
            >
              {unit}
            </button>
          ))}
        </div>
      )}
      {mode === 'unknown' && <p className="text-[12px] text-mut leading-relaxed">{pagesLaterText}</p>}
    </>
  )
}
