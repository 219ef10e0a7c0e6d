import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { createSignal } from '@/core/signal'

const { runLaunchUpdate, loadFirstPage } = vi.hoisted(() => ({
  runLaunchUpdate: vi.fn(),
  loadFirstPage: vi.fn(async () => true),
}))
vi.mock('./launchUpdate', () => ({ runLaunchUpdate, installWorker: async () => {} }))
vi.mock('../routes', () => ({ loadFirstPage }))
vi.mock('./waitForAppSettled', () => ({ waitForAppSettled: async () => {} }))
vi.mock('react-dom/client', async original => ({ ...(await original<object>()), hydrateRoot: vi.fn() }))

beforeEach(() => void vi.resetModules())

async function openPage() {
  const { LaunchRunner } = await import('./LaunchRunner')
  return { LaunchRunner, ...(await import('@/core/launch/launchProgress')) }
}

test('the launch runs once per page and survives a failed update step', async () => {
  runLaunchUpdate.mockRejectedValue(new Error('no luck'))
  const { LaunchRunner, getLaunchState } = await openPage()
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const runner = (
    <StrictMode>
      <QueryClientProvider client={new QueryClient()}>
        <LaunchRunner />
      </QueryClientProvider>
    </StrictMode>
  )
  render(runner).unmount()
  render(runner)
  await waitFor(() => expect(getLaunchState().ready).toBe(true), { timeout: 4500 })
  expect(runLaunchUpdate).toHaveBeenCalledTimes(1)
  expect(warn.mock.calls[0]?.[0]).toBe('[Launch] update step failed; opening as it is')
})

test.each([
  ['opens before the answer to whether there is an update', true],
  ['waits for the update if its script is gone', false],
])('a page %s', async (_, isThere) => {
  const update = createSignal()
  runLaunchUpdate.mockReturnValue(update.given)
  loadFirstPage.mockResolvedValue(isThere)
  const { LaunchRunner, getLaunchState } = await openPage()
  render(
    <QueryClientProvider client={new QueryClient()}>
      <LaunchRunner />
    </QueryClientProvider>,
  )
  const isReady = () => vi.waitFor(() => expect(getLaunchState().ready).toBe(true), { timeout: 10_000 })
  if (!isThere) {
    await new Promise(resolve => setTimeout(resolve, 1500))
    expect(getLaunchState().ready).toBe(false)
    update.give()
  }
  await isReady()
})
