import { render, screen } from '@testing-library/react'
import type { JSX } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import './finalTaps'
import { tap } from './testTap'

let under: Element | null = null
document.elementFromPoint = () => under

vi.useFakeTimers()
// The place of the tap before is left.
beforeEach(() => vi.advanceTimersByTime(20_000))

const free = <button type="button">باز کن</button>
const priced = <button type="button">بگیرش با ۲۵ ولمور</button>
const prize = <button type="button">جایزه تا ۵۰ آفرین</button>
const marked = (
  <div data-final="">
    <button type="button">بفرست</button>
  </div>
)
const dearer = <button type="button">بگیرش با ۳۰ ولمور</button>

const tapIt = () => {
  under = screen.getByRole('button')
  tap(under)
}

test.each<[string, JSX.Element, JSX.Element, number, number, Event?]>([
  ['what shows a price has come there', free, priced, 500, 0],
  ['what can’t be taken back has come there', free, marked, 500, 0],
  ['it has been there for long enough', free, priced, 800, 1],
  ['what costs nothing has come there', priced, free, 200, 1],
  ['what shows a prize has come there', free, prize, 200, 1],
  ['only a number has changed', priced, dearer, 200, 1],
  ['she has gone Back to it', free, priced, 200, 1, new PopStateEvent('popstate')],
  ['she has typed', free, priced, 200, 1, new Event('beforeinput')],
])('a second tap in the same place, after %s', async (_name, before, after, gap, counted, event) => {
  const onClick = vi.fn()
  const { rerender } = render(before)
  await vi.advanceTimersByTimeAsync(1000)
  tapIt()
  rerender(after)
  under = screen.getByRole('button')
  under.addEventListener('click', onClick)
  if (event) window.dispatchEvent(event)
  await vi.advanceTimersByTimeAsync(gap)
  tapIt()
  expect(onClick).toHaveBeenCalledTimes(counted)
})
