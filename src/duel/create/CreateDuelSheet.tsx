/*
 * Leads the student through three sheets: book, chapter and offer. The challenge decides whether
 * anything is open, and a single `step` decides which sheet, so two are never open at once. The
 * choices are held here as ids, and the records and labels shown are looked up from them at each
 * render. The offer is the hub: both pickers can return to it, and only it reports a created duel.
 */
import { useState } from 'react'
import { useBookOutline } from '@/books/page/useBookOutline'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { ChapterPickerSheet } from '@/books/picker/ChapterPickerSheet'
import { canOpenBook } from '@/books/status/bookStatus'
import { bookShortTitle, outlineLabel } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { toBookRecord, toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { openDuelPage } from '../data/openDuels'
import { settleDuelLink } from '../data/settleDuelLink'
import { DuelOfferSheet } from './DuelOfferSheet'
import { closeDuelChallenge, type DuelChallenge, useDuelChallenge } from './duelChallenge'
import { opponentName } from './duelOpponent'

const layer = 230

/** Starts a duel: the student picks a book and a chapter, sees the rules and the price, and has the duel created. */
export function CreateDuelSheet() {
  const challenge = useDuelChallenge()
  const shown = useLastShown(challenge)
  const opening = useOpeningKey(challenge !== null)
  // The steps stay mounted with `open` false after the challenge is gone. A changed key makes
  // React mount them anew, which resets the step and both choices.
  return shown && <CreateDuelSteps key={opening} open={challenge !== null} {...shown} />
}

function CreateDuelSteps({ open, opponent, onStarted }: DuelChallenge & { open: boolean }) {
  const [step, setStep] = useState<'book' | 'topic' | 'offer'>('book')
  const [bookRef, setBookRef] = useState<string | null>(null)
  const [topicId, setTopicId] = useState<string | null>(null)
  const books = toBookRecords(useLibraryBooks().books.filter(canOpenBook))
  // Null until a book is picked, and also if the picked one is no longer among the books that can
  // be opened.
  const book = books.find(({ id }) => id === bookRef) ?? null
  const { topics, detail } = useBookOutline(bookRef)
  const topic = topics.find(({ id }) => id === topicId)

  function pickBook({ id }: BookRecord) {
    // A topic belongs to one book's outline, so another book clears it. Picking the same book
    // again keeps it.
    if (id !== bookRef) setTopicId(null)
    setBookRef(id)
    setStep('topic')
  }

  // Null stands for a random chapter.
  function pickTopic(id: string | null) {
    setTopicId(id)
    setStep('offer')
  }

  // Runs when the student gives up, from the offer or from the book list before any book was
  // picked. The link's code is settled before the challenge is closed. `finish` does not settle
  // it.
  function leave() {
    settleDuelLink(opponent?.code)
    closeDuelChallenge()
  }

  function finish(duelId: string) {
    // While the questions were written, the student has gone to another page. The new duel waits among the others.
    if (!open) return
    closeDuelChallenge()
    // Called only for a duel that is about to be opened, after the challenge is closed and before
    // the page changes.
    onStarted?.()
    openDuelPage(duelId)
  }

  return (
    <>
      <BookPickerSheet
        open={open && step === 'book'}
        books={books}
        currentBookId={bookRef}
        title={`دوئل با ${opponentName(opponent)}`}
        description="سؤال‌ها از کدوم کتاب باشه؟ dazo از همون کتاب خودت می‌سازه."
        layer={layer}
        // The next step closes this sheet, so `onClose` only means that the student leaves it without a choice.
        closeOnSelect={false}
        onSelect={pickBook}
        onClose={() => (bookRef ? setStep('offer') : leave())}
      />
      <ChapterPickerSheet
        open={open && step === 'topic'}
        title="از کجای کتاب؟"
        bookTitle={book ? bookShortTitle(book) : undefined}
        topics={topics}
        volumes={detail.book ? toBookRecord(detail.book).volumes : book?.volumes}
        loading={detail.isLoading && topics.length === 0}
        current={topicId}
        whole={{ label: 'یه فصل تصادفی', hint: 'dazo خودش یه فصل از کتاب رو انتخاب می‌کنه' }}
        layer={layer}
        onPick={pickTopic}
        onClose={() => setStep('offer')}
      />
      <DuelOfferSheet
        open={open && step === 'offer'}
        opponent={opponent}
        book={book}
        topicId={topicId}
        topicLabel={topic ? outlineLabel(topic.label) : null}
        layer={layer}
        onChangeBook={() => setStep('book')}
        onClose={leave}
        onCreated={finish}
      />
    </>
  )
}
