import { expect, test } from 'vitest'
import type { WidgetDesign } from '../data/widgetRecords'
import type { WidgetStreak } from '../plan/widgetVars'
import { readWidgetTap } from './widgetTap'

const designs = [
  { id: 'ice', link: 'focus' },
  { id: 'a:b', link: 'room' },
] as WidgetDesign[]
const streak: WidgetStreak = {
  status: 'frozen',
  run: 5,
  todayMinutes: 0,
  lost: 0,
  ahead: [{ away: 3, left: 1 }],
}

test.each([
  ['a live picture', 'a:b:live:cheer:fire', 'room'],
  ['a live picture of a design that is gone', 'old:live:focus', 'focus'],
  ['a design that is gone', 'old:done', null],
  ['a status of a later version', 'ice:asleep', null],
  ['no tap', null, null],
])('%s leads nowhere but to its link', (_, id, go) => {
  expect(readWidgetTap(id, designs, streak)).toEqual({ go, moment: null })
})

test('a picture of the streak is shown with the numbers of its day', () => {
  const { moment } = readWidgetTap('ice:frozen:3', designs, streak)
  expect(moment).toMatchObject({ design: { id: 'ice' }, vars: { streak: 5, frozen_days: 2, freezes_left: 1 } })
  expect(readWidgetTap('a:b:lost', designs, streak).moment?.design.id).toBe('a:b')
})

test('before the designs have come, only a live picture leads anywhere', () => {
  expect(readWidgetTap('ice:live:focus', undefined, null).go).toBe('focus')
  expect(readWidgetTap('ice:frozen:3', undefined, streak).moment).toBeNull()
})
