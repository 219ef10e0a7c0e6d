import { selectOpenBook, selectReaderBook, useNavStack } from '@/core/nav/navStack'
import { bookRefOf, toBookRecord } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { type Citation, findBookOfResource } from './citations'

/** Opens the cited page. If several books contain the file, it prefers the open book, or else the tutor's book. */
export function openCitation(
  entities: readonly CatalogBook[],
  { resourceId, filePage }: Citation,
  tutorBook: CatalogBook | null = null,
) {
  const nav = useNavStack.getState()
  const current = (selectReaderBook(nav) ?? selectOpenBook(nav))?.id ?? (tutorBook && bookRefOf(tutorBook))
  const entity = findBookOfResource(entities, resourceId, book => bookRefOf(book) === current)
  if (entity && filePage !== null) nav.openReaderAt(toBookRecord(entity), { page: filePage, resourceId })
}
