import { useState } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { canOpenBook } from '@/books/status/bookStatus'
import { bookShortTitle } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { isCostExact, useEconomyConfig } from '@/economy/economyConfig'
import { bookRefOf } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import type { QuizCitation } from '@/quiz/quizRecords'
import { useUpdateStudyContext } from '@/zerivu/entry/studyContext'
import {
  clearFocusQuizOffer,
  dismissFocusQuizOffer,
  type FocusQuizOffer,
  focusQuizDraft,
  focusQuizPrice,
  takeFocusQuizOffer,
} from '../../data/afterRound/focusQuizOffer'
import { askNotifyOnce } from '../../data/afterRound/notifyAfterRound'
import type { TimerState } from '../../data/records/timer'
import type { StudyPageLinks } from '../studyPageLinks'
import { BreakQuestionCard } from './cards/BreakQuestionCard'
import { FreeQuizCard } from './cards/FreeQuizCard'
import { PaidQuizOfferCard } from './cards/PaidQuizOfferCard'
import { freeQuizPhase } from './freeQuizRules'
import { useAfterRound } from './useAfterRound'

interface FocusQuizPanelProps extends Pick<StudyPageLinks, 'onAskDraft' | 'onOpenCitation' | 'canOpenCitation'> {
  timer: TimerState
  books: BookRecord[]
  entities: readonly CatalogBook[]
}

const dismissalAskDelayMs = 700

/** The one card that follows a focus round, if any does. */
export function FocusQuizPanel(props: FocusQuizPanelProps) {
  const { timer, books, entities, onAskDraft, onOpenCitation, canOpenCitation } = props
  const economy = useEconomyConfig()
  const updateContext = useUpdateStudyContext()
  const [isPicking, setPicking] = useState(false)

  const { offer, isFresh, card, free, pause } = useAfterRound(timer)

  /** Opens the tutor with the request for a quiz, which the student only has to send. */
  function askForQuiz(bookId: number | null, topicLabel: string | null) {
    takeFocusQuizOffer()
    if (bookId !== null) updateContext.mutate({ book_id: bookId })
    onAskDraft(focusQuizDraft(topicLabel))
  }

  function pickBook(book: BookRecord) {
    setPicking(false)
    askForQuiz(entities.find(entity => bookRefOf(entity) === book.id)?.id ?? null, null)
  }

  function cardOf(offer: FocusQuizOffer) {
    const { sessionId } = offer
    const book = books.find(({ id }) => id === offer.bookRef) ?? null
    const bookTitle = book ? bookShortTitle(book) : (offer.bookLabel ?? '')
    const topic = offer.topicLabel
    const price = focusQuizPrice(economy)
    const askForMore = () => askForQuiz(offer.bookId, topic)
    const common = { book, enter: isFresh }

    if (card === 'free') {
      const { data } = free
      const chapter = data?.chapterLabel ?? topic
      const freeDaily = economy.settings['focus_quiz.free_daily']
      const dismiss = () => {
        if (freeQuizPhase(data) === 'done') return clearFocusQuizOffer()
        trackEvent('focus_free_quiz_dismiss')
        dismissFocusQuizOffer(false)
        askNotifyOnce('round', sessionId, dismissalAskDelayMs)
      }
      const openPage = (citation: QuizCitation) => {
        trackEvent('focus_free_quiz_page')
        onOpenCitation(citation)
      }
      return (
        <FreeQuizCard
          key={sessionId}
          {...common}
          data={data}
          topical={topic !== null}
          name={chapter ?? bookTitle}
          sub={chapter ? bookTitle : 'از یکی از فصل‌های همین کتاب'}
          busy={free.busy}
          error={free.error}
          more={price.cost ? toPersianDigits(`${isCostExact(economy) ? '' : '≈ '}${price.cost} ولمور`) : null}
          freeDaily={typeof freeDaily === 'number' ? freeDaily : 1}
          onStart={free.start}
          onAnswer={free.answer}
          onOpenPage={openPage}
          canOpenPage={canOpenCitation}
          onMore={() => {
            trackEvent('focus_free_quiz_more')
            askForMore()
          }}
          onEnd={() => askNotifyOnce('quiz', sessionId)}
          onDismiss={dismiss}
        />
      )
    }

    if (card === 'break') {
      const reward = economy.settings['afarin.reward.break_question']
      const isRewarded = economy.known && economy.settings['afarin.enabled.break_question'] !== false
      return (
        <BreakQuestionCard
          key={sessionId}
          {...common}
          question={pause.question}
          topical={topic !== null}
          name={topic ?? bookTitle}
          sub={topic ? bookTitle : 'dazo از یکی از فصل‌هاش می‌پرسه'}
          reward={isRewarded && typeof reward === 'number' && reward > 0 ? reward : null}
          opened={pause.isOpened}
          busy={pause.busy}
          error={pause.error}
          onOpen={pause.open}
          onAnswer={pause.answer}
          onMore={() => {
            trackEvent('break_question_to_quiz')
            askForMore()
          }}
          onDismiss={() => dismissFocusQuizOffer()}
        />
      )
    }

    // The tutor makes no quiz of a book that can't be opened.
    if (book && !canOpenBook(book)) return null
    const about = offer.bookRef
      ? {
          title: topic ? '۵ سؤال از همین فصل بزنیم؟' : '۵ سؤال از همین کتاب بزنیم؟',
          name: topic ?? bookTitle,
          sub: topic ? bookTitle : 'فصلش رو تو dazo می‌گی',
          onStart: askForMore,
        }
      : {
          title: '۵ سؤال از درسی که خوندی بزنیم؟',
          name: 'کدوم کتاب رو خوندی؟',
          sub: 'dazo از همون کتاب سؤال می‌سازه',
          onStart: () => setPicking(true),
          onPick: () => setPicking(true),
        }
    return (
      <PaidQuizOfferCard
        key={sessionId}
        {...common}
        {...about}
        {...price}
        costExact={isCostExact(economy)}
        cta="آزمونک بساز"
        onDismiss={() => dismissFocusQuizOffer()}
      />
    )
  }

  return (
    <>
      {offer && cardOf(offer)}
      {!offer?.bookRef && (
        <BookPickerSheet
          open={isPicking && offer !== null}
          title="آزمونک از کدوم کتاب؟"
          books={books.filter(canOpenBook)}
          onSelect={pickBook}
          onClose={() => setPicking(false)}
        />
      )}
    </>
  )
}
