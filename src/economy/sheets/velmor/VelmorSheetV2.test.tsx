import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { walletSchema } from '../../economyRecords'
import { walletQuery } from '../../walletQuery'
import { VelmorSheetV2 } from './VelmorSheetV2'

afterEach(() => vi.unstubAllGlobals())

test('a balance that never came is not shown as an empty one', async () => {
  fakeServer(() => ({ status: 503 }))
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  render(
    <QueryClientProvider client={client}>
      <VelmorSheetV2 onInvite={() => {}} />
    </QueryClientProvider>,
  )
  expect(screen.queryByText('ولمور داری')).toBeNull()
  client.setQueryData(walletQuery.queryKey, walletSchema.parse({ reserve: 40, server_time: '2027-01-05T10:00:00Z' }))
  await screen.findByText('ولمور داری')
})
