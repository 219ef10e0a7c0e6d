/*
 * Lists the bookmarks of one file of a book and turns the one on a page on or off. Marks from the
 * store are narrowed to the given resource, collapsed to one entry per page and sorted by page,
 * while `toggle` works on the uncollapsed marks so that duplicates go together. New bookmarks pass
 * through `addBookmark`, and the outbox is flushed only when no write has reported false.
 */
import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { deleteMark, saveMark } from '@/study/marks/marksStore'
import { flushMarksOutbox } from '@/study/marks/marksSync'
import { useBookMarks } from '@/study/marks/useBookMarks'

export interface BookmarkEntry {
  id: string
  page: number
  /** The title of the lesson or chapter in which it was set. */
  label: string
}

export function usePageBookmarks(bookId: string, resourceId: string | null) {
  const marks = useBookMarks(bookId, 'bookmark').filter(mark => mark.resourceId === resourceId)
  // Two devices may each have put a bookmark on the same page. They are shown and removed as one.
  const onePerPage = new Map(marks.map(({ id, page, contents }) => [page, { id, page, label: contents }]))
  const bookmarks: BookmarkEntry[] = [...onePerPage.values()].sort((one, other) => one.page - other.page)

  async function toggle(page: number, label = ''): Promise<'on' | 'off' | 'failed'> {
    const existing = marks.filter(mark => mark.page === page)
    const writes = existing.length > 0 ? existing.map(deleteMark) : [addBookmark(bookId, resourceId, page, label)]
    // One false is enough to fail the whole toggle, even if other duplicates on the page were
    // already deleted.
    if ((await Promise.all(writes)).includes(false)) return 'failed'
    void flushMarksOutbox()
    return existing.length > 0 ? 'off' : 'on'
  }

  return { bookmarks, toggle }
}

function addBookmark(bookId: string, resourceId: string | null, page: number, label: string) {
  trackEvent('reader_bookmark')
  const now = Date.now()
  return saveMark({
    id: randomId(),
    bookId,
    resourceId,
    page,
    kind: 'bookmark',
    color: '',
    geometry: {},
    quote: '',
    contents: label.slice(0, 200),
    createdAt: now,
    updatedAt: now,
  })
}
