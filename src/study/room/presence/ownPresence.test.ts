import { describe, expect, it } from 'vitest'
import { defaultAvatar } from '@/avatar/data/avatar'
import { presenceListSchema } from '../../data/records/room'
import { createIdleTimer, type TimerState } from '../../data/records/timer'
import { localSelfEntry, mergePresence } from './ownPresence'

const entryOf = (timer: Partial<TimerState>) => localSelfEntry({ ...createIdleTimer(), ...timer }, defaultAvatar)

const person = (presence_id: string, is_self = false) => ({
  presence_id,
  first_name: presence_id,
  is_self,
  started_at: '',
  ends_at: '',
})
const page = (items: ReturnType<typeof person>[], total: number) =>
  presenceListSchema.parse({ items, total, server_time: '' })

describe('the student among the people in the room', () => {
  it.each<[string, Partial<TimerState>, string | undefined]>([
    ['is absent without a round', { status: 'idle', phase: 'focus', sessionId: null }, undefined],
    ['rests between two rounds', { status: 'idle', phase: 'short', sessionId: 'a' }, 'break'],
    ['focuses', { status: 'running', phase: 'focus', sessionId: 'a' }, 'focus'],
    ['paused in a break', { status: 'paused', phase: 'short', sessionId: 'a' }, 'paused'],
  ])('%s', (_, timer, activity) => {
    expect(entryOf(timer)?.activity).toBe(activity)
  })

  it('comes first and counts once, whether or not the server knows of the round', () => {
    const self = entryOf({ status: 'running', sessionId: 'a' })
    const known = mergePresence(page([person('sara'), person('me', true), person('sara')], 12), self)
    expect(known.people.map(({ presence_id }) => presence_id)).toEqual(['local-self', 'sara'])
    expect(known.total).toBe(12)
    expect(mergePresence(page([person('sara')], 12), self).total).toBe(13)
    expect(mergePresence(undefined, self)).toEqual({ people: [self], total: 1 })
  })

  it('is gone as soon as the timer is, though the server still lists them', () => {
    const left = mergePresence(page([person('me', true), person('sara')], 12), null)
    expect([left.people.length, left.total]).toEqual([1, 11])
  })
})
