import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { playLogoMoments } from './logoMoments'

let played: string[]
let covered: boolean
const logo = document.createElement('div')

const play = (start = 0) =>
  playLogoMoments(logo, { start, first: 1000, rest: 5000 }, moment => moment && played.push(moment))

beforeEach(() => {
  vi.useFakeTimers()
  played = []
  covered = false
  document.elementFromPoint = () => (covered ? document.body : logo)
})
afterEach(() => {
  vi.useRealTimers()
  document.documentElement.removeAttribute('data-ambient-rest')
})

it('plays the moments in turn, each after the rest', () => {
  const player = play(3)
  vi.advanceTimersByTime(1000)
  expect(played).toEqual(['ignite'])
  vi.advanceTimersByTime(1400 + 4999)
  expect(played).toEqual(['ignite'])
  vi.advanceTimersByTime(1)
  expect(played).toEqual(['ignite', 'wave'])
  player.stop()
  vi.advanceTimersByTime(60_000)
  expect(played).toEqual(['ignite', 'wave'])
})

it('waits without counting while it is covered or ambient animation rests', () => {
  play()
  covered = true
  vi.advanceTimersByTime(1000)
  covered = false
  document.documentElement.setAttribute('data-ambient-rest', '')
  vi.advanceTimersByTime(5000)
  expect(played).toEqual([])
  document.documentElement.removeAttribute('data-ambient-rest')
  vi.advanceTimersByTime(5000)
  expect(played).toEqual(['flow'])
})

it('plays at once at a tap, and once more for any number of taps during a moment', () => {
  const player = play()
  covered = true
  player.tap()
  vi.advanceTimersByTime(0)
  expect(played).toEqual(['flow'])
  for (let tap = 0; tap < 3; tap++) player.tap()
  vi.advanceTimersByTime(1600 + 60)
  expect(played).toEqual(['flow', 'orbit'])
  covered = false
  vi.advanceTimersByTime(1900 + 4999)
  expect(played).toEqual(['flow', 'orbit'])
  vi.advanceTimersByTime(1)
  expect(played).toEqual(['flow', 'orbit', 'drop'])
})
