import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import type { LeagueState } from '../../data/records/room'

/** The league that new students play in. The others are numbered from 0 (bronze) to 3 (diamond). */
export const newcomerTier = -1
const newcomerName = 'تازه‌واردها'

export const defaultTierNames = ['برنزی', 'نقره‌ای', 'طلایی', 'الماسی'] as const

interface TierPalette {
  light: string
  mid: string
  dark: string
  deep: string
  tone: string
  /** `mid` as three numbers, for a colour with an opacity. */
  rgb: string
}

export const tierPalettes: readonly [TierPalette, TierPalette, TierPalette, TierPalette] = [
  { light: '#FAD3AE', mid: '#CF8447', dark: '#6F3A16', deep: '#3B1D0B', tone: '#E89A5A', rgb: '207 132 71' },
  { light: '#FFFFFF', mid: '#B4C0CC', dark: '#556270', deep: '#262E37', tone: '#CBD5DF', rgb: '180 192 204' },
  { light: '#FFF0B5', mid: '#FFC24D', dark: '#9A6200', deep: '#422A00', tone: '#FFC24D', rgb: '255 194 77' },
  { light: '#E2F8FF', mid: '#5CC6F2', dark: '#17608A', deep: '#0A2A40', tone: '#5CC6F2', rgb: '92 198 242' },
]

const newcomerPalette: TierPalette = {
  light: '#E6FFB8',
  mid: '#8FD14F',
  dark: '#3E7416',
  deep: '#16300A',
  tone: '#A6E35A',
  rgb: '143 209 79',
}

/** `names` are the league's own, from the server. */
export function leagueTierName(tier: number, names: readonly string[] = []) {
  if (tier === newcomerTier) return newcomerName
  return names[tier] ?? defaultTierNames[tier] ?? defaultTierNames[0]
}

export const leagueTierPalette = (tier: number) =>
  tier === newcomerTier ? newcomerPalette : tierPalettes[clamp(tier, 0, 3) as 0 | 1 | 2 | 3]

export const leagueDisplayTier = ({ newcomer, tier }: Pick<LeagueState, 'newcomer' | 'tier'>) =>
  newcomer ? newcomerTier : tier

/** The colours of a badge that is made of the tier's metal. */
export function leagueTierColors(tier: number) {
  const { light, mid, deep } = leagueTierPalette(tier)
  return { from: light, to: mid, glyph: deep }
}

export const afarinText = (amount: number) => `${toPersianDigits(Math.max(0, Math.round(amount)))} آفرین`

/** Says whether a rank would move up or down at the end of the week. */
export function leagueZone(rank: number, size: number, { promote, demote }: Pick<LeagueState, 'promote' | 'demote'>) {
  if (promote > 0 && rank <= promote) return 'up'
  return demote > 0 && rank > size - demote ? 'down' : 'safe'
}
export type LeagueZone = ReturnType<typeof leagueZone>
