import { describe, expect, it } from 'vitest'
import { leagueSchema } from '../../data/records/room'
import { leagueProgress, leagueStatusText, nextTierName, timeLeftText } from './leagueProgress'
import { leagueZoneLines } from './leagueZoneLines'

const time = '2026-01-01T00:00:00Z'
const memberOf = (rank: number, score: number, is_self = false) => ({
  presence_id: `${rank} ${score}`,
  first_name: 'نگار',
  rank,
  score,
  is_self,
})

/** A silver league of 30 where five go up and five go down, with the student among the given rivals. */
function standingOf(
  [rank, score]: [number, number],
  rivals: [number, number][] = [],
  more: Record<string, unknown> = {},
) {
  const league = leagueSchema.parse({
    week: 'w',
    tier: 1,
    joined: true,
    size: 30,
    promote: 5,
    demote: 5,
    self_rank: rank,
    self_score: score,
    items: [...rivals.map(rival => memberOf(...rival)), memberOf(rank, score, true)],
    server_time: time,
    ends_at: time,
    ...more,
  })
  const progress = leagueProgress(league.items, league)!
  const next = nextTierName(league)
  return {
    heading: progress.heading,
    text: leagueStatusText(progress, next),
    short: leagueStatusText(progress, next, true),
  }
}

describe('the student is told', () => {
  it.each([
    [
      'how close the next one is',
      [5, 120],
      [[6, 95]],
      { next_bar: 100 },
      'up',
      'همین بمونه، می‌ری لیگ طلایی؛ نفر بعدی ۲۵ آفرین پشتته',
      'همین بمونه، می‌ری لیگ طلایی',
    ],
    [
      'that the place alone is not enough',
      [5, 120],
      [[6, 95]],
      { next_bar: 150 },
      'stay',
      'جات تو صعوده؛ ۳۰ آفرین دیگه تا حد نصاب لیگ طلایی',
      '۳۰ آفرین تا حد نصاب صعود',
    ],
    ['how far going up is', [8, 80], [[5, 110]], {}, 'stay', '۳۱ آفرین تا خط صعود به لیگ طلایی', '۳۱ آفرین تا خط صعود'],
    [
      'how far it is when the last place up is shared',
      [8, 80],
      [
        [4, 110],
        [4, 110],
      ],
      {},
      'stay',
      '۳۱ آفرین تا خط صعود به لیگ طلایی',
      '۳۱ آفرین تا خط صعود',
    ],
    [
      'of the danger',
      [27, 8],
      [],
      {},
      'down',
      'منطقهٔ سقوط؛ با یه کم آفرین بیشتر می‌ری بالاتر',
      'منطقهٔ سقوط؛ آفرین بیشتر بگیر',
    ],
    [
      'first what staying needs',
      [27, 8],
      [],
      { keep_bar: 40 },
      'down',
      '۳۲ آفرین دیگه بگیری، تو این لیگ می‌مونی',
      '۳۲ آفرین تا موندن تو این لیگ',
    ],
    [
      'that every afarin counts',
      [8, 80],
      [[1, 200]],
      { promote: 0 },
      'stay',
      'هر آفرین یه قدم بالاتر می‌برتت',
      'هر آفرین یه قدم بالاتر می‌برتت',
    ],
    [
      'that nothing is above',
      [2, 300],
      [],
      { tier: 3, promote: 0 },
      'stay',
      'بالاترین لیگی؛ تو سه نفر اول بمون تا جایزه بگیری',
      'بالاترین لیگی؛ جات رو نگه دار',
    ],
    [
      'what follows the first week',
      [2, 130],
      [],
      { newcomer: true, newcomer_start: 100 },
      'bronze',
      'شنبه همه می‌رن لیگ برنزی؛ سه نفر اول جایزه می‌گیرن',
      'شنبه همه می‌رن لیگ برنزی',
    ],
  ] as [string, [number, number], [number, number][], object, string, string, string][])(
    '%s',
    (_, self, rivals, more, heading, text, short) => {
      expect(standingOf(self, rivals, { ...more })).toEqual({ heading, text, short })
    },
  )
})

it.each([
  [86_400 + 59 * 60, '۱ روز'],
  [2 * 86_400 + 3 * 3600, '۲ روز و ۳ ساعت'],
  [2 * 3600, '۲ ساعت'],
  [3600 + 60, '۱ ساعت و ۱ دقیقه'],
  [30, '۱ دقیقه'],
  [-500, '۱ دقیقه'],
])('%i seconds before the end there are %s left', (seconds, text) => {
  expect(timeLeftText(time, Date.parse(time) - 1000 * seconds)).toBe(text)
})

it.each([
  ['both zones', 30, 5, 5, { upAfter: 4, downBefore: 25 }],
  ['a boundary right after the podium', 30, 3, 0, { upAfter: 2, downBefore: null }],
  ['no boundary inside the podium', 30, 2, 28, { upAfter: null, downBefore: null }],
  ['no line below the last member', 4, 5, 0, { upAfter: null, downBefore: null }],
])('the table marks %s', (_, size, promote, demote, lines) => {
  const members = Array.from({ length: size }, (_, index) => ({ rank: index + 1 }))
  expect(leagueZoneLines(members, { size, promote, demote })).toEqual(lines)
})
