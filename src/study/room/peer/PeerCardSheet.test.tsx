/*
 * Checks the person's card as a student meets it, by rendering the whole sheet against a fake
 * server that answers by path. The tests cover changing from one person to another, the wording
 * for each activity, somebody who has left, and reports or hides that fail. Several hold an answer
 * back or queue answers, so that they can look at the screen between request and reply. `Room`
 * supplies the query client and the sheet host that the card needs.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defaultAvatar } from '@/avatar/data/avatar'
import { fakeServer } from '@/core/testPage'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { showToast } from '@/ui/toast/toast'
import { PeerCardSheet } from './PeerCardSheet'
import type { PeerPreview } from './peerPreview'

let client: QueryClient
beforeEach(() => {
  // A new client for each test, since a card cached by one would otherwise be shown at once in the
  // next.
  client = new QueryClient()
})
afterEach(() => {
  client.clear()
  vi.unstubAllGlobals()
})

const personOf = (presence_id: string, first_name: string): PeerPreview => ({
  presence_id,
  first_name,
  avatar: defaultAvatar,
  activity: 'focus',
  is_self: false,
})
const [sara, ali] = [personOf('sara', 'سارا'), personOf('ali', 'علی')]
/**
 * A loaded card extends the preview, so its `presence_id` matches the person asked for; the sheet
 * discards an answer whose id differs.
 */
const cardOf = (person: PeerPreview, rank: number) => ({
  ...person,
  rank,
  here: true,
  server_time: '2026-01-01T10:00:00Z',
})

const Room = ({ target, onClose = () => {} }: { target: PeerPreview | null; onClose?: () => void }) => (
  <QueryClientProvider client={client}>
    <SheetHost>
      <PeerCardSheet target={target} onClose={onClose} onOpenFocus={() => {}} onAskFresh={() => {}} />
    </SheetHost>
  </QueryClientProvider>
)

it("never shows one person's card under another's name", async () => {
  // Replaced by the real resolver when the card of the second person is requested, which lets the
  // test decide when that answer arrives.
  let answerAli = (_: { body: unknown }) => {}
  fakeServer(({ path }) =>
    path.endsWith('sara')
      ? { body: cardOf(sara, 7) }
      : new Promise(resolve => {
          answerAli = resolve
        }),
  )
  const { rerender } = render(<Room target={sara} />)
  await screen.findByText('نفر ۷ امروز')
  // The same sheet stays mounted and only its target changes, which is the case where data of the
  // previous person could linger.
  rerender(<Room target={ali} />)
  await screen.findByRole('heading', { name: 'علی' })
  // The second card is still unanswered here. The heading has already changed, so neither the
  // first person's rank nor their cheer button may remain.
  expect(screen.queryByText('نفر ۷ امروز')).toBeNull()
  expect(screen.queryByText('به سارا انرژی بده')).toBeNull()
  answerAli({ body: cardOf(ali, 9) })
  await screen.findByText('نفر ۹ امروز')
  expect(screen.getByText('به علی انرژی بده')).toBeTruthy()
})

it.each([
  ['focus', 'الان داره می‌خونه'],
  ['break', 'داشت این رو می‌خوند'],
] as const)('says of somebody in %s what becomes of the book', async (activity, text) => {
  fakeServer(() => ({ body: { ...cardOf(sara, 7), activity, book_label: 'زیست' } }))
  render(<Room target={{ ...sara, activity }} />)
  await screen.findByText(text)
})

it('says that somebody has left, and asks no second time', async () => {
  // The 404 for the card is what marks the person as gone; other paths get a 500 so that they
  // can't be mistaken for it.
  const { calls } = fakeServer(({ path }) => ({ status: path.includes('/room/card/') ? 404 : 500 }))
  render(<Room target={ali} />)
  await waitFor(() => screen.getByText('علی الان تو اتاق نیست.'))
  expect(screen.queryByText('سر تمرکز')).toBeNull()
  // One request in all: the answer that somebody has left is final and isn't retried.
  expect(calls.filter(({ path }) => path.includes('/room/card/'))).toHaveLength(1)
})

it('a report that fails can be sent again, and closes the card once it has arrived', async () => {
  // Taken from the front, one for each report sent: the first attempt fails with 503 and the
  // second succeeds.
  const answers = [{ status: 503 }, { body: { hidden_count: 1 } }]
  const { calls } = fakeServer(({ path }) =>
    path.endsWith('/reports')
      ? answers.shift()!
      : path.includes('/room/card/')
        ? { body: cardOf(ali, 9) }
        : { status: 500 },
  )
  const onClose = vi.fn()
  render(<Room target={ali} onClose={onClose} />)
  fireEvent.click(await screen.findByRole('button', { name: 'گزارش' }))
  const reason = screen.getByRole('button', { name: 'اسم نامناسب' })
  fireEvent.click(reason)
  // One answer left means the first report has reached the server. The button being enabled again
  // then means its failure has been handled, so the check that the card is still open doesn't run
  // too early.
  await waitFor(() => expect(answers).toHaveLength(1))
  await waitFor(() => expect(reason).toHaveProperty('disabled', false))
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.click(reason)
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce())
  const report = { presence_id: 'ali', reason: 'name' }
  // Both attempts carry the same body: the failed one lost neither the person nor the reason.
  expect(calls.filter(({ path }) => path.endsWith('/reports')).map(({ body }) => body)).toEqual([report, report])
})

it('a failure to hide somebody is told even after the card was closed', async () => {
  const tell = vi.spyOn(showToast, 'error').mockReturnValue('')
  let answer = (_: { status: number }) => {}
  fakeServer(({ path }) =>
    path.endsWith('/hidden')
      ? new Promise(resolve => {
          answer = resolve
        })
      : { body: cardOf(ali, 9) },
  )
  const { unmount } = render(<Room target={ali} />)
  fireEvent.click(await screen.findByRole('button', { name: 'پنهانش کن' }))
  // The request has to be under way before the card is unmounted, and fail only afterwards;
  // otherwise the test wouldn't cover a late answer.
  await waitFor(() => expect(client.isMutating()).toBe(1))
  unmount()
  answer({ status: 503 })
  await waitFor(() => expect(tell).toHaveBeenCalledWith('ذخیره نشد؛ دوباره امتحان کن.'))
})
