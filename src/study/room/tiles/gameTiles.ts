import type { LoadState } from '@/core/api/useLoadState'
import { toPersianDigits } from '@/core/format/persian'
import type { BadgeColors } from '@/ui/marks/CompetitionBadge'
import type { CompetitionName } from '@/ui/marks/competitionArt'
import type { ChallengeResult } from '../data/challenge'
import {
  leagueTierColors,
  leagueTierName,
  leagueTierPalette,
  leagueZone,
  newcomerTier,
  tierPalettes,
} from '../data/leagueTiers'
import { roughTimeLeftText } from '../league/leagueProgress'
import { rankPrize } from '../race/rankPrize'

export interface GameSummaries {
  state: Record<GameSource, LoadState>
  today: {
    /** Null until the student has studied today. */
    rank: number | null
    total: number
    prizes: number[]
  }
  /** Null while there is no league. The other two work likewise. */
  league: {
    tier: number
    tiers: string[]
    rank: number | null
    size: number
    promote: number
    demote: number
    endsAt: string
  } | null
  challenge: { open: boolean; count: number; result: ChallengeResult | null; prizes: number[] } | null
  duels: {
    yourTurn: number
    /** In one of these an opponent has played. Otherwise the student hasn't finished the first round. */
    answered: boolean
    waiting: number
    price: number
  } | null
}

type GameSource = 'today' | 'league' | 'challenge' | 'duels'

export interface GameTile {
  id: Exclude<CompetitionName, 'trophy'>
  tone: string
  colors?: BadgeColors
  title: string
  value: string
  /** Absent when the value is a word. */
  unit?: string
  /** The tile's line. */
  sub: string
  /** True when the game waits for the student. */
  lit: boolean
  /** Calls the student to a lit tile. */
  badge?: string
  to: 'room' | 'duels'
  /** Set while the game's data is missing. */
  pending?: Exclude<LoadState, 'ready'>
}

type FixedPart = Pick<GameTile, 'id' | 'tone' | 'title' | 'to'>

const race: FixedPart = { id: 'race', tone: '#FFC24D', title: 'مسابقهٔ امروز', to: 'room' }
const league: FixedPart = { id: 'league', tone: tierPalettes[0].tone, title: 'لیگ هفتگی', to: 'room' }
const challenge: FixedPart = { id: 'challenge', tone: '#6BB6FF', title: 'چالش امروز', to: 'room' }
const duel: FixedPart = { id: 'duel', tone: '#B8F03C', title: 'دوئل', to: 'duels' }

const noRank = 'هنوز نه'

/** Returns the games' tiles in their order: race, league, challenge, duel. A game that is switched off has none. */
export function buildGameTiles(games: GameSummaries, now: number): GameTile[] {
  const tiles = [
    missingTile(games.state.today, race, 'هر دقیقه حساب می‌شه') ?? raceTile(games.today),
    missingTile(games.state.league, league, 'با آفرین بیشتر صعود کن') ??
      (games.league && leagueTile(games.league, now)),
    missingTile(games.state.challenge, challenge, 'هر روز یه چالش تازه') ??
      (games.challenge && challengeTile(games.challenge)),
    missingTile(games.state.duels, duel, 'از کتاب خودت') ?? (games.duels && duelTile(games.duels)),
  ]
  return tiles.filter(tile => tile !== null)
}

function missingTile(load: LoadState, fixed: FixedPart, offlineLine: string): GameTile | null {
  if (load === 'ready') return null
  return { ...fixed, value: '', sub: load === 'offline' ? offlineLine : '', lit: false, pending: load }
}

function raceTile({ rank, total, prizes }: GameSummaries['today']): GameTile {
  return {
    ...race,
    ...(rank === null ? { value: noRank } : { value: toPersianDigits(rank), unit: `از ${toPersianDigits(total)} نفر` }),
    sub: raceLine(rank, prizes),
    lit: false,
  }
}

function raceLine(rank: number | null, prizes: readonly number[]) {
  if (rank === null) return 'یه دور تمرکز، وارد مسابقه شو'
  const own = rankPrize(prizes, rank)
  if (own > 0) return `الان ${toPersianDigits(own)} آفرین مال توئه`
  const first = rankPrize(prizes, 1)
  return first > 0 ? `نفر اول ${toPersianDigits(first)} آفرین می‌بره` : 'هر دقیقه حساب می‌شه'
}

function leagueTile(summary: NonNullable<GameSummaries['league']>, now: number): GameTile {
  const { tier, tiers, rank, size } = summary
  return {
    ...league,
    tone: leagueTierPalette(tier).tone,
    colors: leagueTierColors(tier),
    title: `لیگ ${leagueTierName(tier, tiers)}`,
    ...(rank === null ? { value: noRank } : { value: toPersianDigits(rank), unit: `از ${toPersianDigits(size)}` }),
    sub: leagueLine(summary, now),
    lit: false,
  }
}

function leagueLine(summary: NonNullable<GameSummaries['league']>, now: number) {
  const { tier, rank, size, endsAt } = summary
  if (rank === null) return 'با اولین آفرینِ هفته'
  const left = endsAt && ` • ${roughTimeLeftText(endsAt, now)}`
  const leftToGo = left && `${left} مونده`
  if (tier === newcomerTier) return `لیگ هفتهٔ اولت${leftToGo}`
  const zone = leagueZone(rank, size, summary)
  if (zone === 'up') return `تو منطقهٔ صعودی${left}`
  return zone === 'down' ? 'منطقهٔ سقوط؛ آفرین بیشتر بگیر' : `جات امنه${leftToGo}`
}

/** The usual number of questions, for a challenge that doesn't say its own. */
export const questionCount = (count: number | undefined) => count || 5

function challengeTile({ open, count, result, prizes }: NonNullable<GameSummaries['challenge']>): GameTile {
  if (open) {
    return {
      ...challenge,
      value: toPersianDigits(questionCount(count)),
      unit: 'سؤال',
      sub: prizes.some(prize => prize > 0) ? 'یه بار، با جایزهٔ آفرین' : 'یه بار، با زمان',
      lit: true,
      badge: 'منتظرته',
    }
  }
  return {
    ...challenge,
    ...(result
      ? { value: toPersianDigits(result.correct), unit: `از ${toPersianDigits(result.total)} درست` }
      : { value: 'جواب دادی' }),
    sub: result?.rank ? toPersianDigits(`نفر ${result.rank} از ${result.players}`) : 'فردا یه چالش تازه',
    lit: false,
  }
}

const freeDuel = 'رایگان'

function duelTile({ yourTurn, answered, waiting, price }: NonNullable<GameSummaries['duels']>): GameTile {
  if (yourTurn > 0) {
    return {
      ...duel,
      value: toPersianDigits(yourTurn),
      unit: 'دوئل منتظرته',
      sub: answered ? 'حریفت بازی کرد؛ نوبت توئه' : 'دور اولت هنوز تموم نشده',
      lit: true,
      badge: 'نوبت توئه',
    }
  }
  return {
    ...duel,
    ...(price === 0 ? { value: freeDuel } : { value: toPersianDigits(price), unit: 'ولمور' }),
    sub: waiting > 0 ? `${toPersianDigits(waiting)} دوئل منتظر حریفه` : '۹ سؤال از کتاب خودت',
    lit: false,
  }
}

/** Returns the line of a home tile, which has no place of its own for the value. */
export function gameTileLine({ id, value, unit, sub, lit, pending }: GameTile) {
  if (lit || pending) return sub
  if (id === 'duel' && value === freeDuel) return '۹ سؤال • امروز رایگان'
  return unit ? `${value} ${unit} • ${sub}` : sub
}
