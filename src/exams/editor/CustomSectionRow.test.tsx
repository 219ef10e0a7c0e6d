/*
 * Renders a row with a subject and no book, and checks that its page fields are shown and report
 * corrections.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { CustomSectionRow } from './CustomSectionRow'
import { newSection } from './editedExam'

test('pages that a proposal gives for a subject without a book can be seen and corrected', () => {
  const onChange = vi.fn()
  const section = { ...newSection(), subject: 'انشا', ranges: [{ from: 0, to: 12 }] }
  render(<CustomSectionRow {...{ section, books: [], onChange, onRemove: vi.fn(), onPickBook: vi.fn() }} />)
  // The Persian digit has to arrive as the number 3, with the untouched end still 12.
  fireEvent.change(screen.getByLabelText('از صفحه'), { target: { value: '۳' } })
  expect(onChange).toHaveBeenCalledWith({ ranges: [{ from: 3, to: 12 }] })
})
