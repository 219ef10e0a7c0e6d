/*
 * Feeds the outline of the book to the chapter list, with page labels, reading progress and a mark
 * at the place where the student is. A picked id is looked up again among chapters and goftars to
 * find the page and volume to open.
 */
import { ChapterList } from '@/books/picker/ChapterList'
import { spanText } from '@/core/format/lines'
import type { BookVolume } from '@/core/nav/bookRecord'
import { usePrintedPages } from '../state/printedPages'
import { goftarHasPage, type OutlineSpan, type ReaderOutline } from '../state/readerOutline'

export interface OutlineTabProps {
  outline: ReaderOutline
  volumes: BookVolume[]
  page: number
  /** The open volume. */
  resourceId: string | null
  isRead: (page: number, volumeId: string | null) => boolean
  onOpenPage: (page: number, volumeId: string | null) => void
}

export function OutlineTab({ outline, volumes, page, resourceId, isRead, onOpenPage }: OutlineTabProps) {
  const numbering = usePrintedPages()
  const { chapters, goftars } = outline
  // A chapter counts only if it has no goftars, so the mark lands on the goftar and not on the
  // chapter around it.
  const current = [...goftars, ...chapters.filter(chapter => chapter.goftars.length === 0)].find(span =>
    goftarHasPage(span, page, resourceId),
  )

  function toEntry(span: OutlineSpan) {
    const { label } = numbering.of(span.resourceId)
    // Both ends count: pages 5 to 8 give four pages, and two read ones make a progress of 0.5.
    // Without a start page the list is empty, and dividing by 1 gives 0 instead of NaN.
    const pages = Array.from({ length: span.page ? span.endPage - span.page + 1 : 0 }, (_, index) => span.page + index)
    return {
      ...span,
      meta: `صفحهٔ ${spanText(label(span.page), label(span.endPage))}`,
      progress: pages.filter(page => isRead(page, span.resourceId)).length / (pages.length || 1),
    }
  }

  function pick(id: string) {
    const span = [...chapters, ...goftars].find(span => span.id === id)
    if (span) onOpenPage(span.page, span.resourceId)
  }

  return (
    <ChapterList
      chapters={chapters.map(chapter => ({ ...toEntry(chapter), goftars: chapter.goftars.map(toEntry) }))}
      volumes={volumes}
      activeId={current?.id}
      activeNote="اینجایی"
      showProgress
      onPick={pick}
    />
  )
}
