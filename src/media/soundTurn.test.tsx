import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { isAnotherSounding, takeElementTurn, takeSoundTurn } from './soundTurn'

test('a film pauses the music, and lets it play again also when it is closed while it plays', () => {
  const music = { pause: vi.fn() }
  takeSoundTurn(music)
  const { unmount } = render(<video muted aria-label="film" onPlay={takeElementTurn} />)
  const film = screen.getByLabelText('film')
  fireEvent.play(film)
  expect([music.pause.mock.calls.length, isAnotherSounding(music)]).toEqual([1, true])
  unmount()
  // The browser pauses what has left the page.
  fireEvent.pause(film)
  expect(isAnotherSounding(music)).toBe(false)
})
