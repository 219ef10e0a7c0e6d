/*
 * Checks which presses on the delete button count after a mark was tapped: the early one is
 * ignored, while a later press and a click without a count both delete.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { MarkDeleteButton } from './MarkDeleteButton'

test('a double tap on a mark does not delete it, though the button has come under the finger', () => {
  vi.useFakeTimers()
  const onDelete = vi.fn()
  // This press comes before the button exists, like the tap that selects the mark.
  fireEvent.pointerDown(document.body)
  render(<MarkDeleteButton wrapperProps={{ style: {}, ref: () => {} }} besideRotate={false} onDelete={onDelete} />)
  const button = screen.getByLabelText('حذف')

  vi.advanceTimersByTime(500)
  fireEvent.pointerDown(button)
  expect(onDelete).not.toHaveBeenCalled()
  // A screen reader's click comes without a press.
  fireEvent.click(button, { detail: 0 })
  expect(onDelete).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(500)
  fireEvent.pointerDown(button)
  expect(onDelete).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
