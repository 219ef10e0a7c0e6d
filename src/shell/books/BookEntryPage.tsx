import { useEffect } from 'react'
import { BookPage } from '@/books/page/BookPage'
import { useBookPageController } from '@/books/page/useBookPageController'
import { whenForegroundRests } from '@/core/api/foreground'
import { useIdleTask } from '@/core/time/idle'
import { LateBookPdfLoader } from '@/reader/lateViewers'
import { warmPdfEngine } from '@/reader/warmPdfEngine'
import { useScreenActive } from '@/ui/env/screenActive'
import { LateReaderPage } from '../pages/LateReaderPage'
import type { PageProps } from '../pages/pageProps'
import { currentBook } from './currentBook'
import { LateSectionPage } from './LateSectionPage'

/** The engine is large, and the student may be waiting for the book itself. */
const warmEngineLater = () => whenForegroundRests().then(warmPdfEngine)

export function BookEntryPage({ entry, books, actions }: PageProps<'book'>) {
  const book = currentBook(entry.book, books)
  const controller = useBookPageController(book)
  // The page is active once it has slid in, so the sections' code doesn't hold up the slide.
  const isActive = useScreenActive()
  useEffect(() => {
    if (isActive) void LateSectionPage.loadAhead()
  }, [isActive])
  useIdleTask(warmEngineLater)
  useIdleTask(LateReaderPage.loadAhead)
  useIdleTask(LateBookPdfLoader.loadAhead)
  return (
    <BookPage
      book={book}
      books={books}
      controller={controller}
      onClose={actions.onBack}
      onAsk={() => actions.onAsk(book.id)}
      onFocus={() => actions.onBookFocus(book)}
      onOpenSection={actions.onOpenBookSection}
      onOpenBook={actions.onOpenBook}
    />
  )
}
