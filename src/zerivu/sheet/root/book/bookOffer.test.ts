import { expect, test } from 'vitest'
import type { ChatMessage } from '../../../chat/messages'
import type { TutorBookEntry } from '../../../entry/tutorProps'
import { bookOfferOf } from './bookOffer'

const books = [1, 2].map(id => ({ id, meta: '' }) as TutorBookEntry)
const answer = (data: object): ChatMessage => ({
  id: 'a',
  role: 'assistant',
  parts: [{ type: 'data-bookOffer', data }],
})
const state = { busy: false, lastAnswer: answer({ id: 2, higherGrade: true }), bookId: 1, books, dismissedId: null }

test('another book of the student is offered', () => {
  expect(bookOfferOf(state)).toEqual({ messageId: 'a', entry: books[1], higherGrade: true })
  expect(bookOfferOf({ ...state, dismissedId: 'earlier' })).not.toBeNull()
})

test.each([
  ['while an answer streams', { busy: true }],
  ['for the tutor’s own book', { bookId: 2 }],
  ['for a book that the student doesn’t have', { lastAnswer: answer({ id: 3 }) }],
  ['after it was dismissed', { dismissedId: 'a' }],
  ['without an offer', { lastAnswer: undefined }],
])('no book is offered %s', (_, change) => {
  expect(bookOfferOf({ ...state, ...change })).toBeNull()
})
