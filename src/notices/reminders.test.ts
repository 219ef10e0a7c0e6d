import { expect, test } from 'vitest'
import { type Reminder, reminderItems, reminderSchema } from './reminders'

const tehran = (time: string) => Date.parse(`${time}:00+03:30`)
const now = tehran('2026-03-25T21:00')
const reminder = (more: Partial<Reminder>) =>
  reminderSchema.parse({ id: 'r', title: 'درس', after_hours: 2, quiet: [22, 7], ...more })

const cases: [string, Partial<Reminder>, string | null][] = [
  ['an evening hour moves to the next morning', {}, '2026-03-26T07:00'],
  ['a night hour moves to the same morning', { after_hours: 6 }, '2026-03-26T07:00'],
  ['the first hour after the quiet ones stays', { after_hours: 10 }, '2026-03-26T07:00'],
  ['quiet hours at noon', { after_hours: 17, quiet: [13, 15] }, '2026-03-26T15:00'],
  ['and the hour after them', { after_hours: 18, quiet: [13, 15] }, '2026-03-26T15:00'],
  ['equal hours are no quiet time', { quiet: [5, 5] }, '2026-03-25T23:00'],
  ['not before its start', { starts_at: '2026-03-27T23:10:00+03:30' }, '2026-03-28T07:00'],
  ['not when the quiet hours last beyond its end', { ends_at: '2026-03-26T07:00:00+03:30' }, null],
  ['an end that is later', { ends_at: '2026-03-26T07:01:00+03:30' }, '2026-03-26T07:00'],
]

test.each(cases)('a reminder: %s', (_, more, expected) => {
  expect(reminderItems([reminder(more)], now).map(({ at }) => at)).toEqual(expected ? [tehran(expected)] : [])
})

test('a route of the app becomes an address of the web app', () => {
  const items = reminderItems([reminder({ url: '/#/study' }), reminder({ url: 'https://a.example/b' })], now)
  expect(items.map(({ link }) => link)).toEqual(['https://app.velmor.example/#/study', 'https://a.example/b'])
})
