/*
 * Checks that the section keeps its layout while the account's flags are unknown, by counting its
 * children before and after flags are stored. The cards themselves are mocked, as only their
 * places matter.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, render } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { setFlagScope, storeFlags } from '@/core/flags/featureFlags'
import { PlanSection } from './PlanSection'

vi.mock('./HomePlanCard', () => ({ HomePlanCard: () => 'plan' }))
vi.mock('./CounselHomeCard', () => ({ CounselHomeCard: () => 'counsel' }))
// The flags are stored under 'account' below, so that scope has to be set first.
beforeAll(() => setFlagScope('account'))

test('on a new device the cards keep their places until the flags say which there are', async () => {
  const nothing = () => {}
  const { container } = render(
    <QueryClientProvider client={new QueryClient()}>
      <PlanSection onOpenPlanner={nothing} onOpenExam={nothing} onOpenCounsel={nothing} />
    </QueryClientProvider>,
  )
  // One child is the heading, hence the minus one. At first the counsellor's place is filled
  // beside the wrapper of the plan card, which makes two. Once zerivu_modes is known to be false,
  // only the wrapper is left.
  const cards = () => container.querySelector('section')!.childElementCount - 1
  expect(cards()).toBe(2)
  act(() => storeFlags('account', { zerivu_modes: false }))
  expect(cards()).toBe(1)
})
