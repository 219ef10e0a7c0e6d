import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { useNavStack } from '@/core/nav/navStack'
import { requestNotifyAsk } from '@/ui/device/notifyAsk'
import { NotifyAskHost } from './NotifyAskHost'

const rule = vi.hoisted(() => ({ isRight: false }))
vi.mock('@/study/shared/notifications', () => ({ shouldAskNotifications: async () => rule.isRight }))
vi.mock('@/study/timer/notify/NotifyAskSheet', () => ({
  NotifyAskSheet: ({ open, moment }: { open: boolean; moment: string }) => (open ? moment : 'closed'),
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

test('the permission is offered at the first right moment, once no other sheet is open', async () => {
  const { container } = render(<NotifyAskHost />)
  await act(async () => requestNotifyAsk('round'))
  await pass(1000)
  expect(container.textContent).toBe('closed')

  rule.isRight = true
  const closeSheet = registerDrawerHistory(() => {})
  await act(async () => requestNotifyAsk('focus'))
  await act(async () => requestNotifyAsk('quiz'))
  await pass(3000)
  expect(container.textContent).toBe('closed')
  closeSheet()
  await pass(1000)
  expect(container.textContent).toBe('focus')
})

test('a round that was started before the sheets had loaded is asked about too', async () => {
  rule.isRight = true
  requestNotifyAsk('focus')
  const { container } = render(<NotifyAskHost />)
  await pass(0)
  await pass(1000)
  expect(container.textContent).toBe('focus')
})

test('after a round that ended during a duel, the permission is offered only when its page is left', async () => {
  rule.isRight = true
  const { container } = render(<NotifyAskHost />)
  act(() =>
    useNavStack.getState().initStack([
      { kind: 'tab', tab: 'home' },
      { kind: 'duel', id: 'duel' },
    ]),
  )
  await act(async () => requestNotifyAsk('round'))
  await pass(3000)
  expect(container.textContent).toBe('closed')
  act(() => useNavStack.getState().back())
  await pass(1000)
  expect(container.textContent).toBe('round')
})
