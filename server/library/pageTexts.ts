import { readFileSync } from 'node:fs'
import path from 'node:path'
import { topicId } from './catalog'
import { filesFolder, printedFiles } from './printedFiles'
import type { SampleBook } from './sampleBooks'

/** What a block says. Any text may hold LaTeX between dollar signs. */
export type BlockContent = { text: string } & (
  | { kind: 'text' | 'heading' | 'question' | 'point' | 'test' }
  | { kind: 'note' | 'experiment'; title: string }
  | { kind: 'term'; title: string }
  | { kind: 'figure'; figure: string }
  | { kind: 'formula'; latex: string }
  | { kind: 'example'; steps: string[] }
  | { kind: 'drill'; answer: string; working: string }
)

/** A block as the press writes it down. Chapters and lessons count from 1; a chapter's review is in no lesson. */
export type PageBlock = BlockContent & { page: number; chapter: number | null; lesson: number | null }

/** Where something stands in a book, in the terms of the catalogue. */
export interface BookPlace {
  resourceId: string
  /** The title of the volume. */
  title: string
  /** The number that is printed on the page. */
  page: number
  filePage: number
  chapterId: string | null
  lessonId: string | null
  /** The title of the lesson, else of the chapter, else of the book. */
  topic: string
}

export type BookBlock = BlockContent & { place: BookPlace }

function readVolume(book: SampleBook, name: string, label?: string): BookBlock[] {
  const { printed_page_start, chapters } = printedFiles.books[`${name}.pdf`]!
  const lines = readFileSync(path.join(filesFolder, `${name}.jsonl`), 'utf8')
    .trim()
    .split('\n')
  return lines.map(line => {
    const { page, chapter, lesson, ...content }: PageBlock = JSON.parse(line)
    const outline = chapter ? chapters[chapter - 1] : undefined
    const place: BookPlace = {
      resourceId: `${name}-pdf`,
      title: label ? `${book.label}، ${label}` : book.label,
      page: page - printed_page_start + 1,
      filePage: page,
      chapterId: chapter ? topicId(name, chapter) : null,
      lessonId: chapter && lesson ? topicId(name, chapter, lesson) : null,
      topic: (lesson ? outline?.lessons[lesson - 1] : outline)?.label ?? book.label,
    }
    return { ...content, place }
  })
}

const loaded = new Map<SampleBook, BookBlock[]>()

/** Everything that a book says, in reading order through all its volumes. */
export function blocksOf(book: SampleBook): BookBlock[] {
  const blocks = loaded.get(book) ?? book.volumes.flatMap(({ text, label }) => readVolume(book, text, label))
  loaded.set(book, blocks)
  return blocks
}

/** The text of a block that explains something, as it can be quoted. It is empty for headings, tasks and reviews. */
export function explanationOf(block: BookBlock): string {
  if (block.kind === 'text' || block.kind === 'figure') return block.text
  if (block.kind === 'note') return `${block.title}${block.title.endsWith('؟') ? '' : ':'} ${block.text}`
  if (block.kind === 'formula') return `$${block.latex}$ ${block.text}`
  if (block.kind === 'example') return [block.text, ...block.steps].join('\n')
  return ''
}

/** The one block that explains something in these words. Throws when there is none, or more than one. */
export function findQuote(book: SampleBook, quote: string): BookBlock {
  const found = blocksOf(book).filter(block => block.kind !== 'figure' && explanationOf(block).includes(quote))
  if (found.length !== 1) throw new Error(`${book.slug} says «${quote}» in ${found.length} places`)
  return found[0]!
}

export const sentencesOf = (text: string) => text.split(/(?<=[.؟!]»?)\s+/)
