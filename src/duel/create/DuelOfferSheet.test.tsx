/*
 * Tests that the offer sheet keeps its create button disabled until the price has been loaded,
 * through a failed request and a second try that the student starts.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { toBookRecord } from '@/library/data/bookRecords'
import { makeBook } from '@/library/data/testBooks'
import { DuelOfferSheet } from './DuelOfferSheet'

test('no duel is made before its price is known, and a price that could not be loaded is asked for again', async () => {
  const list = { yourTurn: [], waiting: [], finished: [], startedToday: 1, dailyMax: 5, enabled: true, price: 10 }
  // Read anew for each request, so changing it later makes the same fake server recover.
  let status = 503
  fakeServer(({ path }) => (path.endsWith('/duels') ? { status, body: list } : undefined))
  document.body.innerHTML = '<div id="device-screen"></div>'
  // Without this, the query client would repeat the failed request by itself and hold back the
  // error that the test waits for.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const ignore = vi.fn()
  render(
    <QueryClientProvider client={client}>
      <DuelOfferSheet
        open
        opponent={null}
        book={toBookRecord(makeBook({ id: 1, slug: 'bio' }))}
        topicId={null}
        topicLabel={null}
        layer={1}
        onChangeBook={ignore}
        onClose={ignore}
        onCreated={ignore}
      />
    </QueryClientProvider>,
  )
  const create = await screen.findByRole<HTMLButtonElement>('button', { name: /بساز و شروع کن/ })
  expect(create.disabled).toBe(true)
  await screen.findByText(/چند دقیقهٔ دیگه دوباره امتحان کن/)
  // Checked again after the failure, because the end of loading alone must not enable the button.
  expect(create.disabled).toBe(true)

  status = 200
  fireEvent.click(screen.getByRole('button', { name: 'دوباره' }))
  await screen.findByText('۱۰ ولمور')
  await waitFor(() => expect(create.disabled).toBe(false))
})
