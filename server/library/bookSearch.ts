import MiniSearch from 'minisearch'
import { type BookBlock, type BookPlace, blocksOf, explanationOf } from './pageTexts'
import type { SampleBook } from './sampleBooks'
import { searchTerms } from './searchTerms'

interface FoundPage {
  place: BookPlace
  /** The paragraph of the page that has most to do with the question. */
  passage: string
  /** Everything on the page, with its figures and formulas. */
  blocks: BookBlock[]
}

interface BookIndex {
  pages: BookBlock[][]
  search: MiniSearch
  textOf: (block: BookBlock) => string
}

const indexes = new Map<SampleBook, BookIndex>()

/**
 * Each page is one document, together with its lesson's title. Tests, exercises, reviews and the glossary are left out,
 * because their few words would often win over the page that explains them.
 */
function buildIndex(book: SampleBook): BookIndex {
  const byPage = new Map<string, BookBlock[]>()
  for (const block of blocksOf(book)) {
    const key = `${block.place.resourceId} ${block.place.filePage}`
    byPage.set(key, [...(byPage.get(key) ?? []), block])
  }
  // A dictionary has nothing but its terms.
  const isDictionary = blocksOf(book).every(({ kind }) => kind === 'term')
  const textOf = (block: BookBlock) =>
    isDictionary && block.kind === 'term' ? `${block.title}: ${block.text}` : explanationOf(block)
  const pages = [...byPage.values()].filter(blocks => blocks.some(textOf))
  const search = new MiniSearch({
    fields: ['topic', 'text'],
    tokenize: searchTerms,
    searchOptions: { prefix: term => term.length >= 4, fuzzy: term => (term.length >= 5 ? 1 : false) },
  })
  search.addAll(
    pages.map((blocks, id) => ({
      id,
      topic: [...new Set(blocks.map(({ place }) => place.topic))].join(' '),
      text: blocks.map(block => (block.kind === 'heading' ? block.text : textOf(block))).join(' '),
    })),
  )
  return { pages, search, textOf }
}

/**
 * The pages that say most about a question, best first. A page is found whenever it shares a word with the question, and
 * no score tells whether it answers it, so present it as what the book says about the matter.
 */
export function searchBook(book: SampleBook, question: string, limit = 3): FoundPage[] {
  const index = indexes.get(book) ?? buildIndex(book)
  indexes.set(book, index)
  return index.search
    .search(question)
    .slice(0, limit)
    .map(({ id, terms }) => {
      const blocks = index.pages[id]!
      const passages = blocks.filter(index.textOf).map(block => {
        const passage = index.textOf(block)
        const words = searchTerms(passage)
        return { place: block.place, passage, hits: terms.filter(term => words.includes(term)).length }
      })
      const { place, passage } = passages.reduce((best, next) => (next.hits > best.hits ? next : best))
      return { place, passage, blocks }
    })
}
