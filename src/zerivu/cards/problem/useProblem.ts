import { useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { playQuizFeedback, preloadQuizSounds } from '@/quiz/quizSounds'
import type { ChatFilePart } from '../../chat/messages'
import { useCardHost } from '../cardHost'
import { checkAnswer, parseAnswerKey } from '../checker/checkAnswer'
import { clearMistake, recordMistake } from '../mistakes'
import { anotherLikeThisPrompt, type CardAttempt, type CardState, type TeachingCard } from '../teachingCards'
import { judgeOnServer } from './judgeOnServer'
import { photoQuestion, unsureQuestion, whereWrongQuestion } from './problemQuestions'

/** What the student can do with a problem. Everything but the text being typed is kept with the card's message. */
export function useProblem(card: TeachingCard, messageId: string) {
  const host = useCardHost()
  const [input, setInput] = useState('')
  /** The answer that the server is judging. */
  const [judging, setJudging] = useState<string | null>(null)
  /** The answer that the server could not be asked about. */
  const [failed, setFailed] = useState<string | null>(null)

  const { question, state } = card
  const { attempts } = state
  const expected = parseAnswerKey(card.answer ?? '')
  const last = attempts.at(-1)
  const recordId = `${messageId}:${card.id}`

  const update = (progress: Partial<CardState>) => host?.update(messageId, card.id, progress)

  function keepMistake(given: string, why?: string) {
    recordMistake({ id: recordId, question, given, ...(why && { why }), ...host?.origin(messageId) })
  }

  function record(attempt: CardAttempt, why?: string) {
    const isRight = attempt.verdict === 'right'
    setFailed(null)
    update({ attempts: [...attempts, attempt] })
    playQuizFeedback(isRight ? 'ok' : 'no')
    trackEvent(isRight ? 'ai_problem_right' : 'ai_problem_wrong')
    if (isRight) clearMistake(recordId)
    else keepMistake(attempt.answer, why)
  }

  async function judge(answer: string) {
    setFailed(null)
    setJudging(answer)
    trackEvent('ai_problem_judged')
    try {
      const { verdict, feedback, slip } = await judgeOnServer(card, answer)
      record({ answer, verdict, feedback, judge: 'ai' }, slip || feedback)
    } catch {
      setFailed(answer)
    }
    setJudging(null)
  }

  function submit() {
    const answer = input.trim()
    if (!answer || !expected || judging) return
    preloadQuizSounds()
    const { verdict, trap } = checkAnswer(expected, answer, card.traps)
    setInput('')
    if (verdict === 'unreadable') void judge(answer)
    else record({ answer, verdict }, trap?.why)
  }

  const canSend = host !== null && !host.busy
  function ask(event: string, text: string, photos?: ChatFilePart[]) {
    if (!canSend) return
    trackEvent(event)
    host.send(text, photos)
  }

  return {
    ...{ host, expected, attempts, last, input, setInput, judging, failed, submit, canSend },
    isSolved: state.selfMarked === 'right' || attempts.some(({ verdict }) => verdict === 'right'),
    /** The device's own feedback is not stored, so that it gets better with the checker. */
    deviceFeedback: last && expected && last.judge !== 'ai' ? checkAnswer(expected, last.answer, card.traps) : null,
    judgeAgain: () => void (failed && judge(failed)),
    openHint() {
      trackEvent('ai_problem_hint')
      update({ hints: state.hints + 1 })
    },
    openSolution() {
      trackEvent('ai_problem_solution')
      update({ solution: true })
    },
    markSelf(mark: 'right' | 'wrong') {
      update({ selfMarked: mark })
      playQuizFeedback(mark === 'right' ? 'ok' : 'no')
      if (mark === 'right') clearMistake(recordId)
      else keepMistake('—')
    },
    askWhereWrong: () => last && ask('ai_problem_where_wrong', whereWrongQuestion(last.answer, question)),
    askInChat() {
      if (!canSend || !failed) return
      setFailed(null)
      ask('ai_problem_check', unsureQuestion(failed, question))
    },
    askForAnother: () => ask('ai_problem_another', anotherLikeThisPrompt(card)),
    sendPhoto: (photo: ChatFilePart) => ask('ai_problem_photo', photoQuestion(last?.answer, question), [photo]),
  }
}

export type Problem = ReturnType<typeof useProblem>
