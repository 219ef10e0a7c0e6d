/*
 * Lists the marks a student made, each with its place and a way back to it. A mark on the book's
 * text opens through onRead at its page, while one on another file opens that file through the
 * resources. The list arrives already filtered, and the empty text is handed to MissingMarks as
 * its child.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { MissingMarks } from '@/study/marks/MissingMarks'
import { markKindLabels, type PageMark } from '@/study/marks/pageMark'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import type { BookResources } from '../bookResources'
import { StaggeredColumn } from '../StaggeredColumn'
import { EntryRow } from './EntryRow'
import type { EntryPlaces } from './entryPlaces'

interface HighlightsTabProps {
  bookId: string
  highlights: readonly PageMark[]
  places: EntryPlaces
  resources: BookResources | null
  onRead: (page: number, resourceId: string | null) => void
}

export function HighlightsTab({ bookId, highlights, places, resources, onRead }: HighlightsTabProps) {
  // Gathers shelf items and the student's uploads, since a mark can sit on either. While resources
  // are null the list is empty and marks on files get the generic label.
  const files = resources ? [...resources.shelves.flatMap(shelf => shelf.items), ...resources.own] : []

  // Returns label, page and action together, so the text of a row and where it leads come from the
  // same decision.
  function placeOf(mark: PageMark) {
    const { page, resourceId } = mark
    // A mark without a resource id has no file to open, so it is treated like one on the book's
    // text.
    if (places.isOnBookText(mark) || !resourceId) {
      const onOpen = () => onRead(page, resourceId)
      return { label: places.chapterLabelOf(mark), page: places.printedPageOf(mark), onOpen }
    }
    // The file may be absent from the list, hence the generic word as a fallback. The page is the
    // mark's own number here, not the printed page used for the book's text.
    const label = files.find(file => file.id === resourceId)?.title ?? 'جزوه'
    return { label, page: toPersianDigits(page), onOpen: () => resources?.open(resourceId) }
  }

  return (
    <StaggeredColumn>
      {highlights.map(mark => {
        const { label, page, onOpen } = placeOf(mark)
        return (
          <EntryRow
            key={mark.id}
            color={mark.color}
            text={mark.quote ? `«${mark.quote}»` : 'متن این نشانه ثبت نشده'}
            lines={3}
            meta={joinParts([markKindLabels[mark.kind], label])}
            page={page}
            onOpen={onOpen}
          />
        )
      })}
      <MissingMarks bookRef={bookId}>
        {!highlights.length && (
          <EmptyState
            visual={
              <span className="grid size-14 place-items-center rounded-[18px] bg-gold-quiet text-gold-text">
                <Icon name="hl" size={28} />
              </span>
            }
            title="هنوز چیزی هایلایت نکرده‌ای"
            body="جمله‌هایی که در ریدر هایلایت، زیرخط یا خط‌خورده می‌کنی، همینجا جمع می‌شوند."
          />
        )}
      </MissingMarks>
    </StaggeredColumn>
  )
}
