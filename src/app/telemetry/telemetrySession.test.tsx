import { QueryClient } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { trackEvent } from '@/core/telemetry/telemetry'
import { runTelemetrySession } from './telemetrySession'

vi.mock('@/core/telemetry/telemetry')

test('only a device that was offline is reported to be online again', () => {
  const leave = runTelemetrySession(new QueryClient())
  // The first one is the app's own, after a call that was lost.
  for (const type of ['online', 'offline', 'online', 'online']) window.dispatchEvent(new Event(type))
  leave()
  expect(vi.mocked(trackEvent).mock.calls).toEqual([['net_offline'], ['net_online']])
})
