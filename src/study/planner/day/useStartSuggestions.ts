import { readReadingPosition } from '@/books/store/positions'
import { readAsOf, useReadingPositionsVersion } from '@/books/store/readingVersion'
import { useShelfLoad, useShelfStore } from '@/books/store/shelf'
import { printedPageInVolume, resolveVolumeId, volumeLabel } from '@/books/store/volumes'
import type { BookRecord } from '@/core/nav/bookRecord'
import { toBookRecords } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { useStudyStore } from '../../data/store/studyStore'
import { planStartSuggestions, type ReadingSpot } from '../planSuggestions'

function readingSpotOf(book: BookRecord): ReadingSpot | null {
  const position = readReadingPosition(book.id)
  if (!position) return null
  const volume = resolveVolumeId(book, position.resourceId)
  return {
    page: printedPageInVolume(book, volume, position.page),
    volumeLabel: volumeLabel(book, volume),
    at: position.at ?? 0,
  }
}

export function useStartSuggestions(catalogue: readonly CatalogBook[]) {
  const tasks = useStudyStore(state => state.tasks)
  const version = useReadingPositionsVersion()
  const shelf = useShelfStore(state => state.ids)
  const isShelfKnown = useShelfLoad() === 'ready'
  const books = toBookRecords(catalogue)
  return readAsOf(version, () => (isShelfKnown ? planStartSuggestions(tasks, books, shelf, readingSpotOf) : []))
}
