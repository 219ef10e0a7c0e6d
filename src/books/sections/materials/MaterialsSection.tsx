/*
 * Renders one shelf of a book's resources as rows grouped by chapter, with a chapter filter, a
 * seen count and a filter for what is left to see. The outer component picks between the list,
 * loading placeholders, an error text and an empty text, and the list with its filter state exists
 * only while the shelf has items. Items go through groupMaterials first, then the chapter filter,
 * then the seen filter, and each step works on the result of the one before. The seen marks feed
 * the count, the filter and the rows alike, so the three agree within a render.
 */
import { useState } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { FilterChip } from '@/ui/controls/FilterChip'
import { CompletionMark } from '@/ui/indicators/CompletionMark'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ChapterChipRow } from '../../controls/ChapterChipRow'
import { ToneIcon } from '../../controls/ToneIcon'
import { HandoutCover } from '../../covers/HandoutCover'
import { type BookChapter, cleanChapterTitle } from '../../progress/bookChapters'
import { chapterPlaceLabel } from '../../progress/pageNumbering'
import { parseChapterPlace } from '../../store/bookLookup'
import { useResourceMarks } from '../../store/resourceMarks'
import type { BookResources, ResourceShelf, ShelfResource } from '../bookResources'
import { resourceFormatIcons } from '../resourceFormats'
import { describeResource, type FiledItem, groupMaterials } from './materialsView'
import { ResourceRow } from './ResourceRow'

interface MaterialsSectionProps {
  book: BookRecord
  shelf: ResourceShelf
  chapters: readonly BookChapter[]
  /**
   * Read once as the starting filter, so a later change does not move the filter while the list is
   * mounted. Null starts on all chapters.
   */
  initialChapterId: string | null
  resources: BookResources
  onView: (item: ShelfResource) => void
  /**
   * Without it the rows get no ask handler either, and the tutor chip of an indexed file is
   * disabled.
   */
  onAsk?: (item: ShelfResource) => void
}

export function MaterialsSection(props: MaterialsSectionProps) {
  const { shelf, resources } = props
  // Items come before the loading and failed checks, so a shelf that already has something stays
  // usable during a reload or after a failed one. The order of the next two checks also matters:
  // the empty text may only appear once loading is over and has not failed.
  if (shelf.items.length) return <MaterialList {...props} />
  if (resources.loading) return [0, 1, 2].map(row => <Skeleton key={row} rounded="lg" className="h-30" />)
  if (resources.failed) return <EmptyState title="منابع در دسترس نیست" body="اتصال را بررسی کن و دوباره بیا." />
  return (
    <EmptyState
      visual={<ToneIcon icon={shelf.icon} tone={shelf.tone} size={56} />}
      title={`هنوز ${shelf.label} نیست`}
      body={`${shelf.label} این کتاب که اضافه شود، همینجا می‌آید.`}
    />
  )
}

function MaterialList({ book, shelf, chapters, initialChapterId, resources, onView, onAsk }: MaterialsSectionProps) {
  // Holds either 'all' or a group key, which is a chapter id or 'book' for the items without a
  // chapter. A chapter id equal to one of those two words would clash with them.
  const [filter, setFilter] = useState(initialChapterId ?? 'all')
  const [onlyLeft, setOnlyLeft] = useState(false)
  const { seen } = useResourceMarks(book.id)
  // Only the presence of the id counts as seen; the value stored under it is not looked at.
  const isSeen = ({ item }: FiledItem) => item.id in seen

  // Groups without items are already dropped here, so chips exist only for chapters that have
  // something. A starting chapter with no items therefore matches no group, and the note for an
  // empty chapter is shown.
  const groups = groupMaterials(shelf.items, chapters)
  const chosen = groups.filter(group => filter === 'all' || group.key === filter)
  // Counted after the chapter filter but before the seen filter, so the totals stay put when the
  // student switches to what is left. With 5 items of which 2 are seen, the bar reads 2 of 5 in
  // both positions, while the list shrinks from 5 rows to 3.
  const counted = chosen.flatMap(group => group.items)
  // Groups are filtered a second time because hiding seen items can empty one, which would leave a
  // heading with no rows below it.
  const shown = chosen
    .map(group => ({ ...group, items: group.items.filter(filed => !onlyLeft || !isSeen(filed)) }))
    .filter(group => group.items.length > 0)
  // Offers the book-wide items only to someone looking at a single chapter, and only if such items
  // exist. With 'all' or 'book' chosen they are already within the selection.
  const offersBookWide = filter !== 'all' && filter !== 'book' && groups.some(group => !group.chapter)

  return (
    <>
      {groups.length > 1 && (
        <ChapterChipRow>
          <FilterChip selected={filter === 'all'} onClick={() => setFilter('all')}>
            همه
          </FilterChip>
          {groups.map(({ key, chapter }) => (
            <FilterChip key={key} selected={filter === key} onClick={() => setFilter(key)}>
              {chapter ? chapterPlaceLabel(book, chapter) : 'کل کتاب'}
            </FilterChip>
          ))}
        </ChapterChipRow>
      )}
      <SeenFilterBar
        done={counted.filter(isSeen).length}
        total={counted.length}
        onlyLeft={onlyLeft}
        onChange={setOnlyLeft}
      />
      <FieldError>{resources.error}</FieldError>
      {shown.map(({ key, chapter, items }) => (
        <section key={key} className="flex flex-col gap-2.5">
          <h2 className="mt-1.5 truncate px-1 font-extrabold text-[12.5px] text-mut">
            {chapter ? `${chapterPlaceLabel(book, chapter)}: ${cleanChapterTitle(chapter.title)}` : 'برای کل کتاب'}
          </h2>
          {items.map(({ item, place }) => (
            <ResourceRow
              key={item.id}
              item={item}
              art={
                item.handout || shelf.key === 'notes' ? (
                  <ResourceCoverArt book={book} item={item} place={place} chapter={chapter} />
                ) : (
                  <ToneIcon icon={resourceFormatIcons[item.format]} tone={shelf.tone} size={44} />
                )
              }
              meta={joinParts([place, describeResource(item), item.id in seen && 'دیده شد'])}
              seen={item.id in seen}
              resources={resources}
              onView={() => onView(item)}
              onAsk={onAsk && (() => onAsk(item))}
            />
          ))}
        </section>
      ))}
      {!shown.length && <ListNote>{counted.length ? 'همه را دیده‌ای.' : 'برای این فصل چیزی نیست.'}</ListNote>}
      {offersBookWide && (
        <Button variant="ghost" size="sm" className="self-center text-brand-text" onClick={() => setFilter('book')}>
          {shelf.label} برای کل کتاب را هم ببین
        </Button>
      )}
    </>
  )
}

/**
 * Both numbers describe the chosen chapters before the seen filter is applied, so done never
 * exceeds total.
 */
interface SeenFilterBarProps {
  done: number
  total: number
  onlyLeft: boolean
  onChange: (onlyLeft: boolean) => void
}

/**
 * Keeps no state of its own; the two chips report false for everything and true for what is left.
 * An empty selection has total 0, and the check keeps the progress at 0 instead of dividing 0 by
 * 0.
 */
function SeenFilterBar({ done, total, onlyLeft, onChange }: SeenFilterBarProps) {
  return (
    <div className="flex items-center gap-2 ps-1">
      <CompletionMark progress={total ? done / total : 0} size={22} />
      <p className="min-w-0 flex-1 font-bold text-[12.5px] text-mut">
        {toPersianDigits(done)} از {toPersianDigits(total)} دیده شده
      </p>
      <FilterChip tone="brand" className="h-8" selected={!onlyLeft} onClick={() => onChange(false)}>
        همه
      </FilterChip>
      <FilterChip tone="brand" className="h-8" selected={onlyLeft} onClick={() => onChange(true)}>
        مانده‌ها
      </FilterChip>
    </div>
  )
}

/**
 * Draws the small cover of a handout or a note. The chapter number and the section are resolved
 * separately, so one may come from the handout's own place while the other falls back to where the
 * item was filed.
 */
function ResourceCoverArt({
  book,
  item,
  place,
  chapter,
}: FiledItem & { book: BookRecord; chapter: BookChapter | null }) {
  // Items on the notes shelf may have no handout, so the place can be undefined here. The
  // fallbacks below then supply the chapter's idx in Persian digits and the section parsed from
  // the goftar title; a book-wide item has no chapter to fall back on.
  const own = parseChapterPlace(item.handout?.place)
  return (
    <HandoutCover
      book={book}
      w={44}
      h={62}
      tiltY={18}
      tiltX={6}
      title={item.title}
      chapterNumber={own.chapterNumber ?? (chapter && toPersianDigits(chapter.idx))}
      section={own.section ?? parseChapterPlace(place).section}
      state={item.handout?.locked ? 'locked' : 'open'}
    />
  )
}
