import { expect, test } from 'vitest'
import type { RunDay } from '../useStreakWeek'
import { buildRunRow } from './runRow'

/** A row drawn with one sign for each day: L lit, F frozen, . missed, > still to come; today stands in brackets. */
function runOf(drawing: string): RunDay[] {
  const days = [...drawing.matchAll(/\[(.)\]|(.)/g)]
  return days.map(([, today, other], index) => {
    const sign = today ?? other
    return {
      day: index,
      label: 'ش',
      minutes: 0,
      isToday: today !== undefined,
      isFuture: sign === '>',
      frozen: sign === 'F',
      lit: sign === 'L',
    }
  })
}

test.each([
  ['LL[L]>>>>', 3, true, 6],
  ['LLL[.]>>>', 3, true, 6],
  ['[.]>>>>>>', 0, true, 6],
  ['LLLLLL[L]', 7, true, 6],
  ['LLLLLL[L]', 6, true, -1],
  ['LLLLLL[L]', 8, true, -1],
  ['LLLLLL[.]', 7, true, -1],
  ['LL[L]>>>>', 3, false, -1],
])('in the row %s with a run of %i the seventh lit day is found', (drawing, streak, hasReward, index) => {
  expect(buildRunRow(runOf(drawing), streak, hasReward).findIndex(column => column.isReward)).toBe(index)
})

test('links join the days of a run, and dashed ones wait for today', () => {
  const linksOf = (drawing: string, streak: number) =>
    buildRunRow(runOf(drawing), streak, true).map(({ startLink, endLink }) => [startLink, endLink])

  expect(linksOf('LLFFL[.]>', 3)).toEqual([
    [null, 'lit'],
    ['lit', 'melt'],
    ['melt', 'ice'],
    ['ice', 'melt'],
    ['melt', 'pending'],
    ['pending', null],
    [null, null],
  ])
  expect(linksOf('LLLLLL[L]', 10)[0]).toEqual(['fade', 'lit'])
  expect(linksOf('.LLLLL[L]', 6)[0]).toEqual([null, null])
})

test('after a day on ice, today waits in the colour of ice', () => {
  const [yesterday, today] = buildRunRow(runOf('LLLLLF[.]'), 5, true).slice(-2)
  expect([yesterday!.endLink, today!.startLink, today!.look, today!.waitsOnIce]).toEqual([
    'thaw',
    'thaw',
    'waiting',
    true,
  ])
})
