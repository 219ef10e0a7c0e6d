import { type BookPlace, blocksOf, explanationOf } from './pageTexts'
import type { SampleBook } from './sampleBooks'
import { searchTerms } from './searchTerms'
import { subjectOf } from './subject'
import { weightOf } from './vocabulary'

/** A part of a lesson as it can be quoted: what stands below one heading, or a note. */
export interface Passage {
  place: BookPlace
  heading: string
  text: string
}

interface Searched {
  text: string
  /** What stands above the text counts like several words of it. */
  titles?: string[]
  /** Texts of the same lesson have the same value. */
  lesson?: string
}

interface Found {
  index: number
  /** How well it answers, from 0 to 1. */
  score: number
}

const countTerms = (text: string) => {
  const counts = new Map<string, number>()
  for (const term of searchTerms(text)) counts.set(term, (counts.get(term) ?? 0) + 1)
  return counts
}

/**
 * Returns a search for the texts that speak of a question's subject, best first. A text is the better the more it says of each
 * word, and the rest of its lesson counts a little. Each text's importance multiplies its score, and an importance of 0 leaves
 * it out.
 */
export function createSearch(texts: readonly Searched[]) {
  const entries = texts.map(({ text, titles = [], lesson }, index) => ({
    index,
    lesson,
    counts: countTerms(text),
    titles: titles.map(title => new Set(searchTerms(title))),
  }))
  type Entry = (typeof entries)[number]
  const countIn = ({ counts }: Entry, term: string) => counts.get(term) ?? 0
  function shareOf(term: string, entry: Entry) {
    const beside = entries.filter(other => other !== entry && other.lesson && other.lesson === entry.lesson)
    const inLesson = beside.reduce((sum, other) => sum + countIn(other, term), 0)
    const inTitles = entry.titles.filter(title => title.has(term)).length
    const said = countIn(entry, term) + 2 * inTitles + 0.3 * Math.min(3, inLesson)
    return said / (said + 0.3)
  }
  return (question: string, importanceOf = (_index: number) => 1): Found[] => {
    const subject = subjectOf(question).map(term => ({ term, weight: weightOf(term) }))
    const whole = subject.reduce((sum, { weight }) => sum + weight, 0)
    const found = entries.map(entry => {
      const parts = subject.map(({ term, weight }) => (weight * shareOf(term, entry)) / whole)
      return { index: entry.index, score: importanceOf(entry.index) * parts.reduce((sum, part) => sum + part, 0) }
    })
    return found.filter(({ score }) => score > 0).toSorted((a, b) => b.score - a.score)
  }
}

/** The parts of one lesson have the same key. */
export const lessonKey = ({ resourceId, topic }: BookPlace) => `${resourceId} ${topic}`

interface BookIndex {
  passages: Passage[]
  search: ReturnType<typeof createSearch>
}

const indexes = new Map<SampleBook, BookIndex>()

/**
 * Each passage is found by its own words, those of its captions and its titles. Tests, exercises, reviews and the glossary are
 * left out, because their few words would often win over the passage that explains them.
 */
function buildIndex(book: SampleBook): BookIndex {
  const blocks = blocksOf(book)
  // A dictionary has nothing but its terms.
  const isDictionary = blocks.every(({ kind }) => kind === 'term')
  const parts: (Passage & { captions: string })[] = []
  let heading = ''
  for (const block of blocks) {
    const { place, kind, text } = block
    const last = parts.at(-1)
    const isSameLesson = last?.place.topic === place.topic
    if (kind === 'heading') heading = text
    else if (!isSameLesson) heading = place.topic
    if (kind === 'figure' && isSameLesson) last.captions += ` ${text}`
    if (kind === 'figure' || !(isDictionary || explanationOf(block))) continue
    const title = 'title' in block ? block.title : heading
    const explanation = 'title' in block ? text : explanationOf(block)
    if (isSameLesson && last.heading === title && last.place.page === place.page) last.text += `\n${explanation}`
    else parts.push({ place, heading: title, text: explanation, captions: '' })
  }
  const texts = parts.map(({ place, heading, text, captions }) => ({
    text: `${text} ${captions}`,
    titles: [heading, place.topic],
    lesson: lessonKey(place),
  }))
  return { passages: parts, search: createSearch(texts) }
}

function indexOf(book: SampleBook): BookIndex {
  const index = indexes.get(book) ?? buildIndex(book)
  indexes.set(book, index)
  return index
}

/** Everything in the book that explains something, in reading order. */
export const passagesOf = (book: SampleBook): readonly Passage[] => indexOf(book).passages

export interface FoundPassage extends Passage {
  score: number
}

/** What scores as much has nearly all of the subject. */
export const thorough = 0.75
/** What scores less is mostly about something else. */
export const enough = 0.55
/** What scores so little may still be what was meant. */
const near = 0.2

/** The passages that speak of a question's subject, best first. */
export function searchBook(
  book: SampleBook,
  question: string,
  importanceOf = (_place: BookPlace) => 1,
): FoundPassage[] {
  const { passages, search } = indexOf(book)
  return search(question, index => importanceOf(passages[index]!.place))
    .filter(({ score }) => score >= near)
    .map(({ index, score }) => ({ ...passages[index]!, score }))
}
