/*
 * Renders the stack with hand-made pages and changes it by rendering again with another list, as a
 * parent would. One test covers the wait before an entry animation, the other the return of the
 * keyboard focus.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { use } from 'react'
import { afterEach, expect, test } from 'vitest'
import { PageStack } from './PageStack'
import type { StackPage } from './stackState'

afterEach(cleanup)

/**
 * Created once, because `use` needs the same promise on each render. It never settles, so the page
 * stays suspended.
 */
const never = new Promise<never>(() => {})
const Unfinished = () => use(never)

const home: StackPage = { key: 'home', motion: 'slide', scroll: false, element: <button type="button">open</button> }
const stackOf = (pages: StackPage[], instant = false) => (
  <PageStack pages={pages} instant={instant} onRefresh={async () => {}} onBack={() => {}} />
)

test('a new page waits for its content before it slides in', async () => {
  const { rerender } = render(stackOf([home]))
  await act(async () => rerender(stackOf([home, { ...home, key: 'book', element: <Unfinished /> }])))
  expect(screen.getByRole('main').dataset.pending).toBe('true')
})

test('Back gives the focus to the control from which the keyboard had opened the page, however often', async () => {
  const book: StackPage = { ...home, key: 'book', scroll: true, element: <button type="button">back</button> }
  const { rerender } = render(stackOf([home]))
  // Looked up while home is on top, since a covered page is `aria-hidden` and `getByRole` would
  // skip it.
  const opener = screen.getByRole('button', { name: 'open' })
  fireEvent.keyDown(window, { key: 'Tab' })
  act(() => opener.focus())
  for (const _time of ['first', 'second']) {
    // `instant` skips the transition, so the top page is active at once.
    await act(async () => rerender(stackOf([home, book], true)))
    // The closed page stays mounted, and its button still has the focus when the page below becomes active.
    act(() => screen.getByRole('button', { name: 'back' }).focus())
    await act(async () => rerender(stackOf([home], true)))
    expect(document.activeElement).toBe(opener)
  }
})
