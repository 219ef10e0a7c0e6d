import { expect, test } from 'vitest'
import type { ChatMessage } from '../../chat/messages'
import { counselStartOf } from './counselStart'
import { tutorSuggestions } from './suggestions'

const items = ['یک', 'دو', 'دو', 3, ' ', 'سه', 'چهار']
const lastAnswer: ChatMessage = { id: 'a', role: 'assistant', parts: [{ type: 'data-suggestions', data: { items } }] }
const state = { isClosed: false, counsel: false, hasQuote: false, isEmpty: false, lastAnswer }
const starters = ['start-explain', 'start-podcast', 'start-quiz']
const commands = ['cmd-explain', 'cmd-summary', 'cmd-test']
const followUps = ['q:یک', 'q:دو', 'q:سه']

test.each([
  ['while an answer runs', { isClosed: true }, []],
  ['for a quote, before the starters', { hasQuote: true, isEmpty: true, lastAnswer: undefined }, commands],
  ['to begin with', { isEmpty: true, lastAnswer: undefined }, starters],
  ['to go on with', {}, followUps],
  ['from the counsellor', { counsel: true, hasQuote: true }, followUps],
  ['before counsel has begun', { counsel: true, isEmpty: true, lastAnswer: undefined }, []],
])('suggestions %s', (_, change, ids) => {
  expect(tutorSuggestions({ ...state, ...change }).map(({ id }) => id)).toEqual(ids)
})

test.each([
  ['plan', { photo: false, plans: true }],
  ['h1y', { photo: false, plans: true }],
  ['report', { photo: true, plans: false }],
  ['stress', { photo: false, plans: false }],
])('the counsel welcome’s button %s', (id, start) => {
  expect(counselStartOf(`counsel-${id}`)).toMatchObject(start)
  expect(counselStartOf(id)).toBeNull()
})
