import { fireEvent, render, renderHook, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { takingRow, useSheetTaps, useStrayTap } from './strayTaps'
import { tap } from './testTap'

beforeEach(() => {
  vi.useFakeTimers()
  // Far from the presses of the test before.
  vi.advanceTimersByTime(10_000)
})

const [here, elsewhere] = [100, 200]

// When something new comes, when the student taps, and where she does so last. The last tap is judged.
test.each([
  ['the second half of a double tap', 50, [0, 350], here, ['any', 'final', 'sudden']],
  ['the third of three quick taps', 50, [0, 200, 400], here, ['any', 'final', 'sudden']],
  ['a tap that was made before the new thing was there', 300, [0, 290], elsewhere, ['any', 'final', 'sudden']],
  ['a second tap on what has come only just before it', 900, [0, 1050], here, ['any', 'final', 'sudden']],
  ['a second tap on what has been seen', 50, [0, 450], here, ['final', 'sudden']],
  ['a tap on what has come late', 900, [0, 1250], here, ['final', 'sudden']],
  ['a quick tap in another place', 50, [0, 200], elsewhere, ['sudden']],
  ['one of many quick taps on what has been there for long', 50, [0, 300, 600, 900], here, []],
])('%s', async (_name, comesAt, taps, lastPlace, refusedBy) => {
  const { result, rerender } = renderHook(({ what }) => useStrayTap(what), { initialProps: { what: 'old' } })
  for (let now = 0; now <= Math.max(comesAt, ...taps); now += 10) {
    if (taps.includes(now)) fireEvent.pointerDown(document.body, { clientX: now === taps.at(-1) ? lastPlace : here })
    if (now === comesAt) rerender({ what: 'new' })
    await vi.advanceTimersByTimeAsync(10)
  }
  // A weak phone handles the tap much later.
  vi.advanceTimersByTime(3000)
  const stakes = { any: undefined, final: 'final', sudden: 'sudden' } as const
  const refusals = (detail: number) =>
    Object.entries(stakes).flatMap(([name, stake]) => (result.current({ detail }, stake) ? name : []))
  expect(refusals(1)).toEqual(refusedBy)
  // Keys and screen readers always count.
  expect(refusals(0)).toEqual([])
})

test('on a phone that draws slowly, no tap is meant for what it has not shown yet', () => {
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 700))
  const { result } = renderHook(() => useStrayTap())
  const tapAfter = (ms: number, clientX: number) => {
    vi.advanceTimersByTime(ms)
    fireEvent.pointerDown(document.body, { clientX })
    return result.current({ detail: 1 })
  }
  expect([tapAfter(600, elsewhere), tapAfter(200, elsewhere), tapAfter(50, here)]).toEqual([true, true, false])
  vi.unstubAllGlobals()
})

function List() {
  const [rows, setRows] = useState(['a', 'b', 'c', 'd'])
  return rows.map(row => (
    <button key={row} type="button" onClick={takingRow(() => setRows(rows.filter(other => other !== row)))}>
      {row}
    </button>
  ))
}

test('a double tap takes one row out of a list, and a tap elsewhere or a later one takes the next', () => {
  render(<List />)
  const rowsAfter = (ms: number, clientX: number) => {
    vi.advanceTimersByTime(ms)
    tap(screen.getAllByRole('button')[0]!, clientX)
    return screen.getAllByRole('button').length
  }
  expect([rowsAfter(0, here), rowsAfter(200, here)]).toEqual([3, 3])
  expect([rowsAfter(100, elsewhere), rowsAfter(700, elsewhere)]).toEqual([2, 1])
})

test('a sheet that was opening while the phone was locked takes every tap afterwards', () => {
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 20_000))
  const press = vi.fn()
  document.addEventListener('click', press)
  renderHook(() => useSheetTaps(true))
  vi.advanceTimersByTime(200_000)
  for (let count = 0; count < 3; count++) {
    vi.advanceTimersByTime(1000)
    fireEvent.pointerDown(document.body, { clientX: here })
    fireEvent.click(document.body, { detail: 1 })
  }
  expect(press).toHaveBeenCalledTimes(3)
  document.removeEventListener('click', press)
  vi.unstubAllGlobals()
})
