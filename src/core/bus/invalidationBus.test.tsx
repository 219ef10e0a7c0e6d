import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { notifyLocalChange, notifyServerChange, setSectionChangeHandler } from './invalidationBus'
import { usePulseMutation } from './usePulseMutation'

const delivered: [string, string[]][] = []
const install = () => setSectionChangeHandler((sections, source) => delivered.push([source, [...sections]]))

let otherWindow: BroadcastChannel
const received: unknown[] = []

beforeEach(() => {
  delivered.length = 0
  received.length = 0
  otherWindow = new BroadcastChannel('velmor-sync')
  otherWindow.onmessage = ({ data }) => received.push(data)
})
afterEach(() => otherWindow.close())

test('changes of one turn arrive together, once for each source, and only our own are passed on', async () => {
  // This change is recorded before a handler is installed, and must still be delivered.
  notifyLocalChange('wallet')
  await Promise.resolve()
  const remove = install()
  notifyServerChange(['wallet'])
  notifyLocalChange('afarin', 'wallet')
  notifyLocalChange()
  expect(delivered).toEqual([])
  await Promise.resolve()
  expect(delivered).toEqual([
    ['local', ['wallet', 'afarin']],
    ['server', ['wallet']],
  ])
  await vi.waitFor(() => expect(received).toEqual([['wallet', 'afarin']]))
  remove()
})

test('of what another window says, only known sections count, and nothing echoes', async () => {
  const removeEarlier = install()
  const remove = install()
  removeEarlier()
  for (const message of ['study', ['nonsense'], ['nonsense', 'study']]) otherWindow.postMessage(message)
  await vi.waitFor(() => expect(delivered).toEqual([['tab', ['study']]]))
  await new Promise(resolve => setTimeout(resolve, 20))
  expect([delivered.length, received.length]).toEqual([1, 0])
  remove()
})

test('a mutation announces what it touched, once the caller has dealt with its success', async () => {
  const remove = install()
  const client = new QueryClient()
  const onSuccess = vi.fn(async () => expect(delivered).toEqual([]))
  const { result } = renderHook(
    () =>
      usePulseMutation({
        mutationFn: async (book: string) => book.length,
        onSuccess,
        affects: (length, book) => (length === book.length ? ['shelf', 'reading'] : []),
      }),
    { wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider> },
  )
  await result.current.mutateAsync('physics')
  expect(onSuccess).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(delivered).toEqual([['local', ['shelf', 'reading']]]))
  remove()
})
