import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import { fakeServer } from '@/core/testPage'
import { hourMs } from '@/core/time/durations'
import { adoptAfarinBalance, useAfarinBalance, usePointsStore } from './afarinBalance'
import { useAfarinQuery } from './afarinQuery'
import { useEconomyConfig, useFreeAllowance } from './economyConfig'
import { type ShopCatalog, walletSchema } from './economyRecords'
import { useShopPurchase, useStudyShop } from './studyShop'
import { deductWalletLocally, useWalletQuery, walletQuery } from './walletQuery'
import { useWalletSummary } from './walletSummary'

const server_time = '2027-01-05T10:00:00Z'
const walletOf = (more: object) => walletSchema.parse({ server_time, ...more })
const economy = {
  free: { cap: 60, step: 10, interval_seconds: 14_400 },
  conversion: { afarin_per_velmor: 10, weekly_cap: 50 },
  invite: { inviter_velmor: 50, invitee_velmor: 50 },
  afarin_daily_cap: 150,
}

let client: QueryClient
const wrapper = ({ children }: { children: ReactNode }) => createElement(QueryClientProvider, { client }, children)

beforeEach(() => {
  localStorage.clear()
  usePointsStore.setState({ balance: 0, sentAt: 0 })
  client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
})
afterEach(() => {
  client.clear()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('of answers in any order, the one to the latest request tells the afarin balance', () => {
  const now = Date.now()
  const adopt = (balance: unknown, sentAt: number) => {
    adoptAfarinBalance(balance as number, sentAt)
    return usePointsStore.getState().balance
  }
  expect(adopt(60, now - 900)).toBe(60)
  expect(adopt(50, now - 1000)).toBe(60)
  expect(adopt(70, now - 900)).toBe(70)
  expect(adopt(12.9, now - 800)).toBe(12)
  expect([adopt('90', now), adopt(null, now), adopt(Number.NaN, now)]).toEqual([12, 12, 12])
  expect(adopt(-5, now - 700)).toBe(0)
  // The device's clock was an hour ahead.
  expect(adopt(30, now + hourMs)).toBe(30)
  expect(adopt(40, now - 5000)).toBe(40)
  expect(JSON.parse(localStorage.getItem('study-points:v2')!).state).toEqual({ balance: 40, sentAt: now - 5000 })
})

test('without a network, the last known balances stand, and are not stored again', async () => {
  const stored = JSON.stringify({ free: 20, reserve: 100, server_time, from: 'the last start' })
  localStorage.setItem('velmor-wallet:v1', stored)
  localStorage.setItem('velmor-economy:v1', JSON.stringify({ ...economy, settings: { 'velmor.welcome_gift': '80' } }))
  fakeServer(() => undefined)
  const { result } = renderHook(
    () => ({ query: useWalletQuery(), wallet: useWalletSummary(), ...useEconomyConfig(), gift: useFreeAllowance() }),
    { wrapper },
  )
  expect(result.current).toMatchObject({
    wallet: { total: 120, load: 'ready' },
    known: true,
    gift: { welcomeGift: 50 },
  })
  await waitFor(() => expect(result.current.query.isError).toBe(true))
  expect(result.current.wallet).toMatchObject({ total: 120, load: 'ready' })
  expect(localStorage.getItem('velmor-wallet:v1')).toBe(stored)
})

test('a wallet that cannot be read is offline, and stored nonsense is no wallet', async () => {
  localStorage.setItem('velmor-wallet:v1', '{"free":"many"}')
  fakeServer(() => undefined)
  const { result } = renderHook(useWalletSummary, { wrapper })
  expect(result.current).toMatchObject({ isSample: true, load: 'loading' })
  await waitFor(() => expect(result.current.load).toBe('offline'))
})

test('a charge is taken at once, from free velmor first, and settled by the server a moment later', async () => {
  vi.useFakeTimers({ now: 5_000_000 })
  const changed = vi.fn()
  const stop = setSectionChangeHandler(sections => changed([...sections]))
  const { queryKey } = walletQuery
  const spend = (amount: number) => {
    client.setQueryData(queryKey, walletOf({ free: 20, reserve: 100, total: 120, held: 5, available: 115 }), {
      updatedAt: 4_000_000,
    })
    deductWalletLocally(client, amount)
    const { free, reserve, total, available } = client.getQueryData(queryKey)!
    return [free, reserve, total, available]
  }
  expect(spend(25)).toEqual([0, 95, 95, 90])
  expect(client.getQueryState(queryKey)?.dataUpdatedAt).toBe(4_000_000)
  expect(spend(500)).toEqual([0, 0, 0, 0])
  await vi.advanceTimersByTimeAsync(1599)
  expect(changed).not.toHaveBeenCalled()
  expect(spend(0.7)).toEqual([20, 100, 120, 115])
  await vi.advanceTimersByTimeAsync(0)
  expect(changed.mock.calls).toEqual([[['wallet']]])
  await vi.advanceTimersByTimeAsync(1)
  expect(changed).toHaveBeenCalledTimes(3)
  stop()
})

test('a wallet read before a charge does not bring the old balance back', async () => {
  let answer = (_: object) => {}
  fakeServer(() => new Promise(resolve => (answer = body => resolve({ body }))))
  client.setQueryData(walletQuery.queryKey, walletOf({ free: 20 }), { updatedAt: 1 })
  const { result } = renderHook(useWalletSummary, { wrapper })
  act(() => deductWalletLocally(client, 10))
  await waitFor(() => expect(result.current.total).toBe(10))
  answer(walletOf({ free: 20 }))
  await act(() => new Promise(resolve => setTimeout(resolve, 20)))
  expect(result.current.total).toBe(10)
})

test('a purchase is not undone by afarin balances asked for before it', async () => {
  const catalog = (balance: number, owned: boolean): ShopCatalog => ({
    balance,
    items: [
      { id: 'lamp', kind: 'look', price: 30, owned },
      { id: 'mug', kind: 'look', price: 80, owned: false },
    ],
  })
  let answerLate = () => {}
  fakeServer(({ path, method }) => {
    if (path.endsWith('/wallet')) {
      return new Promise(resolve => (answerLate = () => resolve({ body: walletOf({ afarin: 100 }) })))
    }
    if (path.endsWith('/afarin')) {
      return {
        body: { balance: 100, conversion: { rate: 1, weekly_cap: 0, used_this_week: 0, remaining: 0, resets_at: '' } },
      }
    }
    return { body: method === 'POST' ? catalog(70, true) : catalog(100, false) }
  })
  const { result } = renderHook(
    () => ({
      wallet: useWalletQuery(),
      afarin: useAfarinQuery(),
      shop: useStudyShop(),
      purchase: useShopPurchase(),
      balance: useAfarinBalance(),
    }),
    { wrapper },
  )
  await waitFor(() => expect(result.current).toMatchObject({ balance: 100, shop: { isSuccess: true } }))
  await new Promise(resolve => setTimeout(resolve, 2))
  await act(() => result.current.purchase.mutateAsync(['lamp']))
  expect(result.current.balance).toBe(70)
  await waitFor(() => expect(result.current.shop.owned).toEqual(new Set(['lamp'])))
  answerLate()
  await waitFor(() => expect(result.current.wallet.data?.afarin).toBe(100))
  expect(result.current.balance).toBe(70)
})
