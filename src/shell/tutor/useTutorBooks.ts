import { useEffect, useEffectEvent, useState } from 'react'
import { canOpenBook } from '@/books/status/bookStatus'
import { readReadingPosition } from '@/books/store/positions'
import { toPdfPage } from '@/books/store/volumes'
import {
  selectAiBookId,
  selectAiOpen,
  selectReaderBook,
  selectReaderResourceId,
  useNavStack,
} from '@/core/nav/navStack'
import { bookRefOf, toBookRecord } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { useLibraryBook } from '@/library/data/useLibraryBook'
import { type Citation, canOpenCitation } from '@/zerivu/entry/citations'
import { openCitation } from '@/zerivu/entry/openCitation'
import { useStudyContext, useUpdateStudyContext } from '@/zerivu/entry/studyContext'
import { useTutorDesk } from '@/zerivu/entry/tutorDesk'
import { pickVolume, tutorBookEntryOf, tutorTopicsOf } from './tutorBooks'

/** Returns the books that the tutor can answer from, the topics of the selected one, and callbacks that open them. */
export function useTutorBooks(entities: readonly CatalogBook[]) {
  const context = useStudyContext().data
  const tutorBook = entities.find(book => book.id === context?.book_id) ?? null
  const outlined = useLibraryBook(tutorBook && bookRefOf(tutorBook)).book
  const isBookSelected = useBookOfOpening(entities)
  return {
    isBookSelected,
    books: entities.filter(canOpenBook).map(tutorBookEntryOf),
    topics: outlined ? tutorTopicsOf(outlined) : [],
    canOpenCitation: (citation: Citation) => canOpenCitation(entities, citation),
    openCitation: (citation: Citation) => openCitation(entities, citation, tutorBook),
    openPrintedPage(page: number, resourceId?: string | null) {
      if (tutorBook) openPrintedPage(tutorBook, page, resourceId)
    },
  }
}

/**
 * Selects the book from which the tutor was opened. It does so once per opening, so the student can pick another.
 * Returns false until then, because nothing may be asked or resumed about the book of before.
 */
function useBookOfOpening(entities: readonly CatalogBook[]) {
  const context = useStudyContext().data
  const { mutate } = useUpdateStudyContext()
  const openings = useTutorDesk(desk => desk.openings)
  const ref = useNavStack(nav => (selectAiOpen(nav) ? selectAiBookId(nav) : null))
  const wanted = context && entities.find(book => bookRefOf(book) === ref)?.id
  /** The opening whose book has been selected, or was refused. */
  const [settled, setSettled] = useState<string | null>(null)
  const opening = wanted === undefined ? null : `${openings} ${wanted}`
  const take = useEffectEvent((book_id: number) => {
    if (book_id === context?.book_id) setSettled(opening)
    else mutate({ book_id }, { onSettled: () => setSettled(opening) })
  })
  useEffect(() => {
    if (opening !== null && wanted !== undefined) take(wanted)
  }, [opening, wanted])
  return context !== undefined && (opening === null || settled === opening || context.book_id === wanted)
}

/**
 * Opens the reader at a printed page number. Without `resourceId`, it prefers the volume that is open in the reader.
 */
function openPrintedPage(entity: CatalogBook, printed: number, resourceId?: string | null) {
  const nav = useNavStack.getState()
  const book = toBookRecord(entity)
  const isRead = selectReaderBook(nav)?.id === book.id
  const beingRead = isRead ? [selectReaderResourceId(nav), readReadingPosition(book.id)?.resourceId] : []
  const volume = pickVolume(entity, resourceId, ...beingRead)
  nav.openReaderAt(book, { page: toPdfPage(printed, volume?.printed_page_start), resourceId: volume?.id ?? null })
}
