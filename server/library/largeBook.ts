import { existsSync, mkdirSync, renameSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { bindLargeBook } from '../../scripts/books/largeBook'
import { catalog, catalogBook, findBook } from './catalog'
import {
  addStoredFile,
  bookmarksOf,
  type Outline,
  type PrintedBook,
  printedFiles,
  readStoredFile,
} from './printedFiles'
import type { SampleBook } from './sampleBooks'

const pageCount = 300
const sourceFile = 'bio-11.pdf'
const folder = path.resolve(import.meta.dirname, '../../build/books')

export const largeBook: SampleBook = {
  id: 9001,
  slug: 'large',
  label: 'زیست‌شناسی جامع',
  description: 'سیصد صفحه زیست‌شناسی در یک جلد.',
  subject: 'bio',
  grades: [11],
  majors: ['tajrobi'],
  volumes: [{ text: 'large' }],
}

/** The source's front pages, then its chapters over and over until the book is full. */
function planBook({ printed_page_start, chapters }: PrintedBook) {
  const pages = Array.from({ length: printed_page_start - 1 }, (_, index) => index + 1)
  const printed: PrintedBook = { pages: pageCount, printed_page_start, chapters: [] }
  for (let index = 0; pages.length < pageCount; index++) {
    const chapter = chapters[index % chapters.length]!
    const shift = pages.length + 1 - chapter.start
    const move = ({ label, start, end }: Outline) => ({
      label,
      start: start + shift,
      end: Math.min(end + shift, pageCount),
    })
    const lessons = chapter.lessons.flatMap(lesson => (lesson.start === null ? [] : move(lesson)))
    printed.chapters.push({ ...move(chapter), lessons: lessons.filter(({ start }) => start <= pageCount) })
    for (let page = chapter.start; page <= chapter.end; page++) pages.push(page)
  }
  return { pages: pages.slice(0, pageCount), printed }
}

/**
 * The book of 300 pages and some 40 MB that tests and benchmarks read. It is too big to commit, so it is made on first
 * need. From then on this process knows it, but a server lists it only when its own state says so.
 */
export function makeLargeBook(): CatalogBook {
  const known = findBook(largeBook.slug)
  if (known) return known

  const source = readStoredFile(sourceFile)
  const { pages, printed } = planBook(printedFiles.books[sourceFile]!)
  const file = path.join(folder, `large-${source.version}.pdf`)
  if (!existsSync(file)) {
    // Several test processes may ask at once, and none of them must read half a file.
    const draft = `${file}.${process.pid}`
    mkdirSync(folder, { recursive: true })
    writeFileSync(draft, bindLargeBook(source.content, pages, printed.printed_page_start, bookmarksOf(printed)))
    renameSync(draft, file)
  }
  addStoredFile('large.pdf', file, printed)
  const book = catalogBook(largeBook, catalog.length)
  catalog.push(book)
  return book
}
