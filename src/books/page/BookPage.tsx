import { useState } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLocalDay } from '@/core/time/useLocalDay'
import { useBookNotes } from '@/reader/notes/store/useBookNotes'
import { EndRoundSwitchSheet } from '@/study/timer/pickers/EndRoundSwitchSheet'
import { PageBody } from '@/ui/surfaces/PageBody'
import { BookTileGrid, type OpenSection } from '../controls/BookTileGrid'
import { useBookFocus } from '../controls/useBookFocus'
import { BookFilesSheet } from '../files/BookFilesSheet'
import { ContinueReadingButton } from '../files/ContinueReadingButton'
import { useReadingPosition } from '../store/positions'
import { BookPageBar } from './BookPageBar'
import { bookMetaLine, bookTiles, continueTexts, volumeRows } from './bookPageView'
import { BookHero } from './cards/BookHero'
import { BookQuickActions } from './cards/BookQuickActions'
import { BookProgressCard, BookTimeCard } from './cards/BookStatCards'
import { BookVolumeList } from './cards/BookVolumeList'
import { CollectionLinks } from './cards/CollectionLinks'
import type { BookPageController } from './useBookPageController'

interface BookPageProps {
  book: BookRecord
  /** The catalogue, in which the book's members and collections are looked up. */
  books: readonly BookRecord[]
  controller: BookPageController
  onClose: () => void
  onAsk: () => void
  onFocus: () => void
  onOpenSection: OpenSection
  onOpenBook: (book: BookRecord) => void
}

// The second condition keeps one column while the docked tutor takes a part of a wide window.
const widthClass = 'max-w-160 @expanded/app:@min-[700px]/book:max-w-250'
const columnsClass = '@expanded/app:@min-[700px]/book:grid-cols-2 @expanded/app:@min-[700px]/book:gap-x-6'

export function BookPage(props: BookPageProps) {
  const { book, books, controller, onClose, onAsk, onFocus, onOpenSection, onOpenBook } = props
  const { studyProgress, heroResource, handleRead } = controller
  const { chapters, units } = studyProgress
  const position = useReadingPosition(book.id)
  const today = useLocalDay()
  const { notes } = useBookNotes(book.id)
  const [areFilesOpen, setAreFilesOpen] = useState(false)
  const { focus, endRound } = useBookFocus(book, onFocus)

  function continueReading() {
    trackEvent('book_continue')
    handleRead(position?.page, position?.resourceId)
  }

  return (
    <div dir="rtl" className="@container/book isolate">
      <BookPageBar book={book} widthClass={widthClass} onBack={onClose} onOpenFiles={() => setAreFilesOpen(true)} />
      <PageBody className={`mx-auto grid grid-cols-1 items-start gap-2.5 px-4.5 ${widthClass} ${columnsClass}`}>
        <div className="flex flex-col gap-2.5">
          <BookHero book={book} meta={bookMetaLine(book, units)} files={heroResource} />
          <ContinueReadingButton
            {...continueTexts(book, studyProgress, position, today)}
            action={controller.heroAction}
            onPress={continueReading}
            onCancel={controller.cancelHero}
          />
          <BookVolumeList book={book} books={books} rows={volumeRows(book, units, position)} onRead={handleRead} />
          <div className="grid grid-cols-2 gap-2.5">
            <BookProgressCard progress={studyProgress} onOpen={() => onOpenSection('progress')} />
            <BookTimeCard book={book} books={books} onOpen={() => onOpenSection('time')} />
          </div>
        </div>
        <div className="flex flex-col gap-2.5">
          <BookQuickActions onAsk={onAsk} onFocus={focus} onOpenSection={onOpenSection} />
          <BookTileGrid tiles={bookTiles(chapters, controller.resourceCounts, notes.length)} onOpen={onOpenSection} />
          <CollectionLinks book={book} books={books} onOpenBook={onOpenBook} />
        </div>
      </PageBody>
      <BookFilesSheet
        open={areFilesOpen}
        onClose={() => setAreFilesOpen(false)}
        resource={heroResource}
        bookTitle={book.title}
        download={controller.heroDownload}
        onDownload={controller.downloadBook}
        onCancelDownload={controller.cancelBookDownload}
        onRemoveDownload={controller.removeBookDownload}
      />
      <EndRoundSwitchSheet {...endRound} />
    </div>
  )
}
