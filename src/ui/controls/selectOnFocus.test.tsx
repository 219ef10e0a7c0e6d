import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { selectOnFocus } from './selectOnFocus'

test('the click that enters a number selects it, and the next one places the cursor', () => {
  render(<input ref={selectOnFocus} defaultValue="25" />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  const selection = () => [field.selectionStart, field.selectionEnd]
  /** Clicks as WebKit does, which puts the cursor there on the press, and on the release unless that is prevented. */
  function click() {
    fireEvent.pointerDown(field)
    field.focus()
    field.setSelectionRange(1, 1)
    if (fireEvent.mouseUp(field)) field.setSelectionRange(1, 1)
  }
  click()
  expect(selection()).toEqual([0, 2])
  click()
  expect(selection()).toEqual([1, 1])
})
