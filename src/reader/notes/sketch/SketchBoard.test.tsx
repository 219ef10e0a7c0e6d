/*
 * Checks which of two pointers owns the stroke when the second presses while the first is still
 * down. Each case sets the first pointer's type, the pause before the second press and the id that
 * should end up drawing.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SketchBoard } from './SketchBoard'

test.each([
  ['a hand that was resting on the board gives way to the pen', 'touch', 300, 2],
  ['a hand that comes right after a finger does not take over the stroke', 'touch', 20, 1],
  ['a pen that rests on the board does not give way to the hand', 'pen', 300, 1],
])('%s', (_, pointerType, pauseMs, drawing) => {
  const onChange = vi.fn()
  render(<SketchBoard strokes={[]} ratio={0.6} pen={{ color: '#000000', size: 0.01 }} onChange={onChange} />)
  const board = screen.getByRole('application')
  // The test DOM has no layout, and a board of zero width would give no usable points.
  board.getBoundingClientRect = () => new DOMRect(0, 0, 300, 180)
  board.setPointerCapture = () => {}
  const now = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000)
  fireEvent.pointerDown(board, { pointerId: 1, pointerType, clientX: 100, clientY: 100 })
  now.mockReturnValue(1000 + pauseMs)
  fireEvent.pointerDown(board, { pointerId: 2, clientX: 200, clientY: 50 })
  // Lifts the other pointer first: with 2 drawing, 3 - 2 is 1. That must not finish the stroke.
  fireEvent.pointerUp(board, { pointerId: 3 - drawing })
  expect(onChange).not.toHaveBeenCalled()
  fireEvent.pointerUp(board, { pointerId: drawing })
  expect(onChange).toHaveBeenCalledOnce()
})
