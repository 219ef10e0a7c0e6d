import { type BookBlock, type BookPlace, blocksOf, explanationOf } from './pageTexts'
import type { SampleBook } from './sampleBooks'
import { compoundTerms } from './searchTerms'
import { subjectOf } from './subject'
import { isTaught, weightOf } from './vocabulary'

/** A paragraph as it can be quoted. */
export interface Passage {
  place: BookPlace
  text: string
}

interface Searched {
  text: string
  /** The title of its lesson. */
  title?: string
  /** Texts of the same lesson have the same value. */
  lesson?: string | null
}

interface Found {
  index: number
  /** True if the text has every word of the subject. */
  isWhole: boolean
  /** How well it answers, from 0 to 1. */
  score: number
}

/**
 * Returns a search for the texts that have words of a question, best first. Of equal texts the first one wins, because a book
 * explains a word where it begins to use it. Each text's importance multiplies its place in the order, and an importance of 0
 * leaves it out.
 */
export function createSearch(texts: readonly Searched[]) {
  const entries = texts.map(({ text, title = '', lesson }, index) => ({
    index,
    lesson: lesson ?? index,
    words: new Set(compoundTerms(text)),
    titleWords: new Set(compoundTerms(title)),
  }))
  type Entry = (typeof entries)[number]
  const has = ({ words, titleWords }: Entry, word: string) => words.has(word) || titleWords.has(word)
  function worthOf(word: string, { words, titleWords, lesson }: Entry) {
    if (titleWords.has(word)) return words.has(word) ? 1 : 0.9
    // If the lesson only mentions a word that other lessons are about, it explains nothing.
    const beside = entries.filter(other => other.lesson === lesson)
    const isMention = beside.length > 1 && beside.filter(({ words }) => words.has(word)).length === 1
    return isMention && isTaught(word) ? 0.3 : 1
  }
  const weigh = (words: readonly string[]) => words.reduce((sum, word) => sum + weightOf(word), 0)
  return (question: string, importanceOf = (_index: number) => 1): Found[] => {
    const subject = subjectOf(question)
    const found = entries.flatMap(entry => {
      const held = subject.filter(word => has(entry, word))
      if (!held.length || !importanceOf(entry.index)) return []
      const share = weigh(held) / weigh(subject)
      const score = share * Math.max(...held.map(word => worthOf(word, entry)))
      return { index: entry.index, isWhole: held.length === subject.length, score }
    })
    return found.toSorted((a, b) => b.score * importanceOf(b.index) - a.score * importanceOf(a.index))
  }
}

interface BookIndex {
  passages: Passage[]
  search: ReturnType<typeof createSearch>
}

const indexes = new Map<SampleBook, BookIndex>()

/**
 * Each paragraph is found by its own words and by its titles. Tests, exercises, reviews and the glossary are left out,
 * because their few words would often win over the paragraph that explains them.
 */
function buildIndex(book: SampleBook): BookIndex {
  const blocks = blocksOf(book)
  // A dictionary has nothing but its terms.
  const isDictionary = blocks.every(({ kind }) => kind === 'term')
  const passages: Passage[] = []
  const texts: Searched[] = []
  let heading = ''
  // A caption explains less than a paragraph that has the same words, so the captions come last.
  const isCaption = ({ kind }: BookBlock) => Number(kind === 'figure')
  for (const block of blocks.toSorted((a, b) => isCaption(a) - isCaption(b))) {
    if (block.kind === 'heading') heading = block.text
    const text = isDictionary && block.kind === 'term' ? `${block.title}: ${block.text}` : explanationOf(block)
    if (!text) continue
    passages.push({ place: block.place, text })
    const { topic, lessonId } = block.place
    texts.push({ text: `${block.kind === 'text' ? heading : ''} ${text}`, title: topic, lesson: lessonId })
  }
  return { passages, search: createSearch(texts) }
}

function indexOf(book: SampleBook): BookIndex {
  const index = indexes.get(book) ?? buildIndex(book)
  indexes.set(book, index)
  return index
}

/** Everything in the book that explains something, in reading order, with the captions at the end. */
export const passagesOf = (book: SampleBook): readonly Passage[] => indexOf(book).passages

export interface FoundPassage extends Passage, Omit<Found, 'index'> {}

/** What scores less is mostly about something else. */
const enough = 0.5
/** What scores so little may still be in the right lesson. */
export const near = 0.2

interface Wanted {
  least?: number
  importanceOf?: (place: BookPlace) => number
}

/** The passages that answer a question, best first. */
export function searchBook(
  book: SampleBook,
  question: string,
  { least = enough, importanceOf = () => 1 }: Wanted = {},
): FoundPassage[] {
  const { passages, search } = indexOf(book)
  return search(question, index => importanceOf(passages[index]!.place))
    .filter(({ score }) => score >= least)
    .map(({ index, ...found }) => ({ ...passages[index]!, ...found }))
}

/** Tells whether a passage is about all that was asked, and not just about a part of it. */
export const isThorough = ({ isWhole, score }: FoundPassage) => isWhole && score >= enough
