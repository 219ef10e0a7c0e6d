/*
 * Follows a slash from the text to the scope of a question: finding it, listing what its query
 * matches, and applying the picked topic. One small book of two chapters, each with a single
 * lesson, serves the tests of topics.
 */
import { expect, test } from 'vitest'
import { tutorDefaultCosts } from '../../chat/tutorTables'
import type { TutorTopic } from '../../entry/tutorProps'
import { findSlash, type SlashTopicOption, scopeWithTopic, slashOptions, topicPageHint } from './slashOptions'

/**
 * The number is the digit in the id, so "c2" gets 2. The overrides are spread last and replace the
 * nulls.
 */
const topic = (id: string, label: string, parentId: string | null, more: Partial<TutorTopic> = {}): TutorTopic => ({
  ...{ id, label, parentId, number: Number(id[1]), volume: null, resourceId: null, pageStart: null, pageEnd: null },
  ...more,
})
const topics = [
  topic('c1', 'یاخته', null, { volume: 'جلد ۱', pageStart: 12, pageEnd: 20 }),
  topic('g1', 'غشا', 'c1', { pageStart: 12, pageEnd: 12 }),
  topic('c2', 'کلیه', null),
  topic('g2', 'DNA و نفرون', 'c2'),
]

// A null caret means the end of the text. In the last two rows the text is the same, but a caret
// at 3 cuts it before the space, so the slash still counts, with start 3 - 2 - 1 = 0.
test.each([
  ['سلام /خل', null, { start: 5, query: 'خل' }],
  ['/', null, { start: 0, query: '' }],
  ['خط\n/آز', null, { start: 3, query: 'آز' }],
  ['و/یا', null, null],
  ['/خلاصه کن', null, null],
  ['/خلاصه کن', 3, { start: 0, query: 'خل' }],
])('in «%s» with the caret at %s the slash is %j', (text, caret, slash) => {
  expect(findSlash(text, caret)).toEqual(slash)
})

test('the query finds commands, chapters with all of their lessons, and single lessons', () => {
  const find = (query: string, topicsOnly = true) =>
    slashOptions(query, { topics, topicsOnly, costs: tutorDefaultCosts }).map(({ id }) => id)
  expect(find('')).toEqual(['c1', 'g1', 'c2', 'g2'])
  // Written with the Arabic kaf, while the label has the Persian one.
  expect(find('\u0643لیه')).toEqual(['c2', 'g2'])
  // The lesson matches on its own, so its chapter isn't listed. In the next line the volume finds
  // the chapter, which brings its lesson along.
  expect(find('dna')).toEqual(['g2'])
  expect(find('جلد')).toEqual(['c1', 'g1'])
  expect(find('', false).slice(0, 7)).toEqual([
    'cmd-explain',
    'cmd-summary',
    'cmd-quiz',
    'cmd-quiz-long',
    'cmd-test',
    'cmd-podcast',
    'c1',
  ])
})

test('a topic tells where it stands', () => {
  expect(topicPageHint(topics[0]!)).toBe('جلد ۱ • صفحات ۱۲–۲۰')
  // The first and last page are equal, so a single page is named.
  expect(topicPageHint(topics[1]!)).toBe('صفحهٔ ۱۲')
  expect(topicPageHint(topics[2]!)).toBe('')
})

test('a picked lesson comes with its own chapter, and a chapter without the lesson of another one', () => {
  const option = (id: string) =>
    slashOptions('', { topics, topicsOnly: true, costs: tutorDefaultCosts }).find(
      one => one.id === id,
    ) as SlashTopicOption
  const first = scopeWithTopic({ page: 4 }, option('g1'), topics)
  expect(first).toMatchObject({ page: 4, chapter: { id: 'c1', number: 1 }, goftar: { id: 'g1' } })
  // The scope still holds c1 from the first pick, so this shows that the lesson's own chapter
  // replaces it.
  expect(scopeWithTopic(first, option('g2'), topics)).toMatchObject({ chapter: { id: 'c2' }, goftar: { id: 'g2' } })
  expect(scopeWithTopic(first, option('c2'), topics)).toMatchObject({ chapter: { id: 'c2' }, goftar: null })
})
