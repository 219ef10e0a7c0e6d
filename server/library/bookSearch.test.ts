import { readFileSync } from 'node:fs'
import path from 'node:path'
import { expect, test } from 'vitest'
import { passagesOf, searchBook } from './bookSearch'
import { blocksOf, findQuote } from './pageTexts'
import { findSampleBook, sampleBooks } from './sampleBooks'
import { solutions } from './solutions'
import { subjectIndex } from './subjectIndex'

const search = (slug: string, question: string) => searchBook(findSampleBook(slug)!, question)

test('of twenty questions in spoken words, at least sixteen find their page among the first three', () => {
  // Each line names a book, a question, and a few words of the paragraph that answers it.
  const lines = readFileSync(path.join(import.meta.dirname, 'spokenQuestions.txt'), 'utf8')
    .trim()
    .split('\n')
  const missed = lines.filter(line => {
    const [slug = '', question = '', quote = ''] = line.split(' | ')
    const { resourceId, filePage } = findQuote(findSampleBook(slug)!, quote).place
    return !search(slug, question)
      .slice(0, 3)
      .some(({ place }) => place.resourceId === resourceId && place.filePage === filePage)
  })
  expect(lines).toHaveLength(20)
  expect(missed.length, missed.join('\n')).toBeLessThanOrEqual(4)
})

test.each([
  ['in the second volume', 'phys-11', 'اجاق القایی', 'phys-11-2-pdf'],
  ['in a member of a collection', 'bio-konkur', 'سلیاک', 'bio-10-pdf'],
  ['typed with Arabic letters', 'bio-11', 'كافئين', 'bio-11-pdf'],
  ['in a dictionary', 'words', 'ایزوتوپ', 'words-pdf'],
])('a word is found and quoted %s', (_, slug, question, resourceId) => {
  const [first] = search(slug, question)
  expect(first?.place.resourceId).toBe(resourceId)
  expect(`${first?.heading} ${first?.text}`).toContain(question.replace('ك', 'ک').replace('ي', 'ی'))
})

test('the rarest words decide which passage comes first', () => {
  expect(search('bio-10', 'چرا بعضیا نباید نون گندم بخورن')[0]?.heading).toBe('وقتی پرزها صاف می‌شوند')
})

test('the subject index has every part of the textbooks, and no other', () => {
  const books = sampleBooks.filter(({ slug }) => slug !== 'words')
  const parts = books.flatMap(passagesOf).map(({ place, heading }) => `${place.resourceId} ${heading}`)
  expect([...new Set(parts)].toSorted()).toEqual([...subjectIndex.keys()].toSorted())
})

test('every question that the books leave open has its answer', () => {
  const questions = sampleBooks.flatMap(blocksOf).flatMap(({ kind, text }) => (kind === 'question' ? [text] : []))
  expect([...new Set(questions)].toSorted()).toEqual([...solutions.keys()].toSorted())
})

test('a question of another subject, or of empty words, finds nothing', () => {
  expect([search('bio-11', 'لگاریتم چیه؟'), search('bio-11', 'چرا؟ یعنی چی')]).toEqual([[], []])
})
