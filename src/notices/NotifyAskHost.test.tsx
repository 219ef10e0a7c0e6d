import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { requestNotifyAsk } from '@/ui/device/notifyAsk'
import { NotifyAskHost } from './NotifyAskHost'

const rule = vi.hoisted(() => ({ isRight: false }))
vi.mock('@/study/shared/notifications', () => ({ shouldAskNotifications: async () => rule.isRight }))
vi.mock('@/study/timer/notify/NotifyAskSheet', () => ({
  NotifyAskSheet: ({ open, moment }: { open: boolean; moment: string }) => (open ? moment : 'closed'),
}))

test('the permission is offered at the first right moment', async () => {
  const { container } = render(<NotifyAskHost />)
  await act(async () => requestNotifyAsk('round'))
  expect(container.textContent).toBe('closed')
  rule.isRight = true
  await act(async () => requestNotifyAsk('focus'))
  await act(async () => requestNotifyAsk('quiz'))
  expect(container.textContent).toBe('focus')
})
