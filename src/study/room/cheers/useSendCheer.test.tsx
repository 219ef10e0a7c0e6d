/*
 * Runs useSendCheer against a fake server and a real query client, then reads the cache and the
 * points store to see what an answer or a failure changed. Before each test the cache is filled
 * with one person's card and two boards that list her, in the two shapes that cheeredBoard
 * handles. The send helper mounts the hook, sends one cheer and waits for the mutation to settle;
 * the tests differ mainly in what the server answers.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { usePointsStore } from '@/economy/afarinBalance'
import { showToast } from '@/ui/toast/toast'
import { type StudyBoard, studyBoardSchema } from '../../data/records/room'
import type { CheerKind } from '../data/cheers'
import { type RoomCard, roomCardSchema } from '../data/roomCard'
import { boardQueryKey, roomCardQueryKey } from '../data/roomQueries'
import { useSendCheer } from './useSendCheer'

const server_time = '2026-01-01T10:00:00Z'
const boardOf = (...ids: string[]) =>
  studyBoardSchema.parse({
    server_time,
    items: ids.map((presence_id, index) => ({ presence_id, first_name: 'x', rank: index + 1, cheers: { fire: 1 } })),
  })
/**
 * Both keys begin with boardQueryKey, and that prefix is how useSendCheer finds every cached
 * board.
 */
const [topKey, aroundKey] = [
  [...boardQueryKey, 'top'],
  [...boardQueryKey, 'around', 30],
]
let client: QueryClient

// The client is new for each test, but the points store is shared by the module and has to be set
// back to 100.
beforeEach(() => {
  client = new QueryClient()
  const card = { presence_id: 'sara', first_name: 'سارا', can_cheer: true, can_special: true, server_time }
  // The fixed age of 5 lets a test tell whether an update kept dataUpdatedAt or reset it to the
  // present.
  client.setQueryData(roomCardQueryKey('sara'), roomCardSchema.parse(card), { updatedAt: 5 })
  client.setQueryData(topKey, { pages: [boardOf('ali', 'sara'), boardOf('reza')], pageParams: [0, 30] })
  client.setQueryData(aroundKey, boardOf('sara', 'mina'))
  usePointsStore.setState({ balance: 100, sentAt: 1 })
})
afterEach(() => {
  client.clear()
  vi.unstubAllGlobals()
})

async function send(kind: CheerKind) {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useSendCheer(readCard()), { wrapper })
  act(() => result.current.mutate(kind))
  await waitFor(() => expect(result.current.isPending).toBe(false))
}
const readCard = () => client.getQueryData<RoomCard>(roomCardQueryKey('sara'))!
const readTop = () => client.getQueryData<{ pages: StudyBoard[] }>(topKey)!.pages
const readAround = () => client.getQueryData<StudyBoard>(aroundKey)!

it('one answer updates the card, every copy on the boards and the balance', async () => {
  // The server's 3 brain cheers differ from what the boards can know. The card takes the answer's
  // counts whole, while each board row adds 1 to its own, so brain becomes 3 on the card and 1 on
  // the boards.
  fakeServer(async () => ({ body: { kind: 'brain', cheers: { fire: 1, brain: 3 }, price: 30, afarin_balance: 70 } }))
  const [, second] = readTop()
  await send('brain')
  expect(readCard()).toMatchObject({ cheers: { fire: 1, brain: 3 }, my_specials: ['brain'], can_cheer: true })
  // The minutes left of her round are counted from then.
  expect(client.getQueryState(roomCardQueryKey('sara'))!.dataUpdatedAt).toBe(5)
  expect(readTop()[0]!.items.map(item => item.cheers)).toEqual([{ fire: 1 }, { fire: 1, brain: 1 }])
  // A page without the person must remain the same object, or its rows would be drawn again for
  // nothing.
  expect(readTop()[1]).toBe(second)
  expect(readAround().items.map(item => item.cheers)).toEqual([{ fire: 1, brain: 1 }, { fire: 1 }])
  expect(usePointsStore.getState().balance).toBe(70)
})

it("a free cheer uses up today's", async () => {
  // The answer has no price and no balance, as a free cheer costs nothing; the store must stay at
  // 100.
  fakeServer(async () => ({ body: { kind: 'fire', cheers: { fire: 2 } } }))
  await send('fire')
  expect(readCard()).toMatchObject({ my_cheer: 'fire', can_cheer: false, my_specials: [] })
  expect(readTop()[0]!.items[1]!.cheers).toEqual({ fire: 2 })
  expect(usePointsStore.getState().balance).toBe(100)
})

it('after a failure everything stays as it was, and the card is out of date', async () => {
  // Each request fails, a refetch of the card included, so the hook can only mark the cached card
  // as out of date.
  fakeServer(async () => ({ status: 500 }))
  const before = [readCard(), readTop(), readAround()]
  await send('crown')
  expect([readCard(), readTop(), readAround()]).toEqual(before)
  expect(usePointsStore.getState().balance).toBe(100)
  // Nothing observes the card's query in this test, so the invalidation starts no fetch and the
  // flag can still be read.
  expect(client.getQueryState(roomCardQueryKey('sara'))!.isInvalidated).toBe(true)
})

it('a cheer to somebody who has left says so', async () => {
  const toast = vi.spyOn(showToast, 'error').mockReturnValue('')
  fakeServer(async () => ({ status: 404 }))
  await send('fire')
  expect(toast).toHaveBeenCalledWith('سارا الان تو اتاق نیست.')
  toast.mockRestore()
})

it.each([
  { my_specials: ['crown'], told: 0 },
  { my_specials: [], told: 1 },
])(
  'a cheer whose answer is lost has failed only if the card has no trace of it: $my_specials',
  async ({ my_specials, told }) => {
    const toast = vi.spyOn(showToast, 'error').mockReturnValue('')
    // Only a GET is answered, with the card as the server now knows it; the POST gets no answer.
    // With crown in my_specials the cheer counts as sent and no toast appears; with an empty list
    // one does.
    fakeServer(async ({ method }) => (method === 'GET' ? { body: { ...readCard(), my_specials } } : undefined))
    await send('crown')
    expect(toast).toHaveBeenCalledTimes(told)
    // The fetched card goes into the cache in both cases, whether or not the cheer arrived.
    expect(readCard().my_specials).toEqual(my_specials)
    toast.mockRestore()
  },
)
