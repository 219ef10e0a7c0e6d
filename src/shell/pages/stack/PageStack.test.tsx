import { act, cleanup, render, screen } from '@testing-library/react'
import { use } from 'react'
import { afterEach, expect, test } from 'vitest'
import { PageStack } from './PageStack'
import type { StackPage } from './stackState'

afterEach(cleanup)

const never = new Promise<never>(() => {})
const Unfinished = () => use(never)

test('a new page waits for its content before it slides in', async () => {
  const stackOf = (...pages: StackPage[]) => (
    <PageStack pages={pages} instant={false} onRefresh={async () => {}} onBack={() => {}} />
  )
  const home: StackPage = { key: 'home', motion: 'slide', scroll: false, element: 'home' }
  const { rerender } = render(stackOf(home))
  await act(async () => rerender(stackOf(home, { ...home, key: 'book', element: <Unfinished /> })))
  expect(screen.getByRole('main').dataset.pending).toBe('true')
})
