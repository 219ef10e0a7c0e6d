import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { ApiError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { QuizResponse } from '@/quiz/quizRecords'
import { playQuizFeedback } from '@/quiz/quizSounds'
import { quizVerdict } from '@/quiz/quizVerdict'
import { answerDuelQuestion, nextDuelQuestion } from '../data/duelApi'
import { duelHaptic } from '../data/duelHaptic'
import { useStoreDuel } from '../data/duelQueries'
import type { DuelAnswerReply, DuelDetail, DuelTurn } from '../data/duelRecords'
import { playDuelStinger } from '../music/duelMusic'

/** Plays the student's turn: asks for the questions one after another, and sends the answers. */
export function useDuelTurn(duel: DuelDetail, onDone: (duel: DuelDetail) => void) {
  const storeDuel = useStoreDuel()
  const [turn, setTurn] = useState<DuelTurn | null>(null)
  const [result, setResult] = useState<DuelAnswerReply | null>(null)
  const [isBusy, setBusy] = useState(true)
  /** What the student tapped is being sent. */
  const [isChecking, setChecking] = useState(false)
  const [error, setError] = useState<unknown>(null)
  /** How many answers in a row have earned points. */
  const [streak, setStreak] = useState(0)
  /** The question whose answer was sent. The student's tap and the end of the time must not both be. */
  const sentId = useRef<string | null>(null)
  const isShown = useRef(true)

  function next() {
    setBusy(true)
    setError(null)
    nextDuelQuestion(duel.id)
      .then(showQuestion, setError)
      .then(() => setBusy(false))
  }

  async function showQuestion(dealt: DuelTurn) {
    if (dealt.done || !dealt.question) {
      if (dealt.duel) await storeDuel(dealt.duel)
      if (isShown.current) onDone(dealt.duel ?? duel)
      return
    }
    if (!isShown.current) return
    sentId.current = null
    setResult(null)
    setTurn(dealt)
    duelHaptic('question')
  }

  /** Null means that the time is over. */
  function answer(response: QuizResponse | null) {
    const id = turn?.question?.id
    if (!id || result || sentId.current === id) return
    sentId.current = id
    setBusy(true)
    setChecking(response !== null)
    setError(null)
    sendAnswer(duel.id, id, response)
      .then(showResult, failure => {
        sentId.current = null
        setError(failure)
      })
      .then(() => {
        setBusy(false)
        setChecking(false)
      })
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

  return { turn, result, isBusy, isChecking, error, streak, next, answer }
}

/** Sends the answer a second time if only its reply may have been lost. The server then returns the first reply. */
async function sendAnswer(duelId: string, questionId: string, response: QuizResponse | null) {
  const send = () => answerDuelQuestion(duelId, questionId, response)
  return send().catch(error => {
    if (error instanceof ApiError && error.status === 0) return send()
    throw error
  })
}

function reportMove({ status, myTurn, afarin }: DuelDetail) {
  if (status === 'active' && myTurn) return
  trackEvent('duel_turn_played')
  if (status === 'active') return
  trackEvent('duel_finished')
  if (afarin > 0) notifyLocalChange('afarin')
}
