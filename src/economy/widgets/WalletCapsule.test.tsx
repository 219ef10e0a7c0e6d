import { render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { sampleWalletSummary, type WalletSummary } from '../walletSummary'
import { WalletCapsule } from './WalletCapsule'

const now = Date.parse('2027-01-05T08:00')
beforeEach(() => {
  vi.useFakeTimers({ now })
})
afterEach(() => {
  vi.useRealTimers()
})

function show(more: Partial<WalletSummary>) {
  const wallet = { ...sampleWalletSummary, refillIn: null, refillSegments: 0, load: 'ready' as const, ...more }
  const total = wallet.free + wallet.reserve
  const { container } = render(<WalletCapsule wallet={{ ...wallet, total, available: total }} />)
  return { text: container.textContent, bar: screen.getByRole('img').getAttribute('aria-label') }
}
const minutes = (count: number) => now + count * minuteMs

test.each([
  [59.5, '+۱۰ تا ۶۰ دقیقه دیگه'],
  [60.5, '+۱۰ تا ۲ ساعت دیگه'],
  [2 * 1440 + 60, '+۱۰ تا ۳ روز دیگه'],
  [null, '+۱۰ هر ۶ ساعت'],
])('the next refill in %s minutes', (left, line) => {
  expect(show({ free: 12, nextRefillAt: left && minutes(left) }).text).toContain(line)
})

test('the parts of the balance are told in the order in which they are spent', () => {
  const gift = { total: 50, soonest: { amount: 20, at: minutes(2 * 1440) } }
  const { text, bar } = show({ free: 30, reserve: 150, gift })
  expect(bar).toBe('ترتیب خرج: هدیه ۵۰، رایگان ۳۰، ذخیره ۱۰۰؛ الان هدیه خرج می‌شه')
  expect(text).toContain('پُره')
  expect(text).toContain('۲۰ تا از هدیه‌ها۲ روز مونده، تا پنجشنبه')
})

test('a gift that keeps for days tells its expiry beside its amount', () => {
  const gift = { total: 50, soonest: { amount: 50, at: minutes(5 * 1440) } }
  const { text } = show({ free: 30, reserve: 50, gift })
  expect(text).toContain('۵۰تا یکشنبه')
  expect(text).not.toContain('مونده')
})

test.each([
  [21, null],
  [20, 'چراغت داره کم‌سو می‌شه'],
  [0, 'چراغت خاموشه؛ شارژ رایگان تو راهه، یا همین الان روشنش کن'],
])('a balance of %s', (reserve, line) => {
  const { text, bar } = show({ reserve })
  if (line) expect(text).toContain(line)
  else expect(text).not.toContain('چراغت')
  expect(bar?.includes('الان')).toBe(reserve > 0)
})
