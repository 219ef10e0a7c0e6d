import { type BookBlock, type BookPlace, blocksOf, explanationOf } from './pageTexts'
import type { SampleBook } from './sampleBooks'
import { compoundTerms } from './searchTerms'
import { subjectOf } from './subject'
import { isCommon, weightOf } from './vocabulary'

/** A paragraph as it can be quoted. */
export interface Passage {
  place: BookPlace
  text: string
}

interface Found {
  index: number
  /** How much of the subject the text has, from 0 to 1. Words count by their rarity. */
  share: number
  /** True if nothing else in its lesson speaks of the subject. */
  isAlone: boolean
  /** True if it is alone with a common word that the glossary lacks, so that other books are about it. */
  isMention: boolean
  /** True if it has the rarest word of the subject, or if its lesson is named after another one that isn't common. */
  isAbout: boolean
}

interface Searched {
  text: string
  /** The title of its lesson. */
  title?: string
  /** Texts of the same lesson have the same value. */
  lesson?: string | null
}

/**
 * Returns a search for the texts that have words of a question, best first. One from a lesson that says more about them comes
 * before one that stands alone. Of equal texts the first one wins, because a book explains a word where it begins to use it.
 * Each text's importance multiplies its place in the order, and an importance of 0 leaves it out.
 */
export function createSearch(texts: readonly Searched[], glossary: ReadonlySet<string> = new Set()) {
  const entries = texts.map(({ text, title = '', lesson }, index) => ({
    index,
    lesson: lesson ?? index,
    words: new Set(compoundTerms(`${title} ${text}`)),
    titleWords: new Set(compoundTerms(title)),
  }))
  return (question: string, importanceOf = (_index: number) => 1): Found[] => {
    const subject = subjectOf(question)
    const weigh = (words: readonly string[]) => words.reduce((sum, word) => sum + weightOf(word), 0)
    const most = Math.max(...subject.map(weightOf))
    const rarest = subject.filter(word => weightOf(word) === most)
    const matching = entries.filter(({ words }) => subject.some(word => words.has(word)))
    const found = matching.map(({ index, words, titleWords, lesson }) => {
      const held = subject.filter(word => words.has(word))
      const share = weigh(held) / weigh(subject)
      const isOfLesson = (other: (typeof entries)[number]) => other.lesson === lesson
      const isAlone = matching.filter(isOfLesson).length === 1 && entries.filter(isOfLesson).length > 1
      return {
        index,
        share,
        rank: share * importanceOf(index) * (isAlone ? 1 : 1.5),
        isAlone,
        isMention: isAlone && held.every(word => isCommon(word) && !glossary.has(word)),
        isAbout: rarest.every(word => words.has(word)) || held.some(word => titleWords.has(word) && !isCommon(word)),
      }
    })
    return found.filter(({ rank }) => rank > 0).toSorted((a, b) => b.rank - a.rank)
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
  const terms = blocks.flatMap(block => (block.kind === 'term' ? compoundTerms(block.title) : []))
  return { passages, search: createSearch(texts, new Set(terms)) }
}

function indexOf(book: SampleBook): BookIndex {
  const index = indexes.get(book) ?? buildIndex(book)
  indexes.set(book, index)
  return index
}

/** Everything in the book that explains something, in reading order, with the captions at the end. */
export const passagesOf = (book: SampleBook): readonly Passage[] => indexOf(book).passages

interface Wanted {
  /** How much of the subject a passage must have. One that has less than this is mostly about something else. */
  least?: number
  /** True if it must have the whole subject, and its lesson must say more about it. */
  thorough?: boolean
  importanceOf?: (place: BookPlace) => number
}

/** The passages that answer a question, best first. */
export function searchBook(
  book: SampleBook,
  question: string,
  { least = 0.5, thorough = false, importanceOf = () => 1 }: Wanted = {},
): Passage[] {
  const { passages, search } = indexOf(book)
  return search(question, index => importanceOf(passages[index]!.place))
    .filter(({ share, isAlone, isMention, isAbout }) =>
      thorough ? share === 1 && !isAlone : !isMention && (share >= least || (isAbout && least < 1)),
    )
    .map(({ index }) => passages[index]!)
}
