/*
 * Checks that a second try at founding a group finds the one from a first try whose answer was
 * lost. The fake server keeps the group but drops that answer, and the list of sent calls shows
 * whether the next try renamed it or founded another.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useCreateGroup } from './useCreateGroup'

const goal = { hours: 10, week_start: '2026-12-26', ends_at: '2026-12-29T22:00:00Z' }

const openForm = () =>
  renderHook(useCreateGroup, {
    // Each form starts with an empty cache, so what a new form knows of earlier tries comes from
    // the local store.
    wrapper: ({ children }) => <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>,
  }).result.current

test.each([
  { next: 'زیست ۲', isNewForm: false, calls: ['GET groups', 'PATCH groups/1'] },
  { next: 'زیست', isNewForm: true, calls: ['GET groups', 'PATCH groups/1'] },
  { next: 'شیمی', isNewForm: true, calls: ['POST groups'] },
])('a group whose answer was lost is not founded a second time: %o', async ({ next, isNewForm, calls }) => {
  localStorage.clear()
  const groups: object[] = []
  const { sent } = fakeServer(({ method, path, body }) => {
    const id = String(groups.length + 1)
    // The body is spread last, so the sent name and emoji end up in the answer.
    const group = { id, invite_code: 'K7M2Q9XA', link: '', is_owner: true, goal, streak: {}, ...(body as object) }
    if (method === 'GET') return { body: { items: groups } }
    if (method === 'POST') groups.push(group)
    // Only the first founding goes unanswered: a second one makes the length 2, and a rename has a
    // longer path.
    const isLost = path.endsWith('/groups') && groups.length === 1
    return isLost ? undefined : { body: { group, board: { server_time: '' } } }
  })
  const create = openForm()
  await expect(create('زیست', '🌱')).rejects.toThrow()
  // A new form has no tries of its own, so only an equal name leads it to the lost group. The
  // third case has another name and founds a new group without fetching the list.
  const createAgain = isNewForm ? openForm() : create
  expect(await createAgain(next, '🚀')).toMatchObject({ group: { name: next, emoji: '🚀' } })
  expect(sent().map(call => call.replace('/api/v1/study/', ''))).toEqual(['POST groups', ...calls])
})
