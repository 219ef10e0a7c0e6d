/*
 * Calls showToast against a mounted AppToaster under fake timers, and reads the dialogs on the
 * page to see how toasts expire, replace each other, close and wait.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { AppToaster } from './AppToaster'
import { showToast } from './toast'

/**
 * The async form lets promises settle between timers, and act applies the React updates that
 * follow.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * Titles in page order, which puts the newest toast first.
 */
const texts = () => screen.queryAllByRole('dialog').map(toast => toast.querySelector('h2')?.textContent)

beforeEach(() => {
  vi.useFakeTimers()
  render(<AppToaster />)
})

test('a toast goes by itself after its own time, a loading one when another takes its place', async () => {
  act(() => {
    showToast('short')
    showToast.info('long', { duration: 8000 })
    showToast.loading('work', { id: 'work' })
  })
  expect(texts()).toEqual(['work', 'long', 'short'])
  expect(screen.getByRole('dialog', { name: 'long' }).style.getPropertyValue('--life')).toBe('8000ms')
  // Just past the default of 4000 ms; the second step reaches 8200 and so ends the toast of 8000.
  await pass(4100)
  expect(texts()).toEqual(['work', 'long'])
  await pass(4100)
  act(() => void showToast.success('done', { id: 'work' }))
  expect(texts()).toEqual(['done'])
  await pass(4100)
  expect(texts()).toEqual([])
})

test('its action runs once and closes it', async () => {
  const undo = vi.fn()
  act(() => void showToast('deleted', { action: { label: 'undo', onClick: undo } }))
  fireEvent.click(screen.getByText('undo'))
  await pass(400)
  expect(undo).toHaveBeenCalledOnce()
  expect(texts()).toEqual([])
})

test('content of the caller can close its toast', async () => {
  act(
    () =>
      void showToast.custom(id => (
        <button type="button" onClick={() => showToast.dismiss(id)}>
          own
        </button>
      )),
  )
  fireEvent.click(screen.getByText('own'))
  await pass(400)
  expect(screen.queryByText('own')).toBeNull()
})

test('what is said before the toaster stands waits for it', () => {
  // Unmounts the toaster from beforeEach, so the next messages are queued. The second reuses the
  // first one's id, which is why only two toasts appear.
  cleanup()
  const id = showToast.loading('work')
  showToast.success('done', { id })
  showToast('more')
  render(<AppToaster />)
  expect(texts()).toEqual(['more', 'done'])
})
