import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { expect, test, vi } from 'vitest'
import { getLaunchState } from '@/core/launch/launchProgress'
import { LaunchRunner } from './LaunchRunner'
import { runLaunchUpdate } from './launchUpdate'

vi.mock('./launchUpdate', () => ({
  runLaunchUpdate: vi.fn(async () => {
    throw new Error('no luck')
  }),
  installWorker: async () => {},
}))
vi.mock('../routes', () => ({ loadFirstPage: async () => {} }))
vi.mock('react-dom/client', async original => ({ ...(await original<object>()), hydrateRoot: vi.fn() }))

test('the launch runs once per page and survives a failed update step', async () => {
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
