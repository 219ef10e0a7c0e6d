/*
 * Checks what the settings do when the answer to a change is lost. In each case the fake server
 * leaves the changing call unanswered, and the component has to learn from a second fetch whether
 * the change took effect. The tests look at the callbacks to the parent and at the toasts, since a
 * change that worked must not be reported as a failure.
 */
import { fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { showToast } from '@/ui/toast/toast'
import { groupReplySchema } from '../../data/groups'
import { useLostGroups } from '../useLostGroups'
import { GroupSettingsBody } from './GroupSettingsBody'

const server_time = '2026-01-01T10:00:00Z'
/**
 * An owner's group with an empty board. The code and the goal can vary because the tests use them
 * to tell the old state from the new one.
 */
const replyWith = (invite_code: string, hours = 10) =>
  groupReplySchema.parse({
    group: {
      ...{ id: 'g', name: 'زیستی‌ها', emoji: '📚', is_owner: true, invite_code, link: 'https://x.test' },
      goal: { hours, week_start: server_time, ends_at: server_time },
      streak: {},
    },
    board: { server_time, items: [] },
  })

const toast = vi.spyOn(showToast, 'error').mockReturnValue('')
// The spy is shared by all tests, and some of them count its calls.
beforeEach(() => toast.mockClear())

function openSettings(detail = replyWith('AAAA1111')) {
  const given = { onClose: vi.fn(), onChanged: vi.fn(), onGone: vi.fn() }
  render(<GroupSettingsBody detail={detail} emojis={[]} presets={[10, 30]} rewards={[]} {...given} />)
  return given
}
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

// The sheet opens with AAAA1111. Finding BBBB2222 proves that the renewal worked; finding the old
// code means one failure toast.
test.each([
  { code: 'BBBB2222', failures: 0 },
  { code: 'AAAA1111', failures: 1 },
])('when the answer to a renewal is lost, the sheet gets the code that works: $code', async ({ code, failures }) => {
  // Only the fetch is answered. Returning undefined stands for an answer that never arrives.
  fakeServer(({ method }) => (method === 'GET' ? { body: replyWith(code) } : undefined))
  const { onChanged } = openSettings()
  press('لینک تازه')
  await waitFor(() => expect(onChanged).toHaveBeenCalled())
  expect(onChanged.mock.calls[0]![0].group.invite_code).toBe(code)
  // The button is enabled again only when the recovery is over, so the toasts are counted after
  // that.
  await waitFor(() => expect(screen.getByRole('button', { name: 'لینک تازه' })).toHaveProperty('disabled', false))
  expect(toast).toHaveBeenCalledTimes(failures)
})

// The group starts with 10 hours and 30 is picked. A server that still says 10 has not taken the
// change.
test.each([
  { hours: 30, failures: 0 },
  { hours: 10, failures: 1 },
])('when the answer to a new goal is lost, the sheet gets the goal that the group has: $hours', async given => {
  fakeServer(({ method }) => (method === 'GET' ? { body: replyWith('AAAA1111', given.hours) } : undefined))
  const { onChanged } = openSettings()
  fireEvent.click(screen.getByRole('radio', { name: /۳۰/ }))
  await waitFor(() => expect(onChanged).toHaveBeenCalled())
  expect(onChanged.mock.calls[0]![0].group.goal.hours).toBe(given.hours)
  expect(toast).toHaveBeenCalledTimes(given.failures)
})

test('a group that was left without an answer is gone, and that is no failure', async () => {
  // A 404 on the fetch after the lost answer shows that the group no longer exists for this
  // student.
  fakeServer(({ method }) => (method === 'GET' ? { status: 404 } : undefined))
  const { onGone } = openSettings()
  press('ترک گروه')
  press('آره، از گروه بیام بیرون')
  await waitFor(() => expect(onGone).toHaveBeenCalledWith('g'))
  expect(toast).not.toHaveBeenCalled()
})

test('a member who could not leave still hears when the owner removes them', async () => {
  // Nothing is answered here, not even the fetch, so the outcome stays unknown and the group has
  // to be remembered again.
  fakeServer(() => undefined)
  const detail = replyWith('AAAA1111')
  openSettings({ ...detail, group: { ...detail.group, is_owner: false } })
  press('ترک گروه')
  press('آره، از گروه بیام بیرون')
  await waitFor(() => expect(toast).toHaveBeenCalled())
  const news = vi.spyOn(showToast, 'info').mockReturnValue('')
  fakeServer(() => ({ status: 404 }))
  // The list is empty and the server now answers 404, so the remembered group is reported once as
  // lost.
  renderHook(() => useLostGroups([]))
  await waitFor(() => expect(news).toHaveBeenCalledExactlyOnceWith('دیگه تو گروه «زیستی‌ها» نیستی.'))
})
