import { expect, test } from 'vitest'
import type { ChatMessage } from '../../chat/messages'
import { withCardProgress } from './cardProgress'

test('a card’s progress is kept with its message, and nothing else changes', () => {
  const text = { type: 'text', text: 'جواب' } as const
  const message = (items: object[]): ChatMessage => ({
    id: 'a',
    role: 'assistant',
    parts: [text, { type: 'data-cards', id: 'cards', data: { title: 'مسئله', items } }],
  })
  const other = { ...message([{ id: '1' }]), id: 'b' }
  const items = [{ id: '1', state: { tries: 1, given: 'x' } }, { id: '2' }]
  const changed = withCardProgress([message(items), other], 'a', '1', { tries: 2 })
  expect(changed).toEqual([message([{ id: '1', state: { tries: 2, given: 'x' } }, { id: '2' }]), other])
  expect(changed[1]).toBe(other)
})
