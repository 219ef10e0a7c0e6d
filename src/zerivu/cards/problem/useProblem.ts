import { trackEvent } from '@/core/telemetry/telemetry'
import { playQuizFeedback, preloadQuizSounds } from '@/quiz/quizSounds'
import { useKeptText } from '@/study/planner/data/unsavedForms'
import type { ChatFilePart } from '../../chat/messages'
import { useCardHost } from '../cardHost'
import { checkAnswer, parseAnswerKey } from '../checker/checkAnswer'
import { clearMistake, type QuestionOrigin, recordMistake } from '../mistakes'
import { anotherLikeThisPrompt, type CardAttempt, type CardState, type TeachingCard } from '../teachingCards'
import { setJudgement, useJudgement } from './judgements'
import { judgeOnServer } from './judgeOnServer'
import { photoQuestion, unsureQuestion, whereWrongQuestion } from './problemQuestions'

const hasRight = (attempts: readonly CardAttempt[]) => attempts.some(({ verdict }) => verdict === 'right')

/** What the student can do with a problem. Everything but the text being typed is kept with the card's message. */
export function useProblem(card: TeachingCard, messageId: string) {
  const host = useCardHost()

  const { question, state } = card
  const { attempts } = state
  const expected = parseAnswerKey(card.answer ?? '')
  const last = attempts.at(-1)
  const recordId = `${messageId}:${card.id}`
  const judgement = useJudgement(recordId)
  const judging = judgement && !judgement.hasFailed ? judgement.answer : null
  const isSolved = state.selfMarked === 'right' || hasRight(attempts)
  // One slip in a long formula shouldn't cost all of it, so an answer stays in the field, also when the card is drawn anew.
  const [input, setInput] = useKeptText(
    `problem ${recordId}`,
    !isSolved && !state.solution,
    judgement?.answer ?? last?.answer,
  )
  const answer = input.trim()
  // Once the student changes the answer, it is another one.
  const failed = judgement?.hasFailed && judgement.answer === answer && !state.solution ? answer : null

  const update = (progress: Partial<CardState>) => host?.update(messageId, card.id, progress)

  function keepMistake(given: string, why?: string, origin = host?.origin(messageId)) {
    recordMistake({ id: recordId, question, given, ...(why && { why }), ...origin })
  }

  function record(attempt: CardAttempt, why?: string, origin?: QuestionOrigin) {
    const isRight = attempt.verdict === 'right'
    setJudgement(recordId)
    let isLate = false
    host?.update(messageId, card.id, (current: Partial<CardState>) => {
      const earlier = current.attempts ?? []
      isLate = hasRight(earlier)
      return isLate ? {} : { attempts: [...earlier, attempt] }
    })
    // Another window has solved it while the server was judging.
    if (isLate) return
    playQuizFeedback(isRight ? 'ok' : 'no')
    trackEvent(isRight ? 'ai_problem_right' : 'ai_problem_wrong')
    if (isRight) clearMistake(recordId)
    else keepMistake(attempt.answer, why, origin)
  }

  async function judge(answer: string) {
    setJudgement(recordId, { answer, hasFailed: false })
    trackEvent('ai_problem_judged')
    // The student may have opened another conversation by the time the reply comes.
    const origin = host?.origin(messageId)
    try {
      const { verdict, feedback, slip } = await judgeOnServer(card, answer)
      record({ answer, verdict, feedback, judge: 'ai' }, slip || feedback, origin)
    } catch {
      setJudgement(recordId, { answer, hasFailed: true })
    }
  }

  // The last answer is still in the field, and a second tap on it is no second try.
  const canSubmit = answer !== '' && answer !== last?.answer && expected !== null && !judging
  function submit() {
    if (!canSubmit) return
    preloadQuizSounds()
    const { verdict, trap } = checkAnswer(expected, answer, card.traps)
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
    ...{ host, expected, attempts, last, isSolved, input, setInput, judging, failed, canSubmit, submit, canSend },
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
      setJudgement(recordId)
      ask('ai_problem_check', unsureQuestion(failed, question))
    },
    askForAnother: () => ask('ai_problem_another', anotherLikeThisPrompt(card)),
    sendPhoto: (photo: ChatFilePart) => ask('ai_problem_photo', photoQuestion(last?.answer, question), [photo]),
  }
}

export type Problem = ReturnType<typeof useProblem>
