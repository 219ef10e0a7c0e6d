import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { startUpdate } from '@/core/updates/controller/startUpdate'
import { tap } from '@/ui/activity/testTap'
import { UpdateBanner } from './UpdateBanner'

vi.mock('@/core/updates/controller/startUpdate', () => ({ startUpdate: vi.fn() }))

test('a tap that was meant for what the banner has just covered installs nothing', async () => {
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(10_000)
  render(<UpdateBanner kind="native" version="2.1.0" changelog="" forced={false} />)
  const install = screen.getByRole('button', { name: 'نصب' })
  await vi.advanceTimersByTimeAsync(300)
  tap(install)
  expect(startUpdate).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(700)
  tap(install)
  expect(startUpdate).toHaveBeenCalledOnce()
})
