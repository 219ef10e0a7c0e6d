import { expect, it } from 'vitest'
import { buildGameTiles, type GameSummaries, gameTileLine } from './gameTiles'

const now = Date.parse('2026-01-01T10:00:00Z')
const inTwoDays = '2026-01-03T15:00:00Z'

const games: GameSummaries = {
  state: { today: 'ready', league: 'ready', challenge: 'ready', duels: 'ready' },
  today: { rank: 2, total: 40, prizes: [150, 100, 70] },
  league: { tier: 1, tiers: [], rank: 2, size: 20, promote: 3, demote: 2, endsAt: inTwoDays },
  challenge: { open: true, count: 0, result: null, prizes: [30] },
  duels: { yourTurn: 0, answered: false, waiting: 0, price: 0 },
}
const { league } = games
const tilesOf = (changes: Partial<GameSummaries>) => buildGameTiles({ ...games, ...changes }, now)

it('says in a few words how each game stands', () => {
  expect(tilesOf({}).map(({ title, value, unit, sub }) => [title, value, unit, sub])).toEqual([
    ['مسابقهٔ امروز', '۲', 'از ۴۰ نفر', 'الان ۱۰۰ آفرین مال توئه'],
    ['لیگ نقره‌ای', '۲', 'از ۲۰', 'تو منطقهٔ صعودی • ۲ روز'],
    ['چالش امروز', '۵', 'سؤال', 'یه بار، با جایزهٔ آفرین'],
    ['دوئل', 'رایگان', undefined, '۹ سؤال از کتاب خودت'],
  ])
})

it.each<[string, Partial<GameSummaries>, string]>([
  ['before the first round', { today: { rank: null, total: 40, prizes: [150] } }, 'یه دور تمرکز، وارد مسابقه شو'],
  ['without a prize of the own', { today: { rank: 5, total: 40, prizes: [150] } }, 'نفر اول ۱۵۰ آفرین می‌بره'],
  ['without prizes', { today: { rank: 5, total: 40, prizes: [] } }, 'هر دقیقه حساب می‌شه'],
])('tells the race %s', (_, changes, line) => {
  expect(tilesOf(changes)[0]!.sub).toBe(line)
})

it.each([
  [{ tier: -1 }, 'لیگ هفتهٔ اولت • ۲ روز مونده'],
  [{ rank: null }, 'با اولین آفرینِ هفته'],
  [{ rank: 10 }, 'جات امنه • ۲ روز مونده'],
  [{ rank: 19 }, 'منطقهٔ سقوط؛ آفرین بیشتر بگیر'],
])('tells the league: %o', (changes, line) => {
  expect(tilesOf({ league: { ...league!, ...changes } })[1]!.sub).toBe(line)
})

it('says that the opponent has played only if that is so', () => {
  const line = (answered: boolean) => tilesOf({ duels: { yourTurn: 1, answered, waiting: 0, price: 0 } })[3]!.sub
  expect([line(true), line(false)]).toEqual(['حریفت بازی کرد؛ نوبت توئه', 'دور اولت هنوز تموم نشده'])
})

it('keeps a place for a game whose data is missing, and none for one that is switched off', () => {
  const tiles = tilesOf({ state: { ...games.state, league: 'offline' }, league: null, duels: null })
  expect(tiles.map(({ id, sub, pending }) => [id, pending ? sub : ''])).toEqual([
    ['race', ''],
    ['league', 'با آفرین بیشتر صعود کن'],
    ['challenge', ''],
  ])
})

it('puts the value into the line of a home tile, unless the line says all', () => {
  const [race, , challenge, duel] = tilesOf({})
  expect([race, challenge, duel].map(tile => gameTileLine(tile!))).toEqual([
    '۲ از ۴۰ نفر • الان ۱۰۰ آفرین مال توئه',
    'یه بار، با جایزهٔ آفرین',
    '۹ سؤال • امروز رایگان',
  ])
})
