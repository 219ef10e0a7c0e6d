import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { bookDownloadSummary } from '@/library/data/bookDownloadSummary'
import {
  bookFilesOf,
  bookRefOf,
  primaryResourceOf,
  primaryVolumesOf,
  resourceCategoriesOf,
} from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'
import { useBookStudyProgress } from '../progress/useBookStudyProgress'
import { showBookLockNotice } from '../status/bookStatus'
import { printedPageInVolume } from '../store/volumes'
import { bookDownloadOf, readActionOf, useBookReading } from './bookReading'
import { useBookOutline } from './useBookOutline'

/** Returns a book's data and actions for its page, its sections and the reader. Each page calls it separately. */
export function useBookPageController(book: BookRecord) {
  const entity = useLibraryBooks().books.find(known => bookRefOf(known) === book.id) ?? null
  const { topics, chapters } = useBookOutline(book.id)
  const studyProgress = useBookStudyProgress(book.id, chapters, book)
  const reading = useBookReading()
  const primary = entity && primaryResourceOf(entity)

  function handleRead(page: number | null = null, resourceId: string | null = null) {
    if (showBookLockNotice(book)) return
    if (!entity || !primary) {
      useNavStack.getState().openReader(book, page)
      return
    }
    const volume = primaryVolumesOf(entity).find(resource => resource.id === resourceId) ?? primary
    if (bookFilesOf(entity).length > 1) reading.openAfterDownload(book, entity, volume, page)
    else reading.openResource(book, volume, page)
  }

  const hasFiles = entity !== null && bookFilesOf(entity).length > 0
  return {
    entity,
    primary,
    topics,
    chapterStructure: chapters,
    studyProgress,
    files: reading.files,
    handleRead,
    openResourceInReader: (resource: CatalogResource) => reading.openResource(book, resource, null),
    printedPageOf: (page: number, resourceId: string | null = null) => printedPageInVolume(book, resourceId, page),
    heroResource: entity && bookDownloadSummary(bookFilesOf(entity), reading.files, entity.id),
    heroAction: entity && readActionOf(reading.state, entity, book.id),
    heroDownload: entity && bookDownloadOf(reading.state, entity),
    cancelHero: () => entity && reading.cancelReading(entity),
    // These two are undefined for a book without files.
    downloadBook: hasFiles ? () => reading.download(entity) : undefined,
    removeBookDownload: hasFiles ? () => reading.removeDownload(entity) : undefined,
    cancelBookDownload: reading.cancelDownload,
    resourceCounts: { shelves: entity ? resourceShelvesOf(entity) : [], own: ownCount(entity) },
  }
}

export type BookPageController = ReturnType<typeof useBookPageController>

const ownCount = (entity: CatalogBook | null) => entity?.resources.filter(resource => resource.own).length ?? 0

const shelfIcons = ['chapters', 'video', 'doc', 'exam', 'mine', 'note', 'upload', 'focus', 'image', 'camera'] as const
const shelfTones = ['brand', 'info', 'ember', 'violet', 'gold'] as const

export interface ResourceShelfSummary {
  key: string
  label: string
  icon: (typeof shelfIcons)[number]
  tone: (typeof shelfTones)[number]
  /** The topic of each resource on the shelf, or null for a resource that covers the whole book. */
  topicIds: (string | null)[]
}

const resourceShelvesOf = (entity: CatalogBook): ResourceShelfSummary[] =>
  resourceCategoriesOf(entity).map(({ key, label, icon, tone, resources }) => ({
    key,
    label,
    icon: shelfIcons.find(known => known === icon) ?? 'doc',
    tone: shelfTones.find(known => known === tone) ?? 'ember',
    topicIds: resources.map(resource => resource.topic_id),
  }))
