import MiniSearch from 'minisearch'
import { type BookBlock, type BookPlace, blocksOf, explanationOf } from './pageTexts'
import type { SampleBook } from './sampleBooks'
import { searchTerms, spokenForms } from './searchTerms'

/** A paragraph as it can be quoted. */
export interface Passage {
  place: BookPlace
  text: string
}

/** Students often leave out the non-joiner, so a compound is found by its parts and as one word. */
const wordsOf = (text: string) => [...searchTerms(text), ...searchTerms(text.replaceAll('\u200c', ''))]

/**
 * Returns a search for the texts that share words with a question. It returns their indexes, best first. Each text's
 * weight multiplies its score, and a weight of 0 leaves it out.
 */
export function createSearch(texts: readonly string[]) {
  const known = new Set(texts.flatMap(wordsOf))
  const search = new MiniSearch({
    fields: ['text'],
    tokenize: wordsOf,
    searchOptions: {
      // Only a word that no text has can be a spoken form, a part of a word, or misspelt.
      processTerm: term => (known.has(term) ? term : spokenForms(term)),
      prefix: term => !known.has(term) && term.length >= 4,
      fuzzy: term => !known.has(term) && term.length >= 5 && 1,
      // A word counts by its rarity, however often it stands and however long the text is. Of equal texts the first one
      // wins, because a book explains a word where it begins to use it.
      bm25: { k: 0, b: 0, d: 0 },
    },
  })
  search.addAll(texts.map((text, id) => ({ id, text })))
  return (question: string, weightOf = (_index: number) => 1): number[] =>
    search
      .search(question, { boostDocument: weightOf })
      // What shares much less with the question than the best text is about something else.
      .filter(({ score }, _, [best]) => score > best!.score / 3)
      .map(({ id }) => id)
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
  const texts: string[] = []
  let heading = ''
  // A caption explains less than a paragraph that has the same words, so the captions come last.
  const isCaption = ({ kind }: BookBlock) => Number(kind === 'figure')
  for (const block of blocks.toSorted((a, b) => isCaption(a) - isCaption(b))) {
    if (block.kind === 'heading') heading = block.text
    const text = isDictionary && block.kind === 'term' ? `${block.title}: ${block.text}` : explanationOf(block)
    if (!text) continue
    passages.push({ place: block.place, text })
    texts.push([block.place.topic, block.kind === 'text' ? heading : '', text].join(' '))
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

/**
 * The passages that say most about a question, best first. A passage is found whenever it shares a word with the question,
 * and no score tells whether it answers it, so present it as what the book says about the matter.
 */
export function searchBook(book: SampleBook, question: string, weightOf = (_place: BookPlace) => 1): Passage[] {
  const { passages, search } = indexOf(book)
  return search(question, index => weightOf(passages[index]!.place)).map(index => passages[index]!)
}
