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

/** What scripts/books tells of the files it made, by file name. */
export interface PrintedFiles {
  books: Record<
    string,
    { pages: number; printed_page_start: number; chapters: (Outline & { lessons: Outline[] })[] } | undefined
  >
  handouts: Record<string, Omit<HandoutInfo, 'price_velmor'> | undefined>
}

export const filesFolder = path.join(import.meta.dirname, 'files')

export const printedFiles: PrintedFiles = JSON.parse(readFileSync(path.join(filesFolder, 'printed.json'), 'utf8'))

export interface StoredFile {
  content: Uint8Array<ArrayBuffer>
  /** Another one for every other content. */
  version: string
}

const read = new Map<string, StoredFile>()

export function readStoredFile(name: string): StoredFile {
  const known = read.get(name)
  if (known) return known
  const content = new Uint8Array(readFileSync(path.join(filesFolder, name)))
  const file = { content, version: createHash('sha256').update(content).digest('hex').slice(0, 12) }
  read.set(name, file)
  return file
}

export const hasStoredFile = (name: string) => existsSync(path.join(filesFolder, name))
