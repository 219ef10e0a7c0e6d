import { expect, test } from 'vitest'
import { groupAfarinHistory, historyDayName, runTimeText, runTitle } from './historyGroups'

const at = (day: number, hour = 0, minute = 0) => new Date(2027, 0, day, hour, minute).getTime()
const entry = (time: number, rule: string, amount: number, label = rule) => ({
  id: `${time}`,
  kind: 'read',
  rule,
  label,
  amount,
  at: new Date(time).toISOString(),
})

const titles = new Map([['read', 'خوندن']])

test('only neighbours of one rule, sign and day become a run', () => {
  const days = groupAfarinHistory(
    [
      entry(at(10, 11, 5), 'read', 5, 'گفتار ۲'),
      entry(at(10, 9, 0), 'read', 5, 'گفتار ۱'),
      entry(at(10, 8), 'shop', -30),
      entry(at(10, 7), 'shop', 30),
      entry(at(10, 0, 1), 'read', 5),
      entry(at(9, 23, 59), 'read', 5),
    ],
    titles,
  )
  expect(days.map(day => [day.net, day.runs.map(run => run.amount)])).toEqual([
    [15, [10, -30, 30, 5]],
    [5, [5]],
  ])
  expect(days[0]!.runs.map(run => runTitle(run, titles))).toEqual(['خوندن', 'shop', 'shop', 'read'])
  expect(days[0]!.runs.slice(0, 2).map(runTimeText)).toEqual(['۹:۰۰ تا ۱۱:۰۵', '۸:۰۰'])
})

test('things bought together keep their own names', () => {
  const bought = ['ساعت', 'ماگ', 'ماگ'].map((name, hour) => entry(at(10, 9 - hour), 'shop', -30, name))
  const [day] = groupAfarinHistory(bought, titles)
  expect(day!.runs.map(run => [runTitle(run, titles), run.amount])).toEqual([
    ['ساعت', -30],
    ['ماگ', -60],
  ])
})

test.each([
  [10, 'امروز'],
  [9, 'دیروز'],
  [4, 'دوشنبه ۱۴ دی'],
  [3, '۱۳ دی'],
  [0, '۱۰ دی ۱۴۰۵'],
])('seen from January 10, day %i is named %s', (day, name) => {
  expect(historyDayName(at(day), at(10, 0, 5))).toBe(name)
})
