/*
 * Runs the hook against a fake server whose answer for a group depends on the shared `joined`
 * list, and reads the outcome from the spied toast. A test fills the device's stored names by
 * rendering a room or calling rememberGroup, then sets `joined` and renders again. beforeEach
 * clears the storage, the toast's calls and the answer count but not `joined`, so a test has to
 * set that before its first request goes out.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { showToast } from '@/ui/toast/toast'
import { groupListSchema, groupReplySchema } from '../data/groups'
import { forgetGroup, rememberGroup, useLostGroups } from './useLostGroups'

const server_time = '2026-01-01T10:00:00Z'
const goal = { hours: 10, week_start: '', ends_at: server_time }
const groupOf = (id: string) => ({ id, name: id, emoji: '', invite_code: '', link: '', goal, streak: {} })
/**
 * Only the id 'own' is owned, so the hook stores null for it and its absence is no news.
 */
const groupsOf = (...ids: string[]) =>
  groupListSchema.parse({ items: ids.map(id => ({ ...groupOf(id), is_owner: id === 'own' })) }).items
const toast = vi.spyOn(showToast, 'info').mockReturnValue('')
const told = () => toast.mock.calls.map(([text]) => text)

/** The groups that the student is in, as the server has it now. */
let joined: string[]
let answers: number
beforeEach(() => {
  localStorage.clear()
  toast.mockClear()
  answers = 0
  fakeServer(({ path }) => {
    answers++
    const id = path.split('/').at(-1)!
    return joined.includes(id)
      ? { body: groupReplySchema.parse({ group: groupOf(id), board: { server_time, items: [] } }) }
      : { status: 404 }
  })
})

const openRoom = (...ids: string[]) =>
  renderHook(({ groups }) => useLostGroups(groups), { initialProps: { groups: groupsOf(...ids) } })

test('a group that was lost while the room was closed is told once, and none that the student has ended', async () => {
  openRoom('lost', 'left', 'own').unmount()
  forgetGroup('left')
  joined = []
  // Two windows hear of it.
  openRoom()
  const room = openRoom()
  // Only 'lost' still has a stored name, so both answers are for it. The name is read again after
  // the answer, which keeps the slower window from telling a second time.
  await waitFor(() => expect(answers).toBe(2))
  await waitFor(() => expect(told()).toEqual(['دیگه تو گروه «lost» نیستی.']))
  // One of them still had the old list.
  room.rerender({ groups: groupsOf('lost', 'left') })
  // Both names are null by now, so the old list didn't bring them back and the empty one finds
  // nothing missing.
  room.rerender({ groups: groupsOf() })
  await new Promise(resolve => setTimeout(resolve))
  expect([answers, told().length]).toEqual([2, 1])
})

test('a group that another window has just joined is missing from an old list, but not lost', async () => {
  const [group] = groupsOf('new')
  forgetGroup('new')
  rememberGroup(group!)
  joined = ['new']
  const room = openRoom()
  await waitFor(() => expect(answers).toBe(1))
  // An answer is counted before the hook has dealt with it, so a toast that must not come gets
  // some time to show up.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(told()).toEqual([])
  joined = []
  // groupsOf makes a new array, which is what runs the effect again although the list is still
  // empty.
  room.rerender({ groups: groupsOf() })
  await waitFor(() => expect(told()).toEqual(['دیگه تو گروه «new» نیستی.']))
})
