import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useCreateGroup } from './useCreateGroup'

const goal = { hours: 10, week_start: '2026-12-26', ends_at: '2026-12-29T22:00:00Z' }

test('a group whose answer was lost is not founded a second time', async () => {
  const groups: object[] = []
  const { sent } = fakeServer(({ method, path, body }) => {
    const group = { id: 'g', invite_code: 'K7M2Q9XA', link: '', is_owner: true, goal, streak: {}, ...(body as object) }
    if (method === 'GET') return { body: { items: groups } }
    groups.push(group)
    return path.endsWith('/groups') ? undefined : { body: { group, board: { server_time: '' } } }
  })
  const client = new QueryClient()
  const { result } = renderHook(useCreateGroup, {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await expect(result.current('زیست', '🌱')).rejects.toThrow()
  expect(await result.current('زیست ۲', '🚀')).toMatchObject({ group: { name: 'زیست ۲', emoji: '🚀' } })
  expect(sent().map(call => call.replace('/api/v1/study/', ''))).toEqual([
    'POST groups',
    'GET groups',
    'PATCH groups/g',
  ])
})
