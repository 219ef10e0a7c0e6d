import { fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useLearnStore } from '../guideStore'
import { learnLessons } from '../learnLessons'
import { LearningPathCard } from './LearningPathCard'

const go = vi.fn()

beforeEach(() => {
  useLearnStore.setState(useLearnStore.getInitialState(), true)
  go.mockClear()
})

function show(...done: string[]) {
  const ids = ['book', ...learnLessons.map(({ id }) => id)]
  const wiring = Object.fromEntries(ids.map(id => [id, { done: done.includes(id), go: () => go(id) }]))
  return render(<LearningPathCard wiring={wiring} reward={rule => (rule === 'quiz_correct' ? 2 : null)} />)
}

test('ticks what is done, opens the next step, and asks first for what a step needs', () => {
  show('focus')
  expect(screen.getAllByText('انجام شد')).toHaveLength(1)
  const buttons = screen.getAllByRole('button')
  expect(buttons.map(button => button.getAttribute('aria-label'))).toEqual([
    'یه راهنما ببین، راهنماها رو ببین',
    'از dazo بپرس',
    'از کتاب برش بزن و بپرس',
    'ازت آزمونک بگیره، ۲ آفرین',
  ])
  fireEvent.click(buttons[0]!)
  fireEvent.click(buttons[2]!)
  expect(go.mock.calls).toEqual([['guide'], ['book']])
  expect(Object.keys(useLearnStore.getState().learned)).toEqual(['focus'])
})

test('ends when all is learned; a lesson that comes later shows alone until it is put away', () => {
  const { container, unmount } = show(...learnLessons.map(({ id }) => id))
  expect(container.textContent).toBe('')
  expect(useLearnStore.getState().graduatedAt).toBeGreaterThan(0)
  unmount()

  useLearnStore.setState({ learned: { ask: 1 }, graduatedAt: Date.parse('2026-11-01') })
  const later = show()
  expect(screen.getByText('یه راهنما ببین')).toBeTruthy()
  fireEvent.click(screen.getByRole('button', { name: 'نشونم نده' }))
  expect(later.container.textContent).toBe('')
})
