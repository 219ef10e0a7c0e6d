/*
 * Draws a card inside one boundary and takes it through both ways out of a failure: the retry
 * button, then a changed `resetKey`. The mocked telemetry counts the reports.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { captureError } from '../telemetry/telemetry'
import { ErrorBoundary } from './ErrorBoundary'

// The test set-up has loaded these modules already, without the mocks.
vi.hoisted(() => vi.resetModules())
vi.mock('../telemetry/telemetry')

function Card({ fault }: { fault?: Error }) {
  if (fault) throw fault
  return 'card'
}

test('a failure is reported, and stays until another try or another reset key', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const fault = new Error('broken')
  const retryButton = (retry: () => void) => (
    <button type="button" onClick={retry}>
      failed
    </button>
  )
  const page = (resetKey: number, fault?: Error) => (
    <ErrorBoundary place="page" resetKey={resetKey} fallback={retryButton}>
      <Card fault={fault} />
    </ErrorBoundary>
  )
  const { container, rerender } = render(page(1))
  // The key changes in the very update that fails. `componentDidUpdate` gets `failed: false` as
  // the previous state and doesn't retry; a retry here would throw and report a second time.
  rerender(page(2, fault))
  expect(captureError).toHaveBeenCalledExactlyOnceWith(fault, 'page')
  rerender(page(2))
  expect(container.textContent).toBe('failed')
  act(() => screen.getByRole('button').click())
  expect(container.textContent).toBe('card')

  rerender(page(2, fault))
  rerender(page(3))
  expect(container.textContent).toBe('card')
})
