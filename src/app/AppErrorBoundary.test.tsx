/*
 * Puts a child that throws inside the boundary, and expects an alert in its place whose single
 * button reloads the page.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AppErrorBoundary } from './AppErrorBoundary'

function Broken(): never {
  throw new Error('broken')
}

test('a screen that fails to draw gives way to a button that reloads', () => {
  // React logs errors that a boundary catches, which would clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  render(
    <AppErrorBoundary>
      <Broken />
    </AppErrorBoundary>,
  )
  expect(screen.getByRole('alert')).toBeTruthy()
  screen.getByRole('button').click()
  expect(reload).toHaveBeenCalledOnce()
})
