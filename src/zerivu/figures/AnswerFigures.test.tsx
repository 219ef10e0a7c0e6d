/*
 * Renders whole answers and checks where their figures land and how the gallery reacts to changes.
 * Each test builds a message from `items`, passes it through `body`, and reads the result by role,
 * name and text. The second test depends on rerendering one mounted tree, because the position it
 * checks is held in component state.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AnswerBody } from '../answer/AnswerBody'
import type { ChatMessage } from '../chat/messages'

const items = ['نورون', 'سیناپس', 'چشم'].map((caption, index) => ({
  id: `f${index}`,
  caption,
  key: `a${index}`,
  url: `/${index}.webp`,
}))

const answer = (text: string, figures: object[], streaming = false): ChatMessage => ({
  id: 'msg-1',
  role: 'assistant',
  parts: [
    { type: 'data-figures', data: { items: figures } },
    { type: 'text', text, state: streaming ? 'streaming' : 'done' },
  ],
})

const onAskFigure = vi.fn()
const body = (message: ChatMessage, busy = false) => (
  <QueryClientProvider client={new QueryClient()}>
    <AnswerBody
      message={message}
      streaming={false}
      last={false}
      busy={busy}
      canOpenSource={() => true}
      onOpenSource={() => {}}
      onAskFigure={onAskFigure}
    />
  </QueryClientProvider>
)
/**
 * Thumbnails aren't counted, since their labels end with the caption instead of this phrase.
 */
const pictures = () => screen.getAllByRole('button', { name: /در اندازهٔ بزرگ$/ })

test('a figure stands where the text places it, and the others together above the text', () => {
  const { container } = render(body(answer('اول\n\n[](#figure-a1)\n\nدوم\n\n[](#figure-ffff)', items)))
  const places = [...container.querySelectorAll('section, p')].map(({ textContent }) => textContent)
  const at = (text: string) => places.findIndex(place => place?.includes(text))
  expect(screen.getByRole('region', { name: 'شکل‌های این جواب' }).textContent).toContain('نورون')
  // The key `a1` puts the second figure between the paragraphs, while `ffff` matches no figure and
  // adds no picture.
  expect([at('نورون') < at('اول'), at('اول') < at('سیناپس'), at('سیناپس') < at('دوم')]).toEqual([true, true, true])
  expect(pictures()).toHaveLength(3)
})

test('when more figures arrive, the student stays with the one they look at and asks about that', () => {
  const { rerender } = render(body(answer('', items.slice(1))))
  // The figure `f1` moves from index 0 to index 1 when `f0` arrives before it, so the counter must
  // read 2 of 3.
  rerender(body(answer('', items)))
  expect(pictures()).toHaveLength(3)
  expect(screen.getByText('شکل ۲ از ۳')).toBeTruthy()
  fireEvent.click(screen.getByRole('button', { name: 'نکته‌های کنکوری' }))
  expect(onAskFigure).toHaveBeenCalledWith(expect.objectContaining({ id: 'f1' }), 'konkur')

  rerender(body(answer('', items), true))
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'ساده توضیح بده' }).disabled).toBe(true)
})
