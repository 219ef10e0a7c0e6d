import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { capturePendingCodes } from '@/economy/pendingCodes'
import { openDuelsHub } from '../data/openDuels'
import { usePendingDuelCode } from './usePendingDuelCode'

test('an invitation that arrives while the duels are open is looked up at once, and only once', async () => {
  const { sent } = fakeServer(() => ({ body: { code: 'ABC234', firstName: 'آرش' } }))
  const onFound = vi.fn()
  renderHook(() => usePendingDuelCode(onFound))
  capturePendingCodes('https://app.example/?duel=abc234')
  act(openDuelsHub)
  await waitFor(() => expect(onFound).toHaveBeenCalledWith({ code: 'ABC234', firstName: 'آرش', avatar: null }))
  act(openDuelsHub)
  expect(sent().filter(call => call.endsWith('/code/ABC234'))).toHaveLength(1)
})
