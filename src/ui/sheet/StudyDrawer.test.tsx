import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { closeTopDrawer } from '@/core/history/drawerHistory'
import { announceTourStep } from '../activity/coachTarget'
import { tap } from '../activity/testTap'
import { SheetVeil } from './SheetVeil'
import { StudyDrawer, type StudyDrawerProps } from './StudyDrawer'
import { useScreenCovered } from './screenCover'

const Covered = () => <output>{String(useScreenCovered())}</output>

function Counter() {
  const [count, setCount] = useState(0)
  return (
    <button type="button" onClick={() => setCount(count + 1)}>
      {count}
    </button>
  )
}

const Frame = ({ sheets }: { sheets: StudyDrawerProps[] }) => (
  <>
    <div id="device-screen" />
    <Covered />
    {sheets.map(sheet => (
      <StudyDrawer key={sheet.title} {...sheet} />
    ))}
  </>
)

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const close = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  close.mockClear()
})

test('only a modal sheet covers the screen', async () => {
  const sheet = { title: 'a', open: true, onOpenChange: close }
  const { rerender } = render(<Frame sheets={[{ ...sheet, modal: false }]} />)
  await pass(100)
  expect(screen.getByRole('status', { hidden: true }).textContent).toBe('false')
  rerender(<Frame sheets={[sheet]} />)
  await pass(100)
  expect(screen.getByRole('status', { hidden: true }).textContent).toBe('true')
  rerender(<Frame sheets={[{ ...sheet, open: false }]} />)
  await pass(1200)
  expect(screen.getByRole('status', { hidden: true }).textContent).toBe('false')
})

test('a sheet opens above the one around it, and an app-wide one above all that is open', async () => {
  const sheet = { open: true, onOpenChange: close }
  const outer = { ...sheet, title: 'a', layer: 140, children: <StudyDrawer {...sheet} title="b" /> }
  const { rerender } = render(<Frame sheets={[outer]} />)
  await pass(100)
  rerender(<Frame sheets={[outer, { ...sheet, title: 'c', layer: 95 }]} />)
  await pass(100)
  const layerOf = (name: string) =>
    screen.getByRole('dialog', { name, hidden: true }).closest<HTMLElement>('[data-slot=drawer-viewport]')!.style.zIndex
  expect(['a', 'b', 'c'].map(layerOf)).toEqual(['141', '151', '161'])
})

test('the two sheets closed last keep their content as it was', async () => {
  const names = ['a', 'b', 'c']
  const sheets = (open?: string) =>
    names.map(title => ({ title, open: title === open, onOpenChange: close, topOffset: 12, children: <Counter /> }))
  const { rerender } = render(<Frame sheets={sheets()} />)
  const openSheet = async (name: string) => {
    rerender(<Frame sheets={sheets(name)} />)
    await pass(1200)
    const button = screen.getByRole('dialog', { name }).querySelector('button')!
    const seen = button.textContent
    act(() => button.click())
    rerender(<Frame sheets={sheets()} />)
    await pass(1200)
    return seen
  }
  for (const name of names) expect(await openSheet(name)).toBe('0')
  expect(await openSheet('b')).toBe('1')
  expect(await openSheet('a')).toBe('0')
})

test('a double tap opens a sheet whose code is late, and a later press beside it closes it', async () => {
  tap(document.body)
  render(
    <>
      <div id="device-screen" />
      <SheetVeil isNeeded layer={90} onPress={close} />
    </>,
  )
  const veil = screen.getByRole('button', { name: 'بستن' })
  for (const ms of [150, 3000]) {
    await pass(ms)
    tap(veil)
  }
  expect(close).not.toHaveBeenCalled()
  for (const times of [1, 2]) {
    await pass(400)
    tap(veil, 300)
    expect(close).toHaveBeenCalledTimes(times)
  }
})

test('only a tap that was meant for it chooses something in a sheet that slides under the finger', async () => {
  const children = <button type="button" onClick={close} aria-label="b" />
  fireEvent.pointerDown(document.body)
  await pass(10)
  render(<Frame sheets={[{ title: 'a', open: true, onOpenChange: vi.fn(), children }]} />)
  const button = screen.getByRole('button', { name: 'b', hidden: true })
  // This tap began before the sheet was there.
  fireEvent.click(button, { detail: 1, clientX: 300 })
  tap(document.body)
  await pass(50)
  // Nothing is to be seen yet, so the student taps again.
  tap(button)
  await pass(200)
  tap(button)
  expect(close).not.toHaveBeenCalled()
  tap(button, 300)
  expect(close).toHaveBeenCalledOnce()
})

test('the second tap on the button that closes a sheet does nothing on the page below', async () => {
  const below = document.body.appendChild(document.createElement('button'))
  below.onclick = close
  const sheet = { title: 'a', open: true, onOpenChange: vi.fn(), children: <button type="button" aria-label="b" /> }
  const { rerender } = render(<Frame sheets={[sheet]} />)
  await pass(1200)
  tap(screen.getByRole('button', { name: 'b' }))
  rerender(<Frame sheets={[{ ...sheet, open: false }]} />)
  await pass(300)
  tap(below)
  expect(close).not.toHaveBeenCalled()
  tap(below, 300)
  expect(close).toHaveBeenCalledOnce()
  below.remove()
})

test('a sheet that refused to close is asked again at the next Back', async () => {
  render(<Frame sheets={[{ title: 'a', open: true, onOpenChange: close }]} />)
  await pass(100)
  for (const times of [1, 2]) {
    act(() => void closeTopDrawer())
    await pass(100)
    expect(close).toHaveBeenCalledTimes(times)
  }
})

test('a sheet closes when the tour goes from it to something else', async () => {
  announceTourStep('planner')
  render(<Frame sheets={[{ title: 'a', open: true, onOpenChange: close, coach: 'planner' }]} />)
  await pass(100)
  act(() => announceTourStep('planner.day'))
  expect(close).not.toHaveBeenCalled()
  act(() => announceTourStep('plannerless'))
  expect(close).toHaveBeenCalledExactlyOnceWith(false)
})
