import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import type { BookRecord } from '@/core/nav/bookRecord'
import { followOtherWindows, stateStorage } from '@/core/storage/stateStorage'

const placeSchema = z.object({ id: z.string(), label: z.string() })

const originSchema = z.object({
  /** The book's id in the catalogue. */
  bookId: z.number().optional(),
  chapter: placeSchema.optional(),
  goftar: placeSchema.optional(),
})
export type QuestionOrigin = z.infer<typeof originSchema>

const mistakeSchema = originSchema.extend({
  /** The message's and the card's id, joined by a colon. */
  id: z.string(),
  question: z.string(),
  given: z.string(),
  why: z.string().optional(),
  at: z.number(),
  /** When the student last got it for practice. */
  reviewedAt: z.number().optional(),
})
export type MistakeRecord = z.infer<typeof mistakeSchema>

const stateSchema = z.object({ owner: z.string().nullable().default(null), items: z.array(mistakeSchema).default([]) })
type MistakesState = z.infer<typeof stateSchema>

const mostMistakes = 40

/** The problems that the student got wrong, oldest first. They stay on the device and belong to one student. */
export const useMistakesStore = create<MistakesState>()(
  persist(() => ({ owner: null, items: [] }) as MistakesState, {
    name: 'velmor.zerivu.mistakes.v1',
    storage: stateStorage(stateSchema),
  }),
)

followOtherWindows(useMistakesStore)

const { getState: read, setState: change } = useMistakesStore

/** A problem that is failed again becomes the newest, and due for practice again. */
export function recordMistake(mistake: Omit<MistakeRecord, 'at' | 'reviewedAt'>, now = Date.now()) {
  const others = read().items.filter(item => item.id !== mistake.id)
  change({ items: [...others, { ...mistake, at: now }].slice(-mostMistakes) })
}

export function clearMistake(id: string) {
  const { items } = read()
  if (items.some(item => item.id === id)) change({ items: items.filter(item => item.id !== id) })
}

export function markReviewed(ids: readonly string[], now = Date.now()) {
  change({ items: read().items.map(item => (ids.includes(item.id) ? { ...item, reviewedAt: now } : item)) })
}

/** Empties the store when another student uses the device. */
export function claimMistakes(owner: string) {
  if (read().owner !== owner) change({ owner, items: [] })
}

/** Some mistakes of one book, to be practised with new problems. */
export interface ReviewRequest {
  bookId: number | null
  items: MistakeRecord[]
}

export interface MistakesReview {
  /** The book that the tutor answers from. */
  bookId: number | null
  bookOf: (id: number) => BookRecord | null
  start: (request: ReviewRequest) => void
  /** True while the tutor changes to the book of the mistakes. */
  switching: boolean
}
