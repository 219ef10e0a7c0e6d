import { useEffect } from 'react'
import { useBookPageController } from '@/books/page/useBookPageController'
import { BookSectionPage } from '@/books/sections/BookSectionPage'
import { routeChanged } from '@/core/history/pageHistory'
import { type EntryOf, forgetRequest } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import { useScreenCovered } from '@/ui/sheet/screenCover'
import type { PageProps } from '../pages/pageProps'
import { currentBook } from './currentBook'

export function SectionEntryPage({ entry, book: opened, books, actions }: PageProps<'bookSection'>) {
  // `pageForEntry` gives no page to a section without a book.
  const book = currentBook(opened!, books)
  const controller = useBookPageController(book)
  const openAttachment = useNavStack(nav => nav.openAttachment)
  // A closed page stays mounted for a while, but a section that is opened again must start afresh.
  const visit = useChangeCount(entry)
  useAnsweredRequest(entry)
  return (
    <BookSectionPage
      key={visit}
      section={entry.section}
      param={entry.chapterId}
      book={book}
      controller={controller}
      onBack={actions.onBack}
      onOpenSection={actions.onOpenBookSection}
      onAsk={draft => actions.onAskDraft(draft, book)}
      onFocus={() => actions.onBookFocus(book)}
      onOpenAttachment={attachment => openAttachment(book, attachment)}
    />
  )
}

/** The student's own things may be opened to write or to upload something, in a sheet that opens by itself, once. */
function useAnsweredRequest(entry: EntryOf<'bookSection'>) {
  const isCovered = useScreenCovered()
  const isAsked = entry.section === 'mine' && entry.chapterId !== null
  useEffect(() => {
    if (!isAsked || !isCovered) return
    return () => {
      if (useNavStack.getState().stack.at(-1) !== entry) return
      forgetRequest(entry)
      routeChanged()
    }
  }, [isAsked, isCovered, entry])
}
