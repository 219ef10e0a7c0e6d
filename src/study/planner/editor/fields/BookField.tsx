/*
 * Shows a task's book and the place within it as two rows, each of which opens its own picker
 * sheet. The book's name is read from the place kept in the form, while the catalogue entry and
 * its outline supply the cover, the volumes and the topics. Picking a book writes a new place and
 * leads on to the place picker, and picking a place changes only the topic. Nothing is kept here
 * except which sheet is open, since each pick goes to the form through onChange.
 */
import { type ReactNode, useState } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { useBookOutline } from '@/books/page/useBookOutline'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { ChapterPickerSheet } from '@/books/picker/ChapterPickerSheet'
import type { BookRecord } from '@/core/nav/bookRecord'
import { toBookRecord, toBookRecords } from '@/library/data/bookRecords'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { topicLabelWithParent } from '../../plannerTime'
import { type FormProps, noBook } from '../editorForm'
import { bookFieldsOf, type ChosenBook } from '../useChosenBook'

export function BookField({ book, onChange }: { book: ChosenBook } & Pick<FormProps, 'onChange'>) {
  const { catalogue, entry, place } = book
  // One state serves both sheets, so they can't be open together.
  const [picker, setPicker] = useState<'book' | 'place' | null>(null)
  const record = entry && toBookRecord(entry)
  // A hook has to run on each render, so without an entry it is called with null instead of being
  // skipped.
  const outline = useBookOutline(record?.id ?? null)
  // Without a network the book itself may not have loaded, but the list has its topics too.
  const topics = (outline.detail.book ?? outline.entity)?.topics ?? []
  // Either id is enough. A prefill can give a bookRef with no bookId or label, and the row then
  // shows the plain word for a book and can still be cleared.
  const hasBook = place.bookId !== null || place.bookRef !== null

  // The result is null both for no topic and for one that isn't among the loaded topics. In the
  // second case the row falls back to the stored topicLabel.
  function labelOf(topicId: string | null) {
    const topic = topics.find(({ id }) => id === topicId)
    return topic ? topicLabelWithParent(topic, topics) : null
  }

  function pickBook({ entityId }: BookRecord) {
    const picked = catalogue.find(({ id }) => id === entityId)
    // Picking the current book again changes nothing, so its chosen topic isn't lost.
    if (!picked || picked.id === entry?.id) return
    // The place is built up from noBook and not from the old place, so that a topic of the former
    // book can't stay with the new one.
    onChange({ place: { ...noBook, ...bookFieldsOf(picked) } })
    setPicker('place')
  }

  function pickPlace(topicId: string | null) {
    // The label is saved beside the id, so that the row can name the topic even when the outline
    // isn't loaded. A null topicId stands for the whole book and gets a null label.
    onChange({ place: { ...place, topicId, topicLabel: labelOf(topicId) } })
    setPicker(null)
  }

  // The row for the place needs a catalogue entry, because the outline is looked up by it. Without
  // one, a stored topic is kept in the form but isn't shown.
  return (
    <div className="divide-y divide-line rounded-vm-lg bg-ink/4">
      <EditorRow
        label="کتاب"
        lead={
          record ? (
            <BookCover book={record} w={22} h={30} tiltX={0} tiltY={0} interactive={false} />
          ) : (
            <Icon name="book" className="text-faint" />
          )
        }
        value={hasBook ? (place.bookLabel ?? 'کتاب') : null}
        emptyText="بدون کتاب (اختیاری)"
        onClick={() => setPicker('book')}
        onClear={hasBook ? () => onChange({ place: noBook }) : undefined}
      />
      {entry && (
        <EditorRow
          label="کجای کتاب"
          lead={<Icon name="layers" className={place.topicId ? 'text-brand-text' : 'text-faint'} />}
          value={labelOf(place.topicId) ?? place.topicLabel}
          emptyText="همهٔ کتاب • فصل یا گفتار را انتخاب کن"
          onClick={() => setPicker('place')}
        />
      )}
      <BookPickerSheet
        open={picker === 'book'}
        books={toBookRecords(catalogue)}
        currentBookId={place.bookRef}
        title="کتاب این کار"
        description="کار بدون کتاب هم می‌مونه؛ با کتاب، زمانش برای همون کتاب ثبت می‌شه."
        layer={230}
        onSelect={pickBook}
        // This sheet closes itself after a pick, by which time the picker of the place may have taken over.
        onClose={() => setPicker(open => (open === 'book' ? null : open))}
      />
      <ChapterPickerSheet
        open={picker === 'place'}
        bookTitle={place.bookLabel ?? undefined}
        topics={outline.topics}
        loading={outline.detail.isLoading && !topics.length}
        current={place.topicId}
        volumes={record?.volumes}
        whole={{ label: 'همهٔ کتاب', hint: 'جای خاصی مد نظرت نیست' }}
        onPick={pickPlace}
        onClose={() => setPicker(null)}
      />
    </div>
  )
}

interface EditorRowProps {
  label: string
  lead: ReactNode
  value: string | null
  emptyText: string
  onClick: () => void
  /**
   * Without it the row ends in an arrow.
   */
  onClear?: () => void
}

/**
 * The clearing button stands beside the main button and not inside it, because HTML doesn't allow
 * a button within a button.
 */
function EditorRow({ label, lead, value, emptyText, onClick, onClear }: EditorRowProps) {
  return (
    <div className="flex items-center">
      <button type="button" onClick={onClick} className="flex h-14 min-w-0 flex-1 items-center gap-3 px-3.5 text-start">
        <span aria-hidden className="grid w-6 shrink-0 place-items-center">
          {lead}
        </span>
        <span className="min-w-0 flex-1">
          <span className="block text-[10.5px] text-faint">{label}</span>
          <span className={mergeClassNames('block truncate text-[13px]', value ? 'font-bold text-ink' : 'text-mut')}>
            {value ?? emptyText}
          </span>
        </span>
        {!onClear && <Icon name="fwd" size={15} className="shrink-0 text-faint" />}
      </button>
      {onClear && (
        <IconButton label={`برداشتن ${label}`} tone="plain" className="me-0.5 text-faint" onClick={onClear}>
          <Icon name="x" size={16} />
        </IconButton>
      )}
    </div>
  )
}
