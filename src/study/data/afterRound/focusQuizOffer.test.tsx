import { beforeEach, expect, test, vi } from 'vitest'
import { createIdleTimer, type TimerState } from '../records/timer'

const day = '2026-03-25'
const finished = (more: Partial<TimerState> = {}): TimerState => ({
  ...createIdleTimer(),
  sessionId: 'round',
  bookId: 1101,
  bookRef: 'bio-11',
  ...more,
})
const idle = createIdleTimer()

/** Imports a fresh copy of the module, as a page load would. */
async function openPage() {
  vi.resetModules()
  const offers = await import('./focusQuizOffer')
  return { ...offers, read: offers.useFocusQuizOfferStore.getState }
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: new Date(`${day}T10:00:00+03:30`) })
  return () => vi.useRealTimers()
})

test('an offer comes back after a reload while it is of this round and day', async () => {
  const before = await openPage()
  before.offerFocusQuiz(finished())
  before.markFocusQuizOfferSeen()
  const cases: [string, TimerState, string][] = [
    ['same round', finished({ phase: 'short', finalizedSessionId: 'round' }), day],
    ['another round', finished({ sessionId: 'next' }), day],
    ['another day', idle, '2026-03-26'],
  ]
  const stored = localStorage.getItem('velmor-focus-quiz-offer-pending:v1')!
  const restored = []
  for (const [name, timer, today] of cases) {
    localStorage.setItem('velmor-focus-quiz-offer-pending:v1', stored)
    const page = await openPage()
    page.restoreFocusQuizOffer(timer, today)
    const { offer, seen } = page.read()
    restored.push([name, offer?.bookRef, seen, page.canShowFocusQuizOffer(offer, timer, today)])
    expect(localStorage.length).toBe(offer ? 1 : 0)
  }
  expect(restored).toEqual([
    ['same round', 'bio-11', 'round', true],
    ['another round', undefined, null, false],
    ['another day', undefined, null, false],
  ])
})

test('a book whose offer was dismissed gets none for the rest of the day; rounds without a book count as one', async () => {
  const { offerFocusQuiz, dismissFocusQuizOffer, read } = await openPage()
  const isOffered = (bookRef: string | null, today = day) => {
    offerFocusQuiz(finished({ bookRef }), today)
    return read().offer !== null
  }
  for (const bookRef of ['bio-11', null]) {
    expect(isOffered(bookRef)).toBe(true)
    dismissFocusQuizOffer()
    expect(isOffered(bookRef)).toBe(false)
  }
  expect(isOffered('bio-11', '2026-03-26')).toBe(true)
})

test('after a round the student is asked for notifications only where no free quiz can come, and once', async () => {
  vi.resetModules()
  const { askNotifyAfterRound } = await import('./notifyAfterRound')
  const { writeFreeQuizLeft } = await import('./freeQuizLeft')
  const onAsk = vi.fn()
  window.addEventListener('velmor:notify-ask', onAsk)
  const asks = (timer: TimerState) => {
    onAsk.mockClear()
    askNotifyAfterRound(timer)
    vi.advanceTimersByTime(2000)
    return onAsk.mock.calls.length
  }
  expect(asks(finished({ sessionId: 'a' }))).toBe(0)
  expect(asks(finished({ sessionId: 'b', bookId: null }))).toBe(1)
  expect(asks(finished({ sessionId: 'b', bookId: null }))).toBe(0)
  writeFreeQuizLeft(0)
  expect(asks(finished({ sessionId: 'c' }))).toBe(1)
})
