import { expect, test } from 'vitest'
import { hiddenMark } from './hiddenMark'

const dark = ['#35386E', '#222450'] as const
const light = ['#F3E7D6', '#E6D3BC'] as const
const brightness = (hex: string) => Number.parseInt(hex.slice(1, 3), 16)

test('the mark moves on at the device’s midnight, in a shade barely off the wall', () => {
  const days = [0, 1, 2, 3, 4].map(day => hiddenMark('desk', dark, new Date(2026, 2, 10 + day, 23, 59)))
  const next = days.map(({ index }) => (index + 1) % 4)
  expect(days.slice(1).map(({ index }) => index)).toEqual(next.slice(0, 4))
  expect(hiddenMark('desk', dark, new Date(2026, 2, 11, 0, 0)).index).toBe(next[0])

  expect(brightness(days[0]!.color)).toBeGreaterThan(0x35)
  expect(brightness(hiddenMark('desk', light, new Date()).color)).toBeLessThan(0xe6)
})
