import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dayMs } from '@/core/time/durations'
import { armWidgetOffer, isWidgetOfferDue, noteWidgetOfferDeclined, noteWidgetOfferShown } from './widgetOffer'

const none = { installed: false, canPin: true }

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: new Date(2027, 1, 6, 23) })
})
afterEach(() => void vi.useRealTimers())

test('the widget is offered once a day, until the student has declined three times', () => {
  const days: boolean[] = []
  for (let day = 0; day < 4; day++) {
    days.push(isWidgetOfferDue(none))
    noteWidgetOfferShown()
    noteWidgetOfferDeclined()
    expect(isWidgetOfferDue(none)).toBe(false)
    vi.setSystemTime(Date.now() + dayMs)
  }
  expect(days).toEqual([true, true, true, false])
  armWidgetOffer()
  expect(isWidgetOfferDue(none)).toBe(false)
})

test('a day that could not be stored counts all the same, or the sheet would come back at once', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(isWidgetOfferDue(none)).toBe(true)
  noteWidgetOfferShown()
  expect(isWidgetOfferDue(none)).toBe(false)
  vi.restoreAllMocks()
})

test('a widget that was found on the home screen ends the offer for good', () => {
  expect(isWidgetOfferDue({ installed: true, canPin: true })).toBe(false)
  expect(isWidgetOfferDue(none)).toBe(false)
})
