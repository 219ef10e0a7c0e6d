import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import type { HandoutInfo } from '@/library/data/libraryRecords'

/** Pages of a file, the first being 1. */
export interface Outline {
  label: string
  start: number
  end: number
}

export interface PrintedBook {
  pages: number
  printed_page_start: number
  /** A lesson that is taught outside the book has no pages. */
  chapters: (Outline & { lessons: (Outline | { label: string; start: null; end: null })[] })[]
}

/** The chapters and lessons as the entries of a PDF's own outline. */
export const bookmarksOf = ({ chapters }: PrintedBook) =>
  chapters.map(({ label, start, lessons }) => ({
    title: label,
    page: start,
    children: lessons.flatMap(lesson => (lesson.start === null ? [] : { title: lesson.label, page: lesson.start })),
  }))

/** What scripts/books tells of the files it made, by file name. */
export interface PrintedFiles {
  books: Record<string, PrintedBook | undefined>
  handouts: Record<string, Omit<HandoutInfo, 'price_velmor'> | undefined>
}

export const filesFolder = path.join(import.meta.dirname, 'files')

export const printedFiles: PrintedFiles = JSON.parse(readFileSync(path.join(filesFolder, 'printed.json'), 'utf8'))

interface StoredFile {
  content: Uint8Array<ArrayBuffer>
  /** Another one for every other content. */
  version: string
}

const read = new Map<string, StoredFile>()

export function readStoredFile(name: string, location = path.join(filesFolder, name)): StoredFile {
  const known = read.get(name)
  if (known) return known
  const content = new Uint8Array(readFileSync(location))
  const file = { content, version: createHash('sha256').update(content).digest('hex').slice(0, 12) }
  read.set(name, file)
  return file
}

/** Makes a book that lies outside the files folder known under this name. */
export function addStoredFile(name: string, location: string, printed: PrintedBook) {
  readStoredFile(name, location)
  printedFiles.books[name] = printed
}

export const hasStoredFile = (name: string) => existsSync(path.join(filesFolder, name))
