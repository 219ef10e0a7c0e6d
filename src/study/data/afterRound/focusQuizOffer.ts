import { z } from 'zod'
import { create } from 'zustand'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { useEconomyConfig } from '@/economy/economyConfig'
import { tehranDayKey } from '../days/calendar'
import type { TimerState } from '../records/timer'

// After a focus round the student is offered a quiz. The offer is valid until the next round starts or the day ends,
// and it is kept in localStorage so that it survives a reload.

const offerSchema = z.object({
  /** The id of the finished round. */
  sessionId: z.string(),
  bookId: z.number().nullable(),
  bookRef: z.string().nullable(),
  bookLabel: z.string().nullable(),
  topicId: z.string().nullable(),
  topicLabel: z.string().nullable(),
  day: z.string(),
})
export type FocusQuizOffer = z.infer<typeof offerSchema>

interface FocusQuizOfferState {
  offer: FocusQuizOffer | null
  /** The id of the round whose offer was reported to telemetry as shown, so that it is reported only once. */
  seen: string | null
  /** The id of the round whose offer was restored after a reload. */
  restored: string | null
}

export const useFocusQuizOfferStore = create<FocusQuizOfferState>()(() => ({ offer: null, seen: null, restored: null }))

const { getState: read, setState: change } = useFocusQuizOfferStore

const pendingKey = 'velmor-focus-quiz-offer-pending:v1'
const pendingSchema = z.object({ offer: offerSchema, seen: z.unknown() })
const dismissalsKey = 'velmor-focus-quiz-offer:v1'
const dismissalsSchema = z.object({ day: z.string(), books: z.array(z.coerce.string()) })

/** Rounds without a book count as one book. */
const bookKey = (bookRef: string | null) => bookRef ?? '*'

function booksDismissedOn(day: string) {
  const stored = readStored(dismissalsKey, dismissalsSchema)
  return stored?.day === day ? stored.books : []
}

export const isFocusQuizDismissedToday = (bookRef: string | null, day = tehranDayKey()) =>
  booksDismissedOn(day).includes(bookKey(bookRef))

export function offerFocusQuiz(timer: TimerState, day = tehranDayKey()) {
  const { sessionId, bookId, bookRef, bookLabel, topicId, topicLabel } = timer
  if (!sessionId || isFocusQuizDismissedToday(bookRef, day)) return
  const offer = { sessionId, bookId, bookRef, bookLabel, topicId, topicLabel, day }
  change({ offer })
  writeStored(pendingKey, { offer, seen: false })
}

/** Restores the stored offer after a reload, if it is still for this round and day. */
export function restoreFocusQuizOffer(timer: TimerState, day = tehranDayKey()) {
  if (read().offer) return
  const pending = readStored(pendingKey, pendingSchema)
  if (!pending) return
  const { offer, seen } = pending
  if (!isFocusQuizOfferCurrent(offer, timer, day)) return removeStored(pendingKey)
  change({ offer, seen: seen === true ? offer.sessionId : null, restored: offer.sessionId })
}

export function clearFocusQuizOffer() {
  if (read().offer) change({ offer: null })
  removeStored(pendingKey)
}

export function markFocusQuizOfferSeen() {
  const { offer, seen } = read()
  if (!offer || seen === offer.sessionId) return
  trackEvent('focus_quiz_offer_shown')
  change({ seen: offer.sessionId })
  writeStored(pendingKey, { offer, seen: true })
}

export function takeFocusQuizOffer() {
  trackEvent('focus_quiz_offer_tap')
  clearFocusQuizOffer()
}

/** Dismisses the offer, and makes sure that its book gets no other offer today. */
export function dismissFocusQuizOffer(report = true) {
  if (report) trackEvent('focus_quiz_offer_dismiss')
  const { offer } = read()
  if (offer) {
    const day = tehranDayKey()
    const books = new Set([...booksDismissedOn(day), bookKey(offer.bookRef)])
    writeStored(dismissalsKey, { day, books: [...books] })
  }
  clearFocusQuizOffer()
}

export function isFocusQuizOfferCurrent(offer: FocusQuizOffer, timer: TimerState, day = tehranDayKey()) {
  const isOfRound = (sessionId: string | null) => sessionId === null || sessionId === offer.sessionId
  return offer.day === day && isOfRound(timer.sessionId) && isOfRound(timer.finalizedSessionId)
}

export function canShowFocusQuizOffer(offer: FocusQuizOffer | null, timer: TimerState, day = tehranDayKey()) {
  const isFocusing = timer.phase === 'focus' && timer.status !== 'idle'
  return offer !== null && !isFocusing && isFocusQuizOfferCurrent(offer, timer, day)
}

/** Returns the draft of the message to the tutor. Without a topic it is left open for the student to complete. */
export function focusQuizDraft(topicLabel: string | null) {
  const topic = topicLabel?.trim()
  return topic ? `یه آزمونک ۵ سؤالی بساز از «${topic}»` : 'یه آزمونک ۵ سؤالی بساز از فصل '
}

/** Returns the cost in velmor and the reward in afarin. Each is left out if it is unknown, zero or disabled. */
export function focusQuizPrice({ known, costs, settings }: ReturnType<typeof useEconomyConfig>) {
  if (!known) return {}
  const price: { cost?: number; reward?: number } = {}
  const reward = settings['afarin.reward.quiz_correct']
  if (costs.quiz && costs.quiz > 0) price.cost = costs.quiz
  if (typeof reward === 'number' && reward > 0 && settings['afarin.enabled.quiz_correct'] !== false) {
    price.reward = reward
  }
  return price
}
