import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { durationText, expiryDaysText, giftExpiryText, lotExpiryText, timeLeftText } from './expiryTexts'

const now = Date.parse('2027-01-05T08:00')

test.each([
  ['2027-01-05T08:30', 'تا کمتر از یک ساعت دیگه', 'کمتر از یک ساعت', true, true],
  ['2027-01-05T22:05', 'تا ساعت ۲۲:۰۵', '۱۴ ساعت', true, true],
  ['2027-01-06T09:30', 'تا فردا ۹:۳۰', '۱ روز', false, true],
  ['2027-01-08T08:00', 'تا جمعه', '۳ روز', false, true],
  ['2027-01-08T08:01', 'تا جمعه', '۳ روز', false, false],
  ['2027-01-15T08:00', 'تا ۲۵ دی', '۱۰ روز', false, false],
])('what expires at %s', (time, text, left, soon, near) => {
  expect(lotExpiryText(Date.parse(time), now)).toEqual({ text, soon, near })
  expect(timeLeftText(Date.parse(time), now)).toBe(left)
})

test('of gifts that expire one after the other, the first are told apart', () => {
  const soonest = { amount: 30, at: Date.parse('2027-01-05T08:30') }
  expect(giftExpiryText({ total: 80, soonest }, now).text).toBe('۳۰ تاش تا کمتر از یک ساعت دیگه')
  expect(giftExpiryText({ total: 30, soonest }, now).text).toBe('تا کمتر از یک ساعت دیگه')
})

test.each([
  [7, '۷ روز'],
  ['14', '۲ هفته'],
  [35, '۳۵ روز'],
  [-3, null],
  ['soon', null],
  [undefined, null],
])('a validity of %s days is told as %s', (days, text) => {
  expect(expiryDaysText({ 'velmor.expiry_days.grant': days }, 'grant')).toBe(text)
})

test.each([
  [20 / 60, '۱ دقیقه'],
  [90, '۹۰ دقیقه'],
  [360, '۶ ساعت'],
  [1440, '۲۴ ساعت'],
  [2880, '۲ روز'],
  [10_080, 'هفته'],
  [20_160, '۲ هفته'],
])('%s minutes are %s', (minutes, text) => {
  expect(durationText(minutes * minuteMs)).toBe(text)
})
