import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { ComposerBox } from '../../../composer/useComposerBox'
import type { ZerivuAsk } from '../../../entry/tutorProps'
import { useModeStore } from '../../../settings/tutorSettings'
import { useTutorAsks } from './useTutorAsks'

type Host = Parameters<typeof useTutorAsks>[0]

const calls: unknown[] = []
const note = (name: string) => (value?: unknown) => void calls.push(value === undefined ? name : [name, value])
const box = { prepare: note('text'), setScope: note('scope') } as unknown as ComposerBox
const host: Host = {
  open: true,
  isReady: true,
  ask: null,
  onAskTaken: note('taken'),
  modes: true,
  busy: false,
  isBeingAnswered: () => false,
  needsBook: false,
  box,
  send: note('send') as Host['send'],
  startNew: note('new'),
}
const counsel: ZerivuAsk = { text: 'برنامه بچین', mode: 'counsel', draft: false }
const exam = { id: 's1', label: 'زیست' }

beforeEach(() => {
  calls.length = 0
  useModeStore.setState({ mode: 'lesson' })
})

test.each([
  ['is sent in a new conversation', counsel, {}, [['send', { text: 'برنامه بچین', reply: true }]], 'counsel'],
  ['waits in the composer for a book', { ...counsel, mode: 'lesson' }, { needsBook: true }, [['text', 'برنامه بچین']]],
  ['only prepares a draft', { ...counsel, mode: 'lesson', draft: true, text: '', exam }, {}, [['scope', { exam }]]],
])('a question of another screen %s', (_, ask, change, end, mode = 'lesson') => {
  renderHook(useTutorAsks, { initialProps: { ...host, ...change, ask: ask as ZerivuAsk } })
  expect(calls).toEqual(['taken', 'new', ...end])
  expect(useModeStore.getState().mode).toBe(mode)
})

test('it is asked once, when the book is known and no answer runs', () => {
  const { rerender } = renderHook(useTutorAsks, { initialProps: { ...host, isReady: false, ask: counsel } as Host })
  expect(calls).toEqual([])
  rerender({ ...host, busy: true, ask: counsel })
  expect(calls).toEqual(['taken', 'new'])
  rerender({ ...host, ask: null })
  act(() => rerender({ ...host, ask: null }))
  expect(calls.filter(call => String(call).startsWith('send'))).toHaveLength(1)
})

test('a second tap on the button that has asked it asks nothing new while it is answered', () => {
  const isBeingAnswered = (text: string) => text === counsel.text
  const answering: Host = { ...host, busy: true, isBeingAnswered, ask: counsel }
  const { rerender } = renderHook(useTutorAsks, { initialProps: answering })
  expect(calls).toEqual(['taken'])
  rerender({ ...answering, ask: { ...counsel, text: 'استرس دارم' } })
  expect(calls).toEqual(['taken', 'taken', 'new'])
})

test('its second half asks nothing new, however quickly the answer came, and a later tap asks again', () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const { rerender } = renderHook(useTutorAsks, { initialProps: { ...host, ask: { ...counsel } } as Host })
  const asksAfter = (ms: number) => {
    vi.advanceTimersByTime(ms)
    rerender({ ...host, ask: { ...counsel } })
    return calls.filter(call => call === 'new').length
  }
  expect([asksAfter(500), asksAfter(1000)]).toEqual([1, 2])
  vi.useRealTimers()
})
