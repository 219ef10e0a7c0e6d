import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { MotionGlobalConfig } from 'motion/react'
import { afterEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { invalidateMemory } from '../data/memoryQueries'
import { KnowMeCards } from './KnowMeCards'

vi.mock('@/core/flags/useFeatureFlag', () => ({ useFeatureFlag: () => true }))

MotionGlobalConfig.skipAnimations = true

afterEach(() => void vi.unstubAllGlobals())

test('a question that was answered elsewhere is not asked, and the next one stays once the student has begun', async () => {
  let open = ['goal', 'hours', 'subject']
  const cardOf = (dimension: string) => ({ dimension, question: dimension, options: [{ id: 'a', label: 'option' }] })
  fakeServer(({ method }) => ({ body: method === 'GET' ? { cards: open.map(cardOf) } : {} }))
  const cache = new QueryClient()
  const show = () =>
    render(
      <QueryClientProvider client={cache}>
        <KnowMeCards place="chat" />
      </QueryClientProvider>,
    )
  const first = show()
  await screen.findByRole('region', { name: 'goal' })
  open = ['hours', 'subject']
  await invalidateMemory(cache)
  await screen.findByRole('region', { name: 'hours' })
  first.unmount()

  open = ['subject', 'deadline']
  await invalidateMemory(cache)
  show()
  expect(screen.queryByRole('region')).toBeNull()
  await screen.findByRole('region', { name: 'subject' })

  open = []
  fireEvent.click(screen.getByRole('button', { name: 'option' }))
  fireEvent.click(await screen.findByRole('button', { name: /سؤال بعدی/ }))
  await screen.findByRole('region', { name: 'deadline' })
})

test('a tap that comes with the question is not remembered as its answer', async () => {
  fakeServer(() => ({
    body: { cards: [{ dimension: 'goal', options: [{ id: 'a', label: 'option' }] }] },
  }))
  fireEvent.pointerDown(document.body)
  render(
    <QueryClientProvider client={new QueryClient()}>
      <KnowMeCards place="chat" />
    </QueryClientProvider>,
  )
  const option = await screen.findByRole('button', { name: 'option' })
  fireEvent.click(option, { detail: 1 })
  expect(option.getAttribute('aria-pressed')).toBe('false')
})
