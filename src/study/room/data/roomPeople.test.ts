import { expect, it } from 'vitest'
import { roomPeopleSummary, studyDurationText, todaySecondsNow } from './roomPeople'

const answeredAt = '2026-01-01T10:00:00Z'
const now = Date.parse(answeredAt) + 61_500

it.each([
  ['counts on while focusing', { here: true, activity: 'focus' }, answeredAt, 161],
  ['stands still in a break', { here: true, activity: 'break' }, answeredAt, 100],
  ['stands still when gone', { here: false, activity: 'focus' }, answeredAt, 100],
  ['bears an unreadable server time', { here: true, activity: 'focus' }, '', 100],
] as const)("a person's time %s", (_, person, serverTime, seconds) => {
  expect(todaySecondsNow({ ...person, today_seconds: 100 }, serverTime, now)).toBe(seconds)
})

it('names two others and never counts the student as another', () => {
  const me = { is_self: true, first_name: 'نگار' }
  const sara = { is_self: false, first_name: 'سارا' }
  expect(roomPeopleSummary([me], 1)).toBe('')
  expect(roomPeopleSummary([me, sara], 2)).toBe('سارا')
  expect(roomPeopleSummary([me, sara], 5)).toBe('سارا و ۳ نفر دیگه')
})

it('counts a minute only when it is full, as the limits of prizes do', () => {
  expect([1799, 1800].map(studyDurationText)).toEqual(['۲۹ دقیقه', '۳۰ دقیقه'])
})
