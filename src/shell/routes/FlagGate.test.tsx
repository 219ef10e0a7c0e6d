import { act, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { fetchFeatureFlags, setFlagScope, storeFlags } from '@/core/flags/featureFlags'
import { fakeServer } from '@/core/testPage'
import { FlagGate } from './FlagGate'

const onBack = vi.fn()
const gate = (entry: { kind: 'memory' }) => (
  <FlagGate flag="zerivu_memory" entry={entry} onBack={() => onBack()}>
    page
  </FlagGate>
)

beforeEach(() => {
  onBack.mockClear()
  storeFlags('account', {})
  setFlagScope('account')
})

test('a page whose flag is off leaves each time it is opened, once', () => {
  const first = { kind: 'memory' } as const
  const { rerender } = render(gate(first))
  rerender(gate(first))
  expect(onBack).toHaveBeenCalledTimes(1)
  rerender(gate({ kind: 'memory' }))
  expect(onBack).toHaveBeenCalledTimes(2)
})

test('a page stays when the app starts on it, before the account’s flags apply', () => {
  storeFlags('account', { zerivu_memory: true })
  setFlagScope('device')
  const { container } = render(gate({ kind: 'memory' }))
  act(() => setFlagScope('account'))
  expect(container.textContent).toBe('page')
  expect(onBack).not.toHaveBeenCalled()
})

test.each([
  ['stays once they are there', { body: { flags: { zerivu_memory: true } } }, 'page', 0],
  ['leaves if they leave it off', { body: { flags: {} } }, '', 1],
  ['leaves if they can’t be had', { status: 503 }, '', 1],
])(
  'on a device that has just signed in the page waits for the account’s flags, and %s',
  async (_, answer, text, backs) => {
    setFlagScope('device')
    localStorage.clear()
    fakeServer(() => answer)
    const { container } = render(gate({ kind: 'memory' }))
    act(() => setFlagScope('account'))
    expect(onBack).not.toHaveBeenCalled()
    await act(() => fetchFeatureFlags('account'))
    expect([container.textContent, onBack.mock.calls.length]).toEqual([text, backs])
  },
)
