import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { placeOfCard } from './card/useReturnToCard'
import { QuizCard, type QuizCardProps } from './QuizCard'
import { testAnswer, testQuestion, testQuiz } from './testQuiz'

const analysis = { percent: 50, total: 2, correct: 1, wrong: 1, scoreSum: 1 }

const card = (props: Partial<QuizCardProps>) => (
  <QuizCard
    quiz={testQuiz([testQuestion('a')])}
    live
    studentName=""
    essayPrice="۳ ولمور"
    onAnswer={vi.fn()}
    onExplain={vi.fn()}
    onRetryWrong={vi.fn()}
    onOpenPage={vi.fn()}
    {...props}
  />
)

test('a quiz opens where it was left: on its next question, its last one or its report', () => {
  const answer = testAnswer()
  const [one, two] = [testQuestion('a', { answer }), testQuestion('b')]
  const cases: [QuizCardProps['quiz'], string][] = [
    [testQuiz([one, two]), 'سؤال ۲ از ۲'],
    [testQuiz([one, { ...two, answer }]), 'سؤال ۲ از ۲'],
    [testQuiz([one, { ...two, answer }], { status: 'finished', analysis }), 'تحلیل آزمون'],
  ]
  for (const [quiz, text] of cases) {
    const { unmount } = render(card({ quiz }))
    screen.getByText(text)
    unmount()
  }
  expect(render(card({ quiz: testQuiz([]) })).container.innerHTML).toBe('')
})

test('an answer that could not be sent is kept, says why, and can be sent again', async () => {
  const quiz = testQuiz([testQuestion('a', { type: 'essay' })])
  const onAnswer = vi.fn(async () => ({ ok: false as const, message: 'الان کافی نیست.' }))
  render(card({ quiz, onAnswer }))
  const send = screen.getByRole('button', { name: 'ثبت جواب، ۳ ولمور' })
  expect(send.hasAttribute('disabled')).toBe(true)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'چون داغ است' } })
  for (const count of [1, 2]) {
    fireEvent.click(send)
    fireEvent.click(send)
    await act(async () => {})
    expect(onAnswer).toHaveBeenCalledTimes(count)
    expect(screen.getByRole('alert').textContent).toBe('الان کافی نیست.')
  }
  expect(onAnswer).toHaveBeenLastCalledWith(quiz.questions[0], { text: 'چون داغ است' }, send)
})

test('a verdict is brought into sight at once, so that the button under it holds still for the next tap', () => {
  const quiz = testQuiz([testQuestion('a'), testQuestion('b')])
  const { rerender } = render(card({ quiz }), { wrapper: ({ children }) => <div role="log">{children}</div> })
  const scroll = vi.spyOn(screen.getByRole('region'), 'scrollIntoView')
  rerender(card({ quiz: testQuiz([testQuestion('a', { answer: testAnswer() }), testQuestion('b')]) }))
  expect(scroll).toHaveBeenCalledOnce()
})

test.each([
  ['short', 300, true, 'nearest'],
  ['long', 450, true, 'start'],
  ['too long, with a new question', 600, false, 'start'],
  ['too long, with a verdict at its end', 600, true, 'end'],
])('a card that is %s is brought back to the part that counts', (_, height, newAtEnd, place) => {
  expect(placeOfCard(height, 500, newAtEnd)).toBe(place)
})
