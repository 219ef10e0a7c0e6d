import { beforeEach, expect, test } from 'vitest'
import { toPersianDigits } from '@/core/format/persian'
import { hourMs, minuteMs } from '@/core/time/durations'
import { captureOccasionSource, readOccasionSource } from './occasionSource'
import { endingCountdownText, type OccasionInfo, occasionStage, openingCountdownText } from './occasionTimes'
import { giftLink } from './page/shareOccasion'
import { readPendingOccasionGift } from './pendingGift'

const times = { announceAt: -48 * hourMs, startsAt: 0, endsAt: 72 * hourMs, skew: 0 } as OccasionInfo

beforeEach(() => localStorage.clear())

test.each([
  [{}, -48 * hourMs - 1, 'hidden'],
  [{}, -48 * hourMs, 'announced'],
  [{ announceAt: null }, -1, 'hidden'],
  [{ announceAt: hourMs }, 0, 'open'],
  [{}, 72 * hourMs, 'hidden'],
  [{ skew: -3 * hourMs }, 3 * hourMs - 1, 'announced'],
  [{ startsAt: Number.NaN }, 0, 'hidden'],
])('with %o the occasion at %d is %s', (change, now, stage) => {
  expect(occasionStage({ ...times, ...change }, now)).toBe(stage)
})

test.each([
  [minuteMs, 'همین الان باز می‌شه', 'آخرین ساعت'],
  [minuteMs + 1, '۲ دقیقه دیگه باز می‌شه', 'آخرین ساعت'],
  [hourMs, '۱ ساعت دیگه باز می‌شه', 'آخرین ساعت'],
  [23.5 * hourMs, '۲۴ ساعت دیگه باز می‌شه', 'فقط ۲۴ ساعت دیگه'],
  [25 * hourMs, '۲ روز دیگه باز می‌شه', 'فقط ۲ روز دیگه'],
])('%d ms that are left by the server’s clock are rounded up', (leftMs, opening, ending) => {
  const info = { ...times, skew: 5 * hourMs }
  expect(openingCountdownText(info, info.startsAt - info.skew - leftMs, toPersianDigits)).toBe(opening)
  expect(endingCountdownText(info, info.endsAt - info.skew - leftMs, toPersianDigits)).toBe(ending)
})

test.each([
  ['https://a.example/gift?src=%20Spring_Gift', 'spring_gift'],
  ['https://a.example/#/gift?x=1&src=promo1', 'promo1'],
  ['https://a.example/gift?src=-bad#/gift?src=promo1', 'earlier'],
  [`https://a.example/gift?src=${'a'.repeat(33)}`, 'earlier'],
  ['no address', 'earlier'],
])('%s leaves the source %s', (address, source) => {
  captureOccasionSource('https://a.example/gift?src=earlier')
  expect(captureOccasionSource(address)).toBe(source)
  expect(readOccasionSource()).toBe(source)
})

test('a stored gift counts without a source, but not without a token or a numeric amount', () => {
  const gift = { slug: 'fest', amount: 50, token: 't', theme: 'gift', title: 'جشن', giftLabel: 'هدیه' }
  const readBack = (value: object) => {
    localStorage.setItem('velmor-pending-occasion:v1', JSON.stringify(value))
    return readPendingOccasionGift()
  }
  expect(readBack(gift)).toEqual({ ...gift, src: null })
  expect(readBack({ ...gift, amount: '50' })).toBe(null)
  expect(readBack({ ...gift, token: undefined })).toBe(null)
})

test.each([
  ['https://a.example/join?ref=a%26b&x=1', 'https://a.example/gift?ref=a%26b&src=share'],
  ['https://a.example/join', 'https://a.example/gift?src=share'],
  ['broken', 'https://app.velmor.example/gift?src=share'],
])('the invite link %s is shared as %s', (inviteLink, link) => {
  expect(giftLink(inviteLink)).toBe(link)
})
