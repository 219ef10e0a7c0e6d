import { QueryClient } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'

const calls = vi.hoisted(() => [] as string[])
const note = vi.hoisted(() => (name: string) => async () => void calls.push(name))
vi.mock('@/books/store/shelf', () => ({ pullShelf: note('shelf') }))
vi.mock('@/books/store/readingSync', () => ({ syncReading: note('reading') }))
vi.mock('@/guides/guideStore', () => ({ fetchGuide: note('guide') }))
vi.mock('@/notices/news/newsStore', () => ({ fetchAnnouncement: note('news') }))
vi.mock('@/economy/walletQuery', () => ({ invalidateWallet: note('wallet') }))
vi.mock('@/economy/inviteQuery', () => ({ invalidateInviteNews: note('invites') }))
vi.mock('@/study/data/sync/studyEngine', () => ({ syncStudyNow: note('study') }))

const { handleSectionChanges } = await import('./pulseHandlers')

test.each([
  ['local', ['wallet', 'study']],
  ['tab', ['wallet', 'shelf', 'reading', 'study', 'guide', 'news']],
  ['server', ['wallet', 'invites', 'shelf', 'reading', 'study', 'guide', 'news']],
] as const)('what a change from "%s" fetches', (source, expected) => {
  calls.length = 0
  handleSectionChanges(new QueryClient())(new Set(['wallet', 'shelf', 'reading', 'study', 'guide']), source)
  expect(calls).toEqual(expected)
})
