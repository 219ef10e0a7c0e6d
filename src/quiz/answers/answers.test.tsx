import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { openTimedQuestion } from '@/core/timedQuestion'
import { tap as touch } from '@/ui/activity/testTap'
import type { QuizAnswer } from '../quizRecords'
import { testAnswer, testQuestion } from '../testQuiz'
import { EssayAnswer } from './EssayAnswer'
import { FillBlankAnswer } from './FillBlankAnswer'
import { MatchingAnswer } from './MatchingAnswer'
import { MathProblemAnswer } from './MathProblemAnswer'
import { McqAnswer } from './McqAnswer'
import { OrderingAnswer } from './OrderingAnswer'
import { curveBetween } from './offsetWithin'
import { TrueFalseAnswer } from './TrueFalseAnswer'

const tap = (name: string | RegExp, index = 0) => fireEvent.click(screen.getAllByRole('button', { name })[index]!)
const states = () => screen.getAllByRole('button').map(button => button.dataset.state)

test('a word that stands twice in the bank fills two blanks', () => {
  const onDraft = vi.fn()
  const payload = { segments: [null, 'و', null, 'و', null], bank: ['آب', 'آب', 'نان'] }
  render(<FillBlankAnswer question={testQuestion('a', { payload })} disabled={false} onDraft={onDraft} />)
  tap('آب')
  tap('آب', 1)
  expect(onDraft).toHaveBeenLastCalledWith(null)
  tap('نان')
  expect(onDraft).toHaveBeenLastCalledWith({ blanks: ['آب', 'آب', 'نان'] })

  tap(/^جای خالی ۲/)
  expect(onDraft).toHaveBeenLastCalledWith(null)
  tap('آب', 1)
  expect(onDraft).toHaveBeenLastCalledWith({ blanks: ['آب', 'آب', 'نان'] })
})

test('a term that is matched again leaves its first partner free', () => {
  const onDraft = vi.fn()
  const question = testQuestion('a', { payload: { left: ['یک', 'دو'], right: ['one', 'two'] } })
  const { rerender } = render(<MatchingAnswer question={question} disabled={false} onDraft={onDraft} />)
  for (const name of ['یک', 'one', 'دو', 'one']) tap(name)
  expect(states()).toEqual([undefined, 'linked', 'linked', undefined])
  expect(onDraft).toHaveBeenLastCalledWith(null)
  for (const name of ['یک', 'two']) tap(name)
  const pairs = [
    [0, 1],
    [1, 0],
  ]
  expect(onDraft).toHaveBeenLastCalledWith({ pairs })

  const correct = [
    [0, 1],
    [1, 1],
  ]
  const answer = { correct: false, response: { pairs }, correctAnswer: { pairs: correct } }
  rerender(
    <MatchingAnswer question={{ ...question, answer: testAnswer(answer as object) }} disabled onDraft={onDraft} />,
  )
  expect(states().slice(0, 2)).toEqual(['ok', 'no'])
  // Only what was missed is told.
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(['دو ← two'])
})

test('a question takes no second tap until it can have been read, and against the clock no tap at all', () => {
  vi.useFakeTimers()
  const endTime = openTimedQuestion()
  const onSubmit = vi.fn()
  render(<McqAnswer question={testQuestion('a')} disabled={false} onSubmit={onSubmit} />)
  const touchOption = (clientX: number) => touch(screen.getByRole('button', { name: /الف/ }), clientX)
  vi.advanceTimersByTime(600)
  touchOption(100)
  endTime()
  touchOption(100)
  expect(onSubmit).not.toHaveBeenCalled()
  touchOption(200)
  expect(onSubmit).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('after a wrong order the right one is told', () => {
  const answer = testAnswer({ correct: false, response: { order: [0, 1] }, correctAnswer: { order: [1, 0] } })
  const question = testQuestion('a', { type: 'ordering', payload: { items: ['میوه', 'گل'] }, answer })
  render(<OrderingAnswer question={question} disabled onDraft={vi.fn()} />)
  expect(screen.getByText(/جواب درست/).textContent).toBe('جواب درست: ۱. گل۲. میوه')
})

test('a curve leaves the first column on its left, and meets its partner at the near edge', () => {
  const term = { left: 200, top: 0, width: 100, height: 40 }
  expect(curveBetween(term, { left: 0, top: 60, width: 100, height: 40 })).toBe('M200 20C150 20 150 80 100 80')
  expect(curveBetween(term, { left: 320, top: 0, width: 100, height: 40 })).toBe('M200 20C260 20 260 20 320 20')
})

test('a choice waits for its grade, and a right answer is never marked wrong', () => {
  const onSubmit = vi.fn()
  const question = testQuestion('a', { payload: { options: ['الف', 'ب', 'پ'] } })
  const show = (more: object, disabled = true) => (
    <McqAnswer question={{ ...question, ...more }} disabled={disabled} onSubmit={onSubmit} />
  )
  const { rerender } = render(show({}, false))
  tap(/ب/)
  expect(onSubmit).toHaveBeenCalledWith({ index: 1 }, expect.any(HTMLElement))
  rerender(show({}))
  expect(states()).toEqual(['dim', 'wait', 'dim'])
  rerender(show({ answer: testAnswer({ correct: false, score: 0, response: { index: 1 } }) }, false))
  expect(states()).toEqual(['ok', 'no', 'dim'])
  tap(/پ/)
  expect(onSubmit).toHaveBeenCalledOnce()
  rerender(show({ answer: testAnswer({ response: { index: 1 }, correctAnswer: null }) }))
  expect(states()).toEqual(['dim', 'ok', 'dim'])
})

test('a statement that was left unanswered shows only what is right', () => {
  const answer = testAnswer({ correct: false, score: 0, response: null, correctAnswer: { value: false } })
  render(<TrueFalseAnswer question={testQuestion('a', { type: 'true_false', answer })} disabled onSubmit={vi.fn()} />)
  expect(states()).toEqual([undefined, 'ok'])
})

test('what was typed as an answer is there again until it is graded', () => {
  const [essay, problem] = [testQuestion('e', { type: 'essay' }), testQuestion('p', { type: 'problem' })]
  localStorage.setItem('velmor.math-keyboard', 'off')
  const onDraft = vi.fn()
  const show = (answer: QuizAnswer | null = null) => (
    <>
      <EssayAnswer quizId="quiz" question={{ ...essay, answer }} disabled={false} onDraft={onDraft} />
      <MathProblemAnswer
        quizId="quiz"
        question={{ ...problem, answer }}
        disabled={false}
        onDraft={onDraft}
        onSubmit={vi.fn()}
      />
    </>
  )
  const fields = () => screen.getAllByRole<HTMLTextAreaElement>('textbox')
  const first = render(show())
  fireEvent.change(fields()[0]!, { target: { value: 'چون آب کم است' } })
  fireEvent.change(fields()[1]!, { target: { value: '۱۲' } })
  first.unmount()
  onDraft.mockClear()

  const second = render(show())
  expect(fields().map(({ value }) => value)).toEqual(['چون آب کم است', '۱۲'])
  expect(onDraft.mock.calls).toEqual([[{ text: 'چون آب کم است' }], [{ text: '۱۲' }]])
  second.rerender(show(testAnswer()))
  second.unmount()
  render(show())
  expect(fields().map(({ value }) => value)).toEqual(['', ''])
})

test('an essay needs three letters', () => {
  const onDraft = vi.fn()
  render(<EssayAnswer quizId="quiz" question={testQuestion('a')} disabled={false} onDraft={onDraft} />)
  const write = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
  write(' بله ')
  expect(onDraft).toHaveBeenLastCalledWith({ text: ' بله ' })
  write('  نه ')
  expect(onDraft).toHaveBeenLastCalledWith(null)
})

test('an essay is sent with the photo that is still being prepared', async () => {
  const onDraft = vi.fn()
  const question = testQuestion('a', { type: 'essay' })
  const { container } = render(<EssayAnswer quizId="quiz" question={question} disabled={false} onDraft={onDraft} />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'توی عکسه' } })
  const files = [new File(['sheet'], 'sheet.jpg', { type: 'image/jpeg' })]
  fireEvent.change(container.querySelector('[type=file]')!, { target: { files } })
  expect(onDraft).toHaveBeenLastCalledWith(null)
  await screen.findByAltText('عکس جوابت')
  expect(onDraft).toHaveBeenLastCalledWith({ text: 'توی عکسه', image: expect.stringContaining('data:image/jpeg') })
})
