/*
 * Checks the composer's rules as plain functions, without rendering: whether a box can be sent,
 * when a question counts as one about a photo, what it costs, what leaves the scope with a place,
 * and which texts the empty composer shows. The table tests start from a neutral state and change
 * only what a row names.
 */
import { expect, test } from 'vitest'
import type { ChatMessage } from '../chat/messages'
import { tutorDefaultCosts } from '../chat/tutorTables'
import { canSendBox, isPhotoQuestion, questionPrice, withoutScope } from './composerRules'
import { composerHints, composerPlaceholder } from './composerTexts'
import type { PhotoAttachment } from './photos'
import { commandCost, quickCommands } from './quickCommands'

const photo: PhotoAttachment = {
  part: { type: 'file', mediaType: 'image/png', filename: 'a.png', url: 'data:' },
  bytes: 1,
  label: '',
}
/**
 * The text is blank but not zero-length, so the first row fails if `hasContent` stops trimming.
 */
const empty = { text: ' \n', files: [], quote: null }
const open = { blocked: false, needsBook: false }

test.each([
  ['nothing but blanks', empty, open, false],
  ['a word', { ...empty, text: 'سلام' }, open, true],
  ['only a photo', { ...empty, files: [photo] }, open, true],
  ['only a quote', { ...empty, quote: { text: 'متن', page: null } }, open, true],
  ['a word without a book', { ...empty, text: 'سلام' }, { ...open, needsBook: true }, false],
  ['a word that can’t be paid for', { ...empty, text: 'سلام' }, { ...open, blocked: true }, false],
])('%s can be sent or not', (_, box, state, can) => expect(canSendBox(box, state)).toBe(can))

test('a question is about a photo until the photo has been answered with words', () => {
  const asked: ChatMessage = { id: 'u', role: 'user', parts: [photo.part, { type: 'text', text: 'این چیه؟' }] }
  const answer = (text: string): ChatMessage => ({ id: 'a', role: 'assistant', parts: [{ type: 'text', text }] })
  const later: ChatMessage = { id: 'v', role: 'user', parts: [{ type: 'text', text: 'چرا؟' }] }
  const box = { files: [] }
  expect(isPhotoQuestion({ files: [photo] }, [])).toBe(true)
  // The rule looks for a text other than '', so this holds only as long as `messageText` turns the
  // single space into an empty string.
  expect(isPhotoQuestion(box, [asked, answer(' ')])).toBe(true)
  expect(isPhotoQuestion(box, [asked, answer('برگ')])).toBe(false)
  // The last user message is now `later`, which has no photo, so the unanswered photo before it no
  // longer counts.
  expect(isPhotoQuestion(box, [asked, later])).toBe(false)
})

test('prices follow the mode, the speed and the length of a quiz', () => {
  // 7 differs from the other expected prices, so the third result shows that `counsel` wins
  // although `deep` is set too.
  const costs = { ...tutorDefaultCosts, counsel: 7 }
  const price = (counsel: boolean, deep: boolean) => questionPrice(costs, { counsel, deep })
  expect([price(false, false), price(false, true), price(true, true)]).toEqual([10, 15, 7])
  // One price for each quick command in list order, so adding or moving a command changes this
  // line as well.
  expect(quickCommands.map(command => commandCost(command, costs))).toEqual([10, 10, 15, 25, 10, 40])
  // Without any price by count, a quiz of ten questions must still get a price.
  expect(commandCost({ action: 'quiz', questions: 10 }, { ...costs, quiz_by_count: {} })).toBe(15)
})

test('a place is taken out of the scope with what depends on it', () => {
  const place = { id: '1', label: 'الف' }
  const scope = { exam: place, chapter: place, goftar: place, page: 3, resourceId: 'v' }
  // `Object.keys` follows the order in which `withoutScope` writes its properties, so reordering
  // them there breaks these strings.
  const left = (kind: Parameters<typeof withoutScope>[1]) => Object.keys(withoutScope(scope, kind)).join(' ')
  expect(left('exam')).toBe('chapter goftar page resourceId')
  expect(left('chapter')).toBe('exam page resourceId')
  expect(left('goftar')).toBe('exam chapter page resourceId')
  expect(left('page')).toBe('exam chapter goftar')
})

// Rows with two flags fix the precedence: `blocked` beats `counsel`, `counsel` beats `needsBook`,
// and `needsBook` beats `modes`.
test.each([
  [{ blocked: true, counsel: true }, 'وقتی ولمور داشتی ادامه بدیم…', null],
  [{ counsel: true, needsBook: true }, 'از برنامه یا حال‌وهوات بگو…', 'من مشاورتم؛ از برنامه تا استرس بپرس'],
  [{ needsBook: true, modes: true }, 'اول کتاب رو انتخاب کن…', null],
  [{ modes: true }, 'سؤالت رو بنویس…', 'از «زیست دهم» بپرس؛ با شمارهٔ صفحه'],
  [{}, 'سؤالت رو بنویس یا / بزن…', 'از «زیست دهم» بپرس؛ با شمارهٔ صفحه'],
])('the empty composer of %j invites to what is possible', (change, placeholder, firstHint) => {
  const state = { blocked: false, counsel: false, needsBook: false, modes: false, ...change }
  expect(composerPlaceholder(state)).toBe(placeholder)
  // Compares the longest variant of the first hint; the final `?? null` makes a missing list
  // comparable with the table.
  expect(composerHints(state, 'زیست دهم')?.[0]?.[0] ?? null).toBe(firstHint)
})
