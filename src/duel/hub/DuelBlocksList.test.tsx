import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { DuelBlocksList } from './DuelBlocksList'

test('a list of blocked students that could not be loaded is not called empty', async () => {
  let status = 503
  fakeServer(() => ({ status, body: [{ id: 'b', firstName: 'آرش' }] }))
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  render(<DuelBlocksList />, {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await screen.findByText('این فهرست نرسید')
  expect(screen.queryByText('کسی رو نبستی.')).toBeNull()
  status = 200
  fireEvent.click(screen.getByRole('button', { name: 'دوباره' }))
  await screen.findByText('آرش')
})
