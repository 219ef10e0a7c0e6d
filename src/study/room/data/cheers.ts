import { z } from 'zod'
import { counted } from '@/core/records/fields'
import { leagueTierColors } from './leagueTiers'

export const freeCheerKinds = ['clap', 'fire', 'keep_going'] as const
export const specialCheerKinds = ['bravo', 'rocket', 'brain', 'crown'] as const
export const cheerKinds = [...freeCheerKinds, ...specialCheerKinds] as const

type FreeCheerKind = (typeof freeCheerKinds)[number]
export type SpecialCheerKind = (typeof specialCheerKinds)[number]
export type CheerKind = (typeof cheerKinds)[number]

interface Cheer {
  emoji: string
  label: string
  /** Says what the cheer is for. */
  line: string
  /** The league tier whose metal a special cheer is made of. */
  metal: number | null
}

export const cheerTable: Record<CheerKind, Cheer> = {
  clap: { emoji: '📈', label: 'عالی پیش می‌ری', line: 'برای پیشرفتش', metal: null },
  fire: { emoji: '🔥', label: 'کم نیار!', line: 'وقتی خسته‌ست', metal: null },
  keep_going: { emoji: '🔁', label: 'یه دور دیگه!', line: 'برای یه دور تازه', metal: null },
  bravo: { emoji: '👍', label: 'دستخوش', line: 'زحمتت دیده شد', metal: 0 },
  rocket: { emoji: '🚀', label: 'تا تهش برو', line: 'تا آخر همین فصل', metal: 1 },
  brain: { emoji: '✨', label: 'بدرخش', line: 'تمرکزش عالیه', metal: 2 },
  crown: { emoji: '👑', label: 'تاج مال توئه', line: 'سلطان امروز اتاق', metal: 3 },
}

const cheerDisplayOrder = ['crown', 'brain', 'rocket', 'bravo', 'fire', 'clap', 'keep_going'] as const

export const isCheerKind = (kind: string): kind is CheerKind => cheerKinds.includes(kind as CheerKind)

export const isSpecialCheer = (kind: string): kind is SpecialCheerKind =>
  specialCheerKinds.includes(kind as SpecialCheerKind)

interface CheerColors {
  from: string
  to: string
  glyph: string
}

/** For the kinds of a newer server. */
const defaultCheerColors: CheerColors = { from: '#E6FFB8', to: '#8FD14F', glyph: '#16300A' }

const freeCheerColors: Record<FreeCheerKind, CheerColors> = {
  clap: { from: '#DDFF7A', to: '#95D42B', glyph: '#10151C' },
  fire: { from: '#FFC48A', to: '#FF7A2E', glyph: '#3A1503' },
  keep_going: { from: '#8FCDFF', to: '#3D86EE', glyph: '#FFFFFF' },
}

export function cheerColors(kind: string): CheerColors {
  if (!isCheerKind(kind)) return defaultCheerColors
  return isSpecialCheer(kind) ? leagueTierColors(cheerTable[kind].metal ?? 0) : freeCheerColors[kind]
}

export const cheerCountsSchema = z.object({
  clap: counted,
  fire: counted,
  keep_going: counted,
  bravo: counted,
  rocket: counted,
  brain: counted,
  crown: counted,
})
export type CheerCounts = z.infer<typeof cheerCountsSchema>

export const noCheers: CheerCounts = cheerCountsSchema.parse({})

/**
 * Chooses the badges that stand for today's cheers. The special kinds come first, but leave a place for the best free
 * one. `more` is the number of cheers beyond the badges.
 */
export function summarizeCheers(counts: Readonly<Record<string, number>>, max = 3) {
  const countOf = (kind: CheerKind) => counts[kind] ?? 0
  const total = Object.values(counts).reduce((sum, count) => sum + Math.max(0, count), 0)
  const given = cheerDisplayOrder.filter(kind => countOf(kind) > 0)
  const specials = given.filter(isSpecialCheer)
  const free = given.filter(kind => !isSpecialCheer(kind)).sort((a, b) => countOf(b) - countOf(a))
  const placesForSpecials = free.length > 0 && max > 1 ? max - 1 : max
  const kinds: CheerKind[] = [...specials.slice(0, placesForSpecials), ...free].slice(0, max)
  return { kinds, total, more: total - kinds.length }
}
