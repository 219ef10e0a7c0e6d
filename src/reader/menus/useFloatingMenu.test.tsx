/*
 * Mounts a menu whose press swaps it for a veil, to show that the click following that press is
 * swallowed and that later clicks work again.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { useFloatingMenu } from './useFloatingMenu'

function Menu({ onOpen }: { onOpen: () => void }) {
  return (
    <div ref={useFloatingMenu(onOpen)}>
      <button type="button" data-action="open">
        open
      </button>
    </div>
  )
}

/** As in the reader, the menu goes when its action opens a sheet, whose veil a click closes. */
function Reader() {
  const [isOpen, setOpen] = useState(false)
  return isOpen ? (
    <button type="button" onClick={() => setOpen(false)}>
      veil
    </button>
  ) : (
    <Menu onOpen={() => setOpen(true)} />
  )
}

test('the click that ends a press does not close what the press has opened', () => {
  render(<Reader />)
  fireEvent.pointerDown(screen.getByText('open'))
  fireEvent.click(screen.getByText('veil'), { detail: 1 })
  screen.getByText('veil')

  // The one click to be swallowed is already spent, and a new press would end the wait for it
  // anyway, so this pair reaches the veil and closes it.
  fireEvent.pointerDown(screen.getByText('veil'))
  fireEvent.click(screen.getByText('veil'), { detail: 1 })
  expect(screen.queryByText('veil')).toBeNull()
})
