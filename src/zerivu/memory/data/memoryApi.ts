import { apiFetch } from '@/core/api/apiFetch'
import type { TutorMode } from '../../chat/tutorTables'
import { knowMeCardsSchema, memoryFactsSchema, memoryProfileSchema, memoryReplySchema } from './memoryRecords'

const root = '/api/v1/me/memory'

/** The calls are small, and the student can't go on until they end. */
const callMemory = (path: string, options: { method?: 'POST' | 'PUT' | 'DELETE'; body?: object } = {}) =>
  apiFetch(path, { ...options, timeoutMs: 15_000 })

/** Addresses one entry. Without this check, an empty id or a dot would address the whole memory, and delete it. */
function pathTo(parent: string, id: string) {
  if (/^\.{0,2}$/.test(id)) throw new Error('A memory entry needs an id')
  return `${root}${parent}/${encodeURIComponent(id)}`
}
const traitPath = (dimension: string) => pathTo('/traits', dimension)

const change = async (method: 'POST' | 'PUT' | 'DELETE', path: string, body?: object) =>
  memoryReplySchema.parse(await callMemory(path, { method, body }))

export const fetchMemoryFacts = async () => memoryFactsSchema.parse(await callMemory(root)).facts

export const fetchMemoryProfile = async () => memoryProfileSchema.parse(await callMemory(`${root}/profile`))

/** The deck has all questions. The other surfaces get what the server picks for the day. */
export type MemorySurface = 'home' | 'chat' | 'deck'

export async function fetchKnowMeCards(surface: MemorySurface, mode: TutorMode | undefined, limit: number) {
  const query = new URLSearchParams({ surface, limit: String(limit), ...(mode && { mode }) })
  return knowMeCardsSchema.parse(await callMemory(`${root}/cards?${query}`)).cards
}

interface TraitValue {
  dimension: string
  values: readonly string[]
  source?: 'card' | 'edited'
}

export const setMemoryTrait = ({ dimension, values, source = 'card' }: TraitValue) =>
  change('PUT', traitPath(dimension), { values, source })

export const confirmMemoryTrait = ({ dimension, correct }: { dimension: string; correct: boolean }) =>
  change('POST', `${traitPath(dimension)}/confirm`, { correct })

export const skipMemoryTrait = (dimension: string) => change('POST', `${traitPath(dimension)}/skip`)

export const forgetMemoryTrait = (dimension: string) => change('DELETE', traitPath(dimension))

/** Takes the answers of the counsellor's form: the picked options of each dimension. */
export const saveMemoryIntake = (answers: Readonly<Record<string, readonly string[]>>) =>
  change('PUT', `${root}/intake`, { answers })

export type MemorySettingsPatch =
  | { learning: boolean }
  | { cards: boolean }
  /** A study type's id. */
  | { persona: string }
  | { clear_persona: true }

export const saveMemorySettings = (patch: MemorySettingsPatch) => change('PUT', `${root}/settings`, patch)

export const forgetMemoryFact = async (id: string) => void (await callMemory(pathTo('', id), { method: 'DELETE' }))

export const forgetAllMemory = async () => void (await callMemory(root, { method: 'DELETE' }))
