import { renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/ui/toast/toast'
import { groupListSchema } from '../data/groups'
import { forgetGroup, useLostGroups } from './useLostGroups'

const groupsOf = (...ids: string[]) =>
  groupListSchema.parse({
    items: ids.map(id => ({ id, name: id, emoji: '', invite_code: '', link: '', goal: goalless, streak: {} })),
  }).items
const goalless = { hours: 10, week_start: '', ends_at: '' }
const toast = vi.spyOn(showToast, 'info').mockReturnValue('')
const told = () => toast.mock.calls.map(([text]) => text)

beforeEach(() => {
  localStorage.clear()
  toast.mockClear()
})

test('a group that was lost while the room was closed is told once, and one that was left is not', () => {
  const room = renderHook(({ groups }) => useLostGroups(groups, 1), {
    initialProps: { groups: groupsOf('a', 'b', 'c') },
  })
  room.unmount()
  forgetGroup('b')
  const next = renderHook(({ groups }) => useLostGroups(groups, 2), {
    initialProps: { groups: undefined as ReturnType<typeof groupsOf> | undefined },
  })
  expect(told()).toEqual([])
  next.rerender({ groups: groupsOf('c') })
  next.rerender({ groups: groupsOf('c') })
  expect(told()).toEqual(['دیگه تو گروه «a» نیستی.'])
})

test('a group that was joined in another window is not lost', () => {
  const room = renderHook(({ groups, at }) => useLostGroups(groups, at), {
    initialProps: { groups: groupsOf('a', 'b'), at: 2 },
  })
  room.rerender({ groups: groupsOf('a'), at: 1 })
  expect(told()).toEqual([])
  room.rerender({ groups: groupsOf('a'), at: 3 })
  expect(told()).toEqual(['دیگه تو گروه «b» نیستی.'])
})
