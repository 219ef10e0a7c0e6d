/*
 * Shows a book's outline in a drawer from which a chapter, a goftar or, if offered, the whole book
 * can be picked. The flat topics are nested into chapters on each render and handed to the chapter
 * list; picks go straight back to the caller as an id, with null for the whole book. The component
 * keeps no state of its own, so the caller decides what is current and when the sheet closes.
 */
import type { BookVolume } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { BookTopic } from '../progress/bookChapters'
import { type ChapterEntry, ChapterList, ChosenMark } from './ChapterList'
import { pickerRowLook } from './pickerLook'

type PickerTopic = Pick<BookTopic, 'id' | 'label' | 'parentId' | 'resourceId'>

interface ChapterPickerSheetProps {
  open: boolean
  title?: string
  bookTitle?: string
  topics: readonly PickerTopic[]
  loading?: boolean
  /** The id of the chosen chapter or goftar, or null for the whole book. */
  current: string | null
  volumes?: readonly BookVolume[]
  /** Offers the whole book as the first option. */
  whole?: { label: string; hint?: string }
  layer?: number
  onClose: () => void
  /** Gets null for the whole book. The sheet stays open until the caller closes it. */
  onPick: (id: string | null) => void
}

/**
 * A topic without a parent is a chapter, and the others are attached by parentId in the order
 * given. So c1 with no parent and g1 with parent c1 give one entry, c1, with goftars [g1]. A
 * lesson whose parent isn't among the topics appears nowhere.
 */
const toChapters = (topics: readonly PickerTopic[]): ChapterEntry[] =>
  topics
    .filter(topic => !topic.parentId)
    .map(({ id, label, resourceId }) => ({
      id,
      title: label,
      resourceId,
      goftars: topics.filter(topic => topic.parentId === id).map(topic => ({ id: topic.id, title: topic.label })),
    }))

export function ChapterPickerSheet({
  open,
  title = 'کجای کتاب؟',
  bookTitle,
  topics,
  loading = false,
  current,
  volumes,
  whole,
  layer = 240,
  onClose,
  onPick,
}: ChapterPickerSheetProps) {
  // While loading, the chapter list isn't mounted, so the chapter it expands first is worked out
  // from the topics present when loading ends. The whole-book row doesn't wait for that.
  const chapters = toChapters(topics)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={layer} maxHeight="86%">
      <SheetHeader title={title} subtitle={bookTitle} onClose={onClose} />
      <ScrollColumn className="gap-2 px-3">
        {whole && <WholeBookRow {...whole} active={current === null} onPick={() => onPick(null)} />}
        {chapters.length > 0 && (
          <p className="flex items-center gap-1.5 px-3 text-[11.5px] text-faint">
            <Icon name="layers" size={14} className="shrink-0" />
            یک فصل را بزن، یا با «گفتار» بازش کن و گفتارش را انتخاب کن
          </p>
        )}
        {loading ? (
          <ListNote>در حال دریافت فهرست…</ListNote>
        ) : (
          <ChapterList
            chapters={chapters}
            volumes={volumes}
            activeId={current}
            checkActive
            onPick={onPick}
            emptyText="برای این کتاب هنوز فهرستی ثبت نشده."
          />
        )}
      </ScrollColumn>
    </StudyDrawer>
  )
}

interface WholeBookRowProps {
  label: string
  hint?: string
  /**
   * Set when current is null, a value that matches no row of the chapter list, so the two can't
   * show a check together.
   */
  active: boolean
  onPick: () => void
}

function WholeBookRow({ label, hint, active, onPick }: WholeBookRowProps) {
  return (
    <button
      type="button"
      aria-current={active || undefined}
      onClick={onPick}
      className={mergeClassNames(
        'press-98 flex items-center gap-2.5 rounded-vm-md p-3 text-start',
        pickerRowLook(active),
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[13.5px] text-ink">{label}</span>
        {hint && <span className="block text-[11px] text-faint">{hint}</span>}
      </span>
      {active && <ChosenMark />}
    </button>
  )
}
