import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { readStored, writeStored } from '@/core/storage/localStore'

// The line that the tutor writes for this student's home screen, with the question that it leads to. It is cached on
// the device until another conversation becomes the latest, or for the day if there are no conversations.

export interface HomeLineInput {
  key: string
  threads: SavedThread[]
  /** Titles from the shelf. */
  books: string[]
  grade: string | null
}

/** A conversation with the tutor. */
interface SavedThread {
  id: string
  title: string
  updatedAt: number
  book: string | null
  scope: string | null
}

export const homeLineSchema = z.object({ line: z.string(), prompt: z.string(), generated: z.boolean() })
export type HomeLine = z.infer<typeof homeLineSchema>

/** `threads` must be sorted with the most recently updated first. */
export function homeLineInput(threads: SavedThread[], titles: string[], grade: string | null, now: number) {
  const date = new Date(now)
  const day = `d:${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`
  const key = threads[0] ? `t:${threads[0].id}` : day
  return { key, threads: threads.slice(0, 5), books: titles.slice(0, 5), grade } satisfies HomeLineInput
}

const storageKey = 'study-home-line:v2'
const keptSchema = z.object({ key: z.string(), line: z.string().min(1), prompt: z.string().min(1) })

export function readKeptLine(key: string): HomeLine | null {
  const kept = readStored(storageKey, keptSchema)
  return kept?.key === key ? { line: cleanHomeLine(kept.line), prompt: kept.prompt, generated: true } : null
}

export async function fetchHomeLine({ key, threads, books, grade }: HomeLineInput): Promise<HomeLine> {
  const body = {
    threads: threads.map(({ title, book, scope, updatedAt }) => ({
      title: title.slice(0, 120),
      book: book?.slice(0, 80) ?? null,
      scope: scope?.slice(0, 80) ?? null,
      updated_at: new Date(updatedAt).toISOString(),
    })),
    books: books.map(title => title.slice(0, 80)),
    grade,
  }
  const answer = homeLineSchema.parse(
    await apiFetch('/api/v1/study/home-line', { method: 'POST', body, timeoutMs: 90_000 }),
  )
  const line = cleanHomeLine(answer.line)
  if (answer.generated) writeStored(storageKey, { key, line, prompt: answer.prompt })
  return { ...answer, line }
}

/** Matches emoji and their joiners and selectors, but not the zero-width non-joiner that Persian text needs. */
const pictures = /[\u{1F000}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B00}-\u{2BFF}]|\u{FE0E}|\u{FE0F}|\u{200D}|\u{20E3}/gu

export const cleanHomeLine = (line: string) => line.replace(pictures, '').replace(/\s+/g, ' ').trim()
