import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { bookFilesOf, primaryResourceOf, primaryVolumesOf } from '@/library/data/bookRecords'
import { removeBookDownload } from '@/library/data/downloads/bookDownload'
import { bookDownloadSummary } from '@/library/data/downloads/bookDownloadSummary'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'
import { useOfflineFiles } from '@/library/data/offlineFiles'
import { resourceCategoriesOf } from '@/library/data/resourceShelves'
import { wholeVolumes } from '../progress/bookChapters'
import { useBookStudyProgress } from '../progress/useBookStudyProgress'
import { showBookLockNotice } from '../status/bookStatus'
import { printedPageInVolume } from '../store/volumes'
import {
  cancelDownloadOf,
  cancelReading,
  downloadBook,
  openAfterDownload,
  openResource,
  useReadingState,
} from './bookReading'
import { bookDownloadOf, idleHeroState, readActionOf } from './heroState'
import { type ShelfLook, shelfLookOf } from './shelfLook'
import { useBookOutline } from './useBookOutline'

/** Returns a book's data and actions for its page, its sections and the reader. Each page calls it separately. */
export function useBookPageController(book: BookRecord) {
  const { entity, topics, chapters } = useBookOutline(book.id)
  const studyProgress = useBookStudyProgress(book.id, chapters, book, wholeVolumes(book))
  const reading = useReadingState()
  const files = useOfflineFiles().entries
  const primary = entity && primaryResourceOf(entity)

  function handleRead(page: number | null = null, resourceId: string | null = null) {
    if (showBookLockNotice(book)) return
    if (!entity || !primary) {
      useNavStack.getState().openReader(book, page)
      return
    }
    const resource = primaryVolumesOf(entity).find(volume => volume.id === resourceId) ?? primary
    if (bookFilesOf(entity).length > 1) void openAfterDownload({ book, resource, page }, entity)
    else openResource({ book, resource, page })
  }

  const hasFiles = entity !== null && bookFilesOf(entity).length > 0
  return {
    entity,
    primary,
    topics,
    chapterStructure: chapters,
    studyProgress,
    files,
    opener: reading.openerBookId === book.id ? reading.opener : null,
    handleRead,
    openResourceInReader: (resource: CatalogResource) => openResource({ book, resource, page: null }),
    printedPageOf: (page: number, resourceId: string | null = null) => printedPageInVolume(book, resourceId, page),
    heroResource: entity && bookDownloadSummary(bookFilesOf(entity), files, entity.id),
    heroAction: entity ? readActionOf(reading, entity, book.id) : idleHeroState,
    heroDownload: entity ? bookDownloadOf(reading, entity) : idleHeroState,
    cancelHero: () => entity && cancelReading(entity),
    // These two are undefined for a book without files.
    downloadBook: hasFiles ? () => void downloadBook(entity) : undefined,
    removeBookDownload: hasFiles ? () => void removeBookDownload(entity) : undefined,
    cancelBookDownload: () => entity && cancelDownloadOf(entity),
    resourceCounts: { shelves: entity ? resourceShelvesOf(entity) : [], own: ownCount(entity) },
  }
}

export type BookPageController = ReturnType<typeof useBookPageController>

const ownCount = (entity: CatalogBook | null) => entity?.resources.filter(resource => resource.own).length ?? 0

export interface ResourceShelfSummary extends ShelfLook {
  /** The topic of each resource on the shelf, or null for a resource that covers the whole book. */
  topicIds: (string | null)[]
}

const resourceShelvesOf = (entity: CatalogBook): ResourceShelfSummary[] =>
  resourceCategoriesOf(entity).map(shelf => ({
    ...shelfLookOf(shelf),
    topicIds: shelf.resources.map(resource => resource.topic_id),
  }))
