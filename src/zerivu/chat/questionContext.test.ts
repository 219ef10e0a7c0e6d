/*
 * Pins down what the server is told about a question's subject, and what is kept with the message
 * for a repeat. The builders are called directly with small scopes and quotes. The last test goes
 * the whole way, from a scope and a quote to the metadata and back to a context.
 */
import { expect, test } from 'vitest'
import {
  buildChatContext,
  type ChatContext,
  contextFromMetadata,
  figureChatContext,
  type QuestionScope,
  questionMetadata,
  type ReaderQuote,
} from './questionContext'

/**
 * 300 letters more than a quote may have, so a missing cut shows.
 */
const long = 'ا'.repeat(1500)

// A chapter number of 0 is dropped like a missing one. With two volumes, `a` wins because the
// scope has a page of its own; the quote's volume comes first only when the quote alone has a
// page.
test.each<[string, QuestionScope, ReaderQuote | null, ChatContext | undefined]>([
  ['nothing', {}, null, undefined],
  ['a blank quote', { resourceId: 'v' }, { text: ' \n', page: 3, resourceId: 'v' }, undefined],
  ['a long quote', {}, { text: ` ${long}`, page: null, resourceId: 'v' }, { quote: long.slice(0, 1200) }],
  [
    'a page, and a quote of a volume',
    { page: 12 },
    { text: 'ب', page: 15, resourceId: 'v' },
    { page: 12, quote: 'ب', quotePage: 15, resourceId: 'v' },
  ],
  [
    'two volumes',
    { page: 12, resourceId: 'a' },
    { text: 'ب', page: 15, resourceId: 'b' },
    { page: 12, quote: 'ب', quotePage: 15, resourceId: 'a' },
  ],
  [
    'a chapter 0',
    { chapter: { id: 'c', label: 'پیش‌گفتار', number: 0 } },
    null,
    { chapter: 'پیش‌گفتار', chapterId: 'c' },
  ],
  [
    'an exam',
    { exam: { id: 'e', label: 'فیزیک' }, chapter: { id: 'c', label: 'یک', number: 1 } },
    null,
    { chapter: 'یک', chapterNumber: 1, chapterId: 'c', examSectionId: 'e' },
  ],
])('the server is told of %s', (_name, scope, quote, context) => {
  expect(buildChatContext(null, scope, quote)).toEqual(context)
  // Spreading an undefined context adds nothing, so the first two rows expect just the book.
  expect(buildChatContext('فیزیک', scope, quote)).toEqual({ book: 'فیزیک', ...context })
})

test("a figure's page takes the place of the composer's page and quote", () => {
  const context = buildChatContext('فیزیک', { page: 3, resourceId: 'a' }, { text: 'ب', page: 4 })
  const figure = { id: 'f', caption: 'مدار', page: 9, resourceId: 'v' }
  const asked = { book: 'فیزیک', figureId: 'f', figureCaption: 'مدار', figureMode: 'konkur' }
  expect(figureChatContext(context, figure, 'konkur')).toEqual({ ...asked, page: 9, resourceId: 'v' })
  // A figure without a page doesn't fall back on page 3 or volume `a`.
  expect(figureChatContext(context, { ...figure, page: null, resourceId: null }, 'konkur')).toEqual(asked)
})

test('what a question was about is kept with it, and is the same when it is asked again', () => {
  const scope = { chapter: { id: 'c', label: 'یک', number: 1 }, goftar: { id: 'g', label: 'بار' }, resourceId: 'v' }
  const place = { chapter: 'یک', chapterId: 'c', goftar: 'بار', goftarId: 'g' }
  expect(questionMetadata(scope, { text: long, page: null })).toEqual({ ...place, quote: long, quotePage: null })
  const metadata = questionMetadata(scope, { text: ` ${long}`, page: 4 })!
  expect(metadata).toEqual({ ...place, quote: ` ${long}`, quotePage: 4, resourceId: 'v' })
  const quoted = { quote: long.slice(0, 1200), quotePage: 4, resourceId: 'v' }
  // The metadata holds the quote untrimmed and uncut. Here it is trimmed before it is cut, so the
  // leading space doesn't cost one of the 1200 letters.
  expect(contextFromMetadata('فیزیک', metadata)).toEqual({ book: 'فیزیک', ...place, ...quoted })
  expect([questionMetadata({}, null), contextFromMetadata(null, { requestId: 'r' })]).toEqual([undefined, undefined])
})
