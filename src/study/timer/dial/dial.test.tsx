import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { focusRulesSchema, type TimerMode } from '../../data/records/preferences'
import { createIdleTimer } from '../../data/records/timer'
import { dial, dialGeometry } from '../../shared/timerDialGeometry'
import { rewardAfarinLine, rewardFlameLine } from './rewardLines'
import { TimerDial, type TimerDialProps } from './TimerDial'

afterEach(() => {
  vi.useRealTimers()
})

const round = (mode: TimerMode, minutes: number) => ({ ...createIdleTimer(), mode, durationSeconds: 60 * minutes })
const blocks = { block_afarin: { pomodoro: 8, countdown: 10, stopwatch: 6 } }

test.each([
  ['countdown', 15, { afarin_per_minute: 2 }, null],
  ['countdown', 45, blocks, 'تا آخر بری ۱۰ آفرین'],
  ['countdown', 50, blocks, 'تا آخر بری ۲۰ آفرین'],
  ['countdown', 24, blocks, null],
  ['pomodoro', 25, blocks, 'تا آخر بری ۸ آفرین'],
  ['pomodoro', 25, { afarin_per_minute: 2 }, 'تا آخر بری ۵۰ آفرین'],
  ['stopwatch', 240, { afarin_per_minute: 2 }, 'دقیقه‌ای ۲ آفرین'],
  ['stopwatch', 240, blocks, 'هر ۲۵′، ۶ آفرین'],
  ['pomodoro', 25, {}, null],
] as const)('a %s of %i minutes promises its points', (mode, minutes, rules, line) => {
  expect(rewardAfarinLine(round(mode, minutes), focusRulesSchema.parse(rules))).toBe(line)
})

test('a round too short for the flame says so', () => {
  const rules = focusRulesSchema.parse({})
  expect(rewardFlameLine(round('countdown', 15), rules)).toEqual({ text: 'زیر ۲۰ دقیقه شعله نداره', lit: false })
  expect(rewardFlameLine(round('countdown', 20), rules).lit).toBe(true)
})

test('the head of the ring', () => {
  expect([0.25, 0.05].map(left => dialGeometry(left).headLength / dial.circumference)).toEqual([0.07, 0.05])
  expect(dialGeometry(0.25).headTurn).toBe(90)
  expect([0, 0.5, 1].map(left => dialGeometry(left).headOpacity)).toEqual([0, 1, 0])
})

const arcLeft = (container: HTMLElement) =>
  1 - Number.parseFloat(container.querySelector('g')!.style.strokeDashoffset) / dial.circumference
const standing: TimerDialProps = {
  phase: 'focus',
  running: false,
  paused: false,
  endsAt: null,
  rounds: 4,
  roundsDone: 1,
  secondsLeft: 300,
  totalSeconds: 600,
}

test('the arc of a running timer follows the clock without being drawn again', () => {
  vi.useFakeTimers()
  const endsAt = Date.now() + 300_000
  const { container } = render(<TimerDial {...standing} running endsAt={endsAt} />)
  const expectArcUnderHead = () => {
    // It is never longer than the time left, and never so much shorter that its end comes out from under the head.
    const shortBy = ((endsAt - Date.now()) / 600_000 - arcLeft(container)) * dial.circumference
    expect(shortBy).toBeGreaterThanOrEqual(-0.01)
    expect(shortBy).toBeLessThan(7)
  }
  for (let passed = 0; passed < 98; passed += 7) {
    expectArcUnderHead()
    act(() => vi.advanceTimersByTime(7000))
  }
  // While the device sleeps, the page's timeouts stand still.
  vi.setSystemTime(Date.now() + 60_400)
  act(() => vi.advanceTimersByTime(1100))
  expectArcUnderHead()
})

test('a stopwatch has a full ring', () => {
  const { container } = render(
    <TimerDial {...standing} running fixed countUp displaySeconds={3725} endsAt={Date.now() + 300_000} />,
  )
  expect(arcLeft(container)).toBe(1)
  expect(container.querySelectorAll('[data-lit]')).toHaveLength(60)
  expect(screen.getByRole('timer', { name: '۱:۰۲:۰۵' })).toBeTruthy()
})
