import { countLabel, joinParts } from '@/core/format/lines'
import { formatFileSize } from '../../files/fileTexts'
import { type BookChapter, topicInChapter } from '../../progress/bookChapters'
import type { ShelfResource } from '../bookResources'
import { resourceFormatLabels } from '../resourceFormats'

export interface FiledItem {
  item: ShelfResource
  /** The title of the goftar that the item belongs to, if its chapter has goftars. */
  place: string | null
}

interface MaterialGroup {
  /** The chapter's id, or `book` for the items that belong to no chapter. */
  key: string
  chapter: BookChapter | null
  items: FiledItem[]
}

/** Returns the items by chapter in outline order, followed by the book-wide ones. Empty groups are left out. */
export function groupMaterials(items: readonly ShelfResource[], chapters: readonly BookChapter[]): MaterialGroup[] {
  const chapterOf = (item: ShelfResource) => chapters.find(chapter => topicInChapter(chapter, item.topicId)) ?? null
  return [...chapters, null]
    .map(chapter => ({
      key: chapter?.id ?? 'book',
      chapter,
      items: items.filter(item => chapterOf(item) === chapter).map(item => ({ item, place: placeOf(item, chapter) })),
    }))
    .filter(group => group.items.length > 0)
}

const placeOf = (item: ShelfResource, chapter: BookChapter | null) =>
  chapter && !chapter.wholeUnit ? (chapter.goftars.find(({ id }) => id === item.topicId)?.title ?? null) : null

export function describeResource({ handout, format, pages, bytes }: ShelfResource) {
  if (handout) return joinParts(['جزوهٔ تعاملی', countLabel(handout.questions, 'سؤال')])
  const extent = format === 'pdf' && pages ? countLabel(pages, 'صفحه') : formatFileSize(bytes)
  return joinParts([resourceFormatLabels[format], extent])
}
