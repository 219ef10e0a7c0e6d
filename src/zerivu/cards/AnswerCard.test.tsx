import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import type { ChatDataPart, ChatMessage } from '../chat/messages'
import { withCardProgress } from '../sheet/root/cardProgress'
import { AnswerCard } from './AnswerCard'
import { type CardHost, CardHostContext } from './cardHost'
import { useMistakesStore } from './mistakes'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))
vi.mock('./mathField/loadMathInput', () => ({ loadMathInput: () => Promise.reject(new Error('offline')) }))

const send = vi.fn()
const origin = { bookId: 11 }

/** A conversation that keeps the progress of its cards, as the tutor does. */
function Conversation({ items, children }: { items: object[]; children: (cards: object) => ReactNode }) {
  const [messages, setMessages] = useState<ChatMessage[]>([
    { id: 'm', role: 'assistant', parts: [{ type: 'data-cards', id: 'cards', data: { items } }] },
  ])
  const [cards] = messages[0]!.parts as [ChatDataPart]
  const update: CardHost['update'] = (...change) => setMessages(now => withCardProgress(now, ...change))
  return (
    <CardHostContext value={{ send, update, busy: false, photoCost: 15, origin: () => origin, review: {} as never }}>
      {children(cards.data as object)}
    </CardHostContext>
  )
}

const show = (card: object) =>
  render(
    <Conversation items={[{ id: 'card-1', ...card }]}>
      {cards => <AnswerCard id="card-1" cards={cards} messageId="m" writing={false} />}
    </Conversation>,
  )

async function answer(text: string) {
  const field = await screen.findByRole('textbox', { name: 'جواب تو' })
  fireEvent.change(field, { target: { value: text } })
  await act(async () => fireEvent.keyDown(field, { key: 'Enter' }))
}
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
const mistakes = () => useMistakesStore.getState().items

beforeEach(() => {
  useMistakesStore.setState({ items: [] })
  localStorage.clear()
  vi.mocked(apiFetch).mockReset()
  send.mockReset()
})

const problem = {
  ...{ kind: 'problem', question: 'مسافت چند متر است؟', answer: '5 m|500 cm', steps: ['ضرب کن.'], hints: [] },
  traps: [{ answer: '6 m', why: 'جمع کردی.' }],
}

test('a wrong answer is explained and remembered until the problem is solved', async () => {
  show(problem)
  await answer('6')
  expect(screen.getByText('جمع کردی.')).toBeTruthy()
  expect(screen.getByText('۱ بار امتحان')).toBeTruthy()
  expect(mistakes()).toMatchObject([{ id: 'm:card-1', given: '6', why: 'جمع کردی.', bookId: 11 }])

  await answer('5 s')
  expect(screen.getByText('واحدش جور نیست.')).toBeTruthy()
  await answer('۵۰۰ cm')
  expect(screen.getByText('حلش کردی!')).toBeTruthy()
  expect(mistakes()).toEqual([])
  expect(apiFetch).not.toHaveBeenCalled()
})

test('the answer stays in the field, and only counts again when it is another one', async () => {
  show(problem)
  await answer('7')
  await answer('7')
  expect(screen.getByText('۱ بار امتحان')).toBeTruthy()
  expect(screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'جواب تو' }).value).toBe('7')
})

test.each([
  ['is in the field again when its conversation is', '7', '7'],
  ['doesn’t come back as LaTeX while formulas can’t be written', '$7\\,\\mathrm{m}$', ''],
])('a refused answer %s', async (_, refused, shown) => {
  show({ ...problem, state: { attempts: [{ answer: refused, verdict: 'wrong' }] } })
  expect((await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'جواب تو' })).value).toBe(shown)
})

test('an answer that the device can not judge goes to the server, which can be asked again', async () => {
  vi.mocked(apiFetch).mockRejectedValueOnce(new Error('offline'))
  vi.mocked(apiFetch).mockResolvedValueOnce({ verdict: 'partial', feedback: 'یکا را هم بنویس.', slip: 'یکا' })
  show(problem)
  await answer('پنج تا')
  await screen.findByText('الان نتونستم بررسیش کنم.')
  expect(mistakes()).toEqual([])
  expect(screen.queryByText('۱ بار امتحان')).toBe(null)
  expect(screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'جواب تو' }).value).toBe('پنج تا')

  press('دوباره')
  await screen.findByText('یکا را هم بنویس.')
  expect(vi.mocked(apiFetch).mock.lastCall).toMatchObject([
    '/api/v1/zerivu/check-answer',
    { body: { key: problem.answer, answer: 'پنج تا', traps: problem.traps } },
  ])
  expect(mistakes()).toMatchObject([{ given: 'پنج تا', why: 'یکا' }])
  press('کجام اشتباهه؟')
  expect(send.mock.lastCall![0]).toContain('پنج تا')
})

test('a judgement that comes late is kept with its own conversation, and the mistake with its own book', async () => {
  let reply = (_: object) => {}
  vi.mocked(apiFetch).mockReturnValueOnce(new Promise(resolve => (reply = resolve)))
  const kept: string[] = []
  let bookId = 11
  const conversation = (name: string) => (
    <CardHostContext
      value={{
        send,
        busy: false,
        photoCost: 15,
        review: {} as never,
        origin: () => ({ bookId }),
        update: () => kept.push(name),
      }}
    >
      {name === 'first' && (
        <AnswerCard id="card-1" cards={{ items: [{ id: 'card-1', ...problem }] }} messageId="m" writing={false} />
      )}
    </CardHostContext>
  )
  const { rerender } = render(conversation('first'))
  await answer('پنج تا')
  bookId = 12
  rerender(conversation('second'))
  rerender(conversation('first'))
  expect(screen.getByText('dazo داره جوابت رو می‌خونه…')).toBeTruthy()
  rerender(conversation('second'))
  await act(async () => reply({ verdict: 'wrong', feedback: 'نه.' }))
  expect(kept).toEqual(['first'])
  expect(mistakes()).toMatchObject([{ given: 'پنج تا', bookId: 11 }])
})

test('without an answer key the student reads the solution and marks the own one', () => {
  show({ ...problem, answer: undefined })
  expect(screen.queryByRole('textbox')).toBe(null)
  press('حل کردم، راه‌حل رو ببینم')
  press('غلط زدم')
  expect(mistakes()).toMatchObject([{ given: '—' }])
  expect(screen.queryByRole('button', { name: 'درست زدم' })).toBe(null)
})

test('a solution is revealed step by step, and one without steps draws nothing', async () => {
  const { container, unmount } = show({ kind: 'steps', steps: [] })
  expect(container.innerHTML).toBe('')
  unmount()
  show({ kind: 'steps', steps: ['اول', 'دوم', 'سوم'], answer: '۷', state: { shown: 0 } })
  expect(screen.getByText('۱ از ۳')).toBeTruthy()
  press('قدم بعد')
  expect(screen.getByText('دوم')).toBeTruthy()
  expect(screen.queryByText('سوم')).toBe(null)
  press('همه رو نشون بده')
  await waitFor(() => expect(screen.getByText('۷')).toBeTruthy())
  press('یکی مثل این بده، خودم حل کنم')
  expect(send).toHaveBeenCalledOnce()
})
