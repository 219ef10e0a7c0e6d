/*
 * Renders one desk of another person and checks that its two buttons are separate elements with
 * separate clicks.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { studyBoardSchema } from '../../data/records/room'
import { DeskCard } from './DeskCard'

// Turns every feature flag on, so that no flag can keep the duel button away.
vi.mock('@/core/flags/useFeatureFlag', () => ({ useFeatureFlag: () => true }))
vi.mock('@/duel/create/duelChallenge', () => ({ challengeToDuel: vi.fn() }))

test('a desk and the duel button on it are two buttons, neither inside the other', () => {
  const open = vi.fn()
  const people = [{ presence_id: 'sara', first_name: 'سارا', rank: 4 }]
  const [item] = studyBoardSchema.parse({ server_time: '2026-01-01T10:00:00Z', items: people }).items
  render(<DeskCard item={item!} seconds={60} share={1} prize={0} hidden={false} onOpen={open} />)
  const [desk, duel] = ['میز سارا', 'دوئل با سارا'].map(name => screen.getByRole('button', { name }))
  expect(desk!.contains(duel!)).toBe(false)
  // A click bubbles up to its ancestors, so this would call open if the duel button sat inside the
  // desk's.
  fireEvent.click(duel!)
  expect(open).not.toHaveBeenCalled()
  fireEvent.click(desk!)
  expect(open).toHaveBeenCalledWith(item)
})
