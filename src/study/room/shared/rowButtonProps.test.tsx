/*
 * Renders a duel button inside an element that carries the row's button props, then fires keys at
 * both. One mock counts how often the desk opens, the other counts the keys that get as far as the
 * document.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ChallengeToDuelButton } from '@/duel/entry/ChallengeToDuelButton'
import { rowButtonProps } from './rowButtonProps'

// Whichever flag a rendered component asks for through this hook reads as on.
vi.mock('@/core/flags/useFeatureFlag', () => ({ useFeatureFlag: () => true }))

test('keys on the duel button of a desk leave the desk closed, and Escape still reaches the sheet around it', () => {
  const open = vi.fn()
  const pressed = vi.fn()
  document.addEventListener('keydown', pressed)
  render(
    <div {...rowButtonProps(open, 'میز سارا')}>
      <ChallengeToDuelButton round presenceId="sara" firstName="سارا" avatar={null} />
    </div>,
  )
  const duel = screen.getByRole('button', { name: 'دوئل با سارا' })
  fireEvent.keyDown(duel, { key: 'Enter' })
  expect(open).not.toHaveBeenCalled()
  fireEvent.keyDown(duel, { key: 'Escape' })
  expect(pressed).toHaveBeenCalledTimes(2)
  fireEvent.keyDown(screen.getByRole('button', { name: 'میز سارا' }), { key: 'Enter' })
  expect(open).toHaveBeenCalledOnce()
})
