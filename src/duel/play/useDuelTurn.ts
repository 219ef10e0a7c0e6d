import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { isOutcomeUnknown } from '@/economy/economyApi'
import type { QuizResponse } from '@/quiz/quizRecords'
import { playQuizFeedback } from '@/quiz/quizSounds'
import { quizVerdict } from '@/quiz/quizVerdict'
import { answerDuelQuestion, nextDuelQuestion } from '../data/duelApi'
import { duelHaptic } from '../data/duelHaptic'
import { useStoreDuel } from '../data/duelQueries'
import type { DuelAnswerReply, DuelDetail, DuelTurn } from '../data/duelRecords'
import { playDuelStinger } from '../music/duelMusic'
import { type QuestionClock, questionClock } from './questionClock'

/** How long to wait before an answer is sent again: while it can still come in time, and afterwards. */
const hurriedPauseMs = 1000
const calmPauseMs = 5000

/** Plays the student's turn: asks for the questions one after another, and sends the answers. */
export function useDuelTurn(duel: DuelDetail, onDone: (duel: DuelDetail) => void) {
  const storeDuel = useStoreDuel()
  const [turn, setTurn] = useState<DuelTurn | null>(null)
  const [clock, setClock] = useState<QuestionClock | null>(null)
  const [result, setResult] = useState<DuelAnswerReply | null>(null)
  const [isBusy, setBusy] = useState(true)
  /** What the student tapped is being sent. With an `error`, it is being sent again. */
  const [isChecking, setChecking] = useState(false)
  const [error, setError] = useState<unknown>(null)
  /** How many answers in a row have earned points. */
  const [streak, setStreak] = useState(0)
  /** The question whose answer was sent. The student's tap and the end of the time must not both be. */
  const sentId = useRef<string | null>(null)
  /** What the student tapped for this question. It counts even if it could not be sent before the time was over. */
  const tapped = useRef<QuizResponse | null>(null)
  const isShown = useRef(true)

  function next() {
    setBusy(true)
    setError(null)
    const askedAt = performance.now()
    nextDuelQuestion(duel.id)
      .then(dealt => showQuestion(dealt, askedAt), setError)
      .then(() => setBusy(false))
  }

  async function showQuestion(dealt: DuelTurn, askedAt: number) {
    if (dealt.done || !dealt.question) {
      if (dealt.duel) await storeDuel(dealt.duel)
      if (isShown.current) onDone(dealt.duel ?? duel)
      return
    }
    if (!isShown.current) return
    sentId.current = null
    tapped.current = null
    setResult(null)
    setTurn(dealt)
    setClock(questionClock(dealt.remaining ?? dealt.seconds ?? duel.questionSeconds, askedAt, performance.now()))
    duelHaptic('question')
  }

  /** Null means that the time is over. */
  function answer(response: QuizResponse | null) {
    const id = turn?.question?.id
    if (!id || result || sentId.current === id) return
    sentId.current = id
    tapped.current = response ?? tapped.current
    setBusy(true)
    setChecking(tapped.current !== null)
    setError(null)
    sendAnswer(id, tapped.current)
      .then(showResult, failure => {
        sentId.current = null
        setError(failure)
      })
      .then(() => {
        setBusy(false)
        setChecking(false)
      })
  }

  /** A line is often dead for some seconds only, so what the student tapped is sent until the server has answered. */
  async function sendAnswer(questionId: string, response: QuizResponse | null, tries = 1): Promise<DuelAnswerReply> {
    try {
      return await answerDuelQuestion(duel.id, questionId, response)
    } catch (failure) {
      const isOpen = performance.now() < clock!.overAt
      const isWorthwhile = response ? isOpen || isShown.current : tries === 1
      if (!isWorthwhile || !isOutcomeUnknown(failure)) throw failure
      // If only the reply was lost, the server returns it at once.
      if (tries > 1) {
        setError(failure)
        await wait(isOpen ? hurriedPauseMs : calmPauseMs)
      }
      return sendAnswer(questionId, response, tries + 1)
    }
  }

  async function showResult(reply: DuelAnswerReply) {
    reportMove(reply.duel)
    await storeDuel(reply.duel)
    setResult(reply)
    setStreak(count => (reply.points > 0 ? count + 1 : 0))
    if (!isShown.current) return
    if (reply.timedOut) {
      duelHaptic('timeout')
      playDuelStinger('timeout')
    } else playQuizFeedback(quizVerdict(reply.question.answer))
  }

  const begin = useEffectEvent(() => {
    // The student may only be coming back from other pages. The next question must not open by itself then.
    if (!turn) next()
  })
  useEffect(() => {
    isShown.current = true
    begin()
    return () => {
      isShown.current = false
    }
  }, [])

  return { turn, clock, result, isBusy, isChecking, error, streak, next, answer }
}

function reportMove({ status, myTurn, afarin }: DuelDetail) {
  if (status === 'active' && myTurn) return
  trackEvent('duel_turn_played')
  if (status === 'active') return
  trackEvent('duel_finished')
  if (afarin > 0) notifyLocalChange('afarin')
}
