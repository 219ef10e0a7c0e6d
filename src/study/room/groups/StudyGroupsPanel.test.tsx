/*
 * Checks that a slow answer about one group doesn't disturb the settings sheet of another that was
 * opened meanwhile. The fake server answers reads at once but holds back the request under test
 * until the test releases it. In between, the first sheet is closed and the second opened.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { showToast } from '@/ui/toast/toast'
import { useCrowdTab } from '../screen/useCrowdTab'
import { StudyGroupsPanel } from './StudyGroupsPanel'

const server_time = '2026-01-01T10:00:00Z'
/**
 * The name equals the id, so one word finds the chip, the heading, the dialog and the request's
 * path.
 */
const groupOf = (id: string) => ({
  ...{ id, name: id, emoji: '📚', is_owner: true, invite_code: 'AAAA1111', link: 'https://x.test' },
  goal: { hours: 10, week_start: server_time, ends_at: server_time },
  streak: {},
})
const replyOf = (id: string) => ({ body: { group: groupOf(id), board: { server_time, items: [] } } })

const Panel = () => <StudyGroupsPanel crowd={useCrowdTab()} visible now={0} />
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }))

/**
 * Matches the end of the chip's name, because the emoji comes before it.
 */
async function openSettings(id: string) {
  await press(new RegExp(`${id}$`))
  await screen.findByRole('heading', { name: id })
  await press('اعضا و تنظیمات گروه')
  return screen.findByRole('dialog', { name: `📚 ${id}` })
}

test.each([
  { method: 'POST', taps: ['لینک تازه'] },
  { method: 'DELETE', taps: ['پاک کردن گروه', 'آره، گروه برای همه پاک بشه'] },
])('a late answer about one group leaves the settings of another open: $method', async ({ method, taps }) => {
  const groups = ['first', 'physics', 'biology']
  // Replaced once the held request arrives; calling it then sends the reply.
  let answer = () => {}
  fakeServer(call => {
    if (call.method !== method) {
      const id = groups.find(id => call.path.endsWith(id))
      return id ? replyOf(id) : { body: { items: groups.map(groupOf) } }
    }
    return new Promise(resolve => {
      answer = () => resolve(replyOf('physics'))
    })
  })
  render(
    <QueryClientProvider client={new QueryClient()}>
      <SheetHost>
        <Panel />
      </SheetHost>
    </QueryClientProvider>,
  )
  fireEvent.click(await screen.findByRole('tab', { name: /گروه‌های من/ }))
  const sheet = await openSettings('physics')
  for (const tap of taps) await press(tap)
  await press('بستن')
  // Waits until the first sheet has left the page, so that the dialog found next is surely the
  // second.
  await waitFor(() => expect(sheet.isConnected).toBe(false))
  const other = await openSettings('biology')
  // The success message is the sign that the late answer was handled. Without waiting for it, the
  // checks below could pass too early.
  const tell = vi.spyOn(showToast, 'success').mockReturnValue('')
  answer()
  await act(() => vi.waitFor(() => expect(tell).toHaveBeenCalled()))
  // Compares the element itself: a sheet that was closed and opened again would fail, even with
  // the same title.
  expect(screen.getByRole('dialog', { name: '📚 biology' })).toBe(other)
  // It is also the group that the room shows behind them.
  expect(screen.getByRole('heading', { name: 'biology', hidden: true })).toBeTruthy()
})
