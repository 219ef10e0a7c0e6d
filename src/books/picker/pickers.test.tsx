/*
 * Checks the pickers at two levels: the list functions on four small books, and the rendered
 * chapter list and book sheet through their roles, labels and texts. The books go through the
 * library's own converter, and the expected ids are their slugs. The sheet test sets the shelf
 * store before it renders, because the tab it expects depends on what the shelf holds.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { toBookRecord } from '@/library/data/bookRecords'
import { makeBook } from '@/library/data/testBooks'
import { useShelfStore } from '../store/shelf'
import { BookPickerSheet } from './BookPickerSheet'
import { ChapterList } from './ChapterList'
import { exploreRowLine, groupBooksByGrade, pickableBooks } from './pickerLists'

// Unmounts what a test rendered, or the next one's screen queries could find its elements.
afterEach(cleanup)

const book = (slug: string, ...grades: number[]) =>
  toBookRecord(makeBook({ id: 1, slug, placements: grades.map(grade => ({ grade_id: grade, grade_number: grade })) }))
const books = [book('ten', 10), book('both', 10, 11), book('eleven', 11), book('atlas')]

test('the shelf starts with a current book that it lacks, then the newest', () => {
  // Reversing gives both, gone, ten; gone has no book and drops out, and atlas is put in front as
  // the current one.
  expect(pickableBooks(books, ['ten', 'gone', 'both'], 'atlas').map(({ id }) => id)).toEqual(['atlas', 'both', 'ten'])
})

test.each([
  [[], ['g11: both eleven', 'g10: ten', 'rest: atlas']],
  [['ten'], ['g10: ten both', 'g11: eleven', 'rest: atlas']],
])('with %j on the shelf, each book is listed once, under the grade that matters most', (shelf, expected) => {
  const groups = groupBooksByGrade(books, shelf)
  expect(groups.map(group => `${group.key}: ${group.books.map(({ id }) => id).join(' ')}`)).toEqual(expected)
})

test('a book of several grades names their range', () => {
  expect(books.map(exploreRowLine)).toEqual(['پایهٔ دهم', 'پایهٔ دهم تا یازدهم', 'پایهٔ یازدهم', ''])
})

test('the outline opens on the active goftar, keeps one chapter expanded, and picks by id', () => {
  const chapters = ['a', 'b'].map(id => ({
    id,
    title: `chapter ${id}`,
    goftars: [{ id: `${id}1`, title: `goftar ${id}` }],
  }))
  const onPick = vi.fn()
  render(<ChapterList chapters={chapters} activeId="b1" activeNote="here" onPick={onPick} />)
  // The note follows the title without a separator, because this goftar has no meta to join it to.
  expect(screen.getByRole('button', { current: true }).textContent).toBe('goftar bhere')

  // Chapter b is open and its button has the closing label, so this name fits just the button of
  // a. The click then closes b, which takes its goftar out of the DOM.
  fireEvent.click(screen.getByRole('button', { name: 'نمایش ۱ گفتار' }))
  expect(screen.queryByText('goftar b')).toBeNull()
  fireEvent.click(screen.getByText('goftar a'))
  expect(onPick.mock.calls).toEqual([['a1']])
})

test('the sheet shows the shelf, also when the books load after it has opened', async () => {
  document.body.innerHTML = '<div id="device-screen"></div>'
  useShelfStore.setState({ ids: ['ten'] })
  const client = new QueryClient()
  const sheetOf = (shown: typeof books) => (
    <QueryClientProvider client={client}>
      <BookPickerSheet open books={shown} onSelect={vi.fn()} onClose={vi.fn()} />
    </QueryClientProvider>
  )
  // Without books the sheet selects the explore tab; once they arrive it must move to the shelf
  // with no click.
  const { rerender } = render(sheetOf([]))
  await screen.findByRole('tab', { name: 'کاوش', selected: true })
  rerender(sheetOf(books))
  screen.getByRole('tab', { name: /قفسهٔ من/, selected: true })
})
