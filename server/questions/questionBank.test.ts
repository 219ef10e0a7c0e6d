/*
 * Runs the question bank over the sample books and checks what draws for duels, quizzes and the
 * daily challenge rely on. Some tests read a book's full list through `questionsOf`, to check
 * pages, ids and answer keys. The others go through `draw`, which fills in a count, a seed and the
 * two choice kinds, and look at where the drawn questions come from. `questionsOf` hands out one
 * cached list per book, so a test must not change the questions it gets.
 */
import { expect, test } from 'vitest'
import { findBook } from '../library/catalog'
import { findSampleBook, sampleBooks } from '../library/sampleBooks'
import { type Draw, drawnTopic, drawQuestions, questionsOf } from './questionBank'

const choices = ['mcq', 'true_false'] as const
/**
 * Nine questions of the two choice kinds are what a duel needs here; `more` comes last in the
 * spread, so a test can override any of these.
 */
const draw = (from: Draw['from'], more: Partial<Draw> = {}) =>
  drawQuestions({ from, count: 9, seed: 'one', types: choices, ...more })

test.each(sampleBooks)('every question of $slug rests on a page of its topic, and can be answered', book => {
  const { resources, topics } = findBook(book.slug)!
  const questions = questionsOf(book)
  expect(new Set(questions.map(({ id }) => id)).size).toBe(questions.length)
  for (const { place, explanation, prompt, ...question } of questions) {
    const volume = resources.find(({ id }) => id === place.resourceId)!
    // A place without a lesson is held to its chapter's pages, and a topic without pages to the
    // range of the whole volume.
    const topic = topics.find(({ id }) => id === (place.lessonId ?? place.chapterId))
    expect(place.filePage, prompt).toBeGreaterThanOrEqual(topic?.page_start ?? volume.printed_page_start!)
    expect(place.filePage, prompt).toBeLessThanOrEqual(topic?.page_end ?? volume.page_count!)
    // With a printed start of 9, file page 9 is page 1 and file page 12 is page 4.
    expect(place.page).toBe(place.filePage - volume.printed_page_start! + 1)
    expect(explanation, prompt).not.toBe('')
    if (question.type === 'mcq') expect(new Set(question.payload.options).size, prompt).toBe(4)
  }
})

test.each(['bio-11', 'bio-10', 'phys-11', 'sci-7'])('%s has all seven kinds, and a duel in each chapter', slug => {
  expect(new Set(questionsOf(findSampleBook(slug)!).map(({ type }) => type)).size).toBe(7)
  for (const { id } of findBook(slug)!.topics.filter(topic => !topic.parent_id)) {
    // A chapter with fewer than nine would be filled up from the rest of the book, so a shortage
    // shows as a foreign chapter id.
    expect(draw({ book: slug, topicId: id }).map(({ place }) => place.chapterId)).toEqual(Array(9).fill(id))
  }
})

test.each(sampleBooks.filter(({ majors, volumes, subject }) => !majors && volumes.length && subject !== 'reference'))(
  '$slug has a daily challenge in each chapter',
  ({ slug }) => {
    for (const { id } of findBook(slug)!.topics.filter(topic => !topic.parent_id)) {
      const drawn = draw({ book: slug, topicId: id }, { count: 5 })
      expect(drawn.map(({ place }) => place.chapterId)).toEqual(Array(5).fill(id))
    }
  },
)

test('no grade and no book gives too few for a duel, except a book without pages, which gives none', () => {
  const grades = Array.from({ length: 12 }, (_, index) => ({ grade: index + 1 }))
  const printed = sampleBooks.filter(({ volumes }) => volumes.length)
  const sources = [...printed.map(({ id }) => ({ book: id })), ...grades]
  // Counts distinct ids, so a question drawn twice can't hide a shortage.
  expect(sources.filter(from => new Set(draw(from).map(({ id }) => id)).size < 9)).toEqual([])
  expect([draw({ book: 'none' }), draw({ book: 'phys-12' })]).toEqual([[], []])
})

test('the key of a mixed question still points at the right answer', () => {
  const questions = questionsOf(findSampleBook('sci-7')!)
  const answers = questions.map(({ type, payload, correctAnswer }) => {
    // Keys hold positions in the mixed payload, so each is read back through the payload into
    // words that can be compared.
    if (type === 'mcq') return payload.options[correctAnswer.index]
    if (type === 'ordering') return correctAnswer.order.map(index => payload.items[index]).join(' ')
    if (type === 'matching') return correctAnswer.pairs.map(([a, b]) => `${payload.left[a]}=${payload.right[b]}`)[0]
    if (type !== 'fill_blank') return null
    // Copied because `shift` below would otherwise empty the key in the cached question.
    const blanks = [...correctAnswer.blanks]
    return payload.segments.map(segment => segment ?? blanks.shift()).join('')
  })
  const expected = [
    'جیوه',
    'یاخته بافت اندام دستگاه',
    'جامد به مایع=ذوب',
    'هر مولکول آب دو اتم هیدروژن و یک اتم اکسیژن دارد.',
  ]
  expect(answers).toEqual(expect.arrayContaining(expected))
  const rightIndexes = questions.flatMap(question => (question.type === 'mcq' ? question.correctAnswer.index : []))
  // The right choice must turn up at all four positions somewhere in the book.
  expect(new Set(rightIndexes).size).toBe(4)
})

test('a lesson comes first and its chapter next, the same for one seed, and without what was asked before', () => {
  const from = { book: 'bio-10', topicId: 'bio-10-c2-3' }
  const drawn = draw(from)
  expect(drawn[0]?.place.lessonId).toBe('bio-10-c2-3')
  expect(new Set(drawn.map(({ place }) => place.chapterId))).toEqual(new Set(['bio-10-c2']))
  expect(draw(from)).toEqual(drawn)
  expect(draw(from, { seed: 'two' })).not.toEqual(drawn)
  const known = drawn.slice(0, 5).map(({ id }) => id)
  // Known questions sort behind the others, even ahead of distance. They still count when the
  // reach is chosen, so this needs four unasked ones within it.
  expect(draw(from, { count: 4, known }).filter(({ id }) => known.includes(id))).toEqual([])
})

// The counts sit right at the limits: the lesson has exactly four choice questions, so a fifth
// opens the chapter, and a tenth opens the book.
test.each([
  ['a lesson that has enough', 'bio-11-c1-1', 4, 'bio-11-c1-1'],
  ['a lesson that has too few', 'bio-11-c1-1', 5, 'bio-11-c1'],
  ['a chapter that has too few', 'bio-11-c1', 10, null],
])('%s is left only if it must be, and that is told', (_, topicId, count, expected) => {
  const from = { book: 'bio-11', topicId }
  // Marks the whole chapter as asked, to show that this only changes the order and never widens
  // the draw.
  const known = questionsOf(findSampleBook('bio-11')!)
    .filter(({ place }) => place.chapterId === 'bio-11-c1')
    .map(({ id }) => id)
  const places = draw(from, { count, known }).map(({ place }) => place)
  const isAbout = (id: string) => places.every(({ lessonId, chapterId }) => lessonId === id || chapterId === id)
  expect(drawnTopic({ from, count, types: choices })?.id ?? null).toBe(expected)
  // Tries the lesson before the chapter, so the narrowest topic that holds all drawn places is
  // compared.
  expect([topicId, 'bio-11-c1'].find(isAbout) ?? null).toBe(expected)
})
