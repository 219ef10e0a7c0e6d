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
import { forgetOpenQuestion, keepOpenQuestion, keepTapped, readOpenQuestion } from './openQuestion'
import { type QuestionClock, questionClock } from './questionClock'

/** How long to wait before a call is repeated: while the question's time still runs, and afterwards. */
const hurriedPauseMs = 1000
const calmPauseMs = 5000

/**
 * Plays the student's turn: asks for the questions one after another, and sends the answers. It begins with the question
 * that the student has left open, if there is one.
 */
export function useDuelTurn(duel: DuelDetail, onDone: (duel: DuelDetail) => void) {
  const storeDuel = useStoreDuel()
  const [open] = useState(() => readOpenQuestion(duel))
  const [turn, setTurn] = useState<DuelTurn | null>(open?.turn ?? null)
  const [clock, setClock] = useState<QuestionClock | null>(open?.clock ?? null)
  const [result, setResult] = useState<DuelAnswerReply | null>(null)
  /** A call is running. With an `error`, it is being repeated. */
  const [isBusy, setBusy] = useState(!open)
  /** What the student tapped is being sent. */
  const [isChecking, setChecking] = useState(false)
  const [error, setError] = useState<unknown>(null)
  /** How many answers in a row have earned points. */
  const [streak, setStreak] = useState(0)
  /** The question whose answer was sent. The student's tap and the end of the time must not both be. */
  const sentId = useRef<string | null>(null)
  /** What the student tapped for this question. It counts even if it could not be sent before the time was over. */
  const tapped = useRef<QuizResponse | null>(null)
  const isShown = useRef(true)
  /** A question is being asked for. The student may leave and come back meanwhile, which must not ask a second time. */
  const isAsking = useRef(false)

  function next() {
    isAsking.current = true
    setBusy(true)
    setError(null)
    let askedAt = performance.now()
    const ask = () => {
      askedAt = performance.now()
      return nextDuelQuestion(duel.id)
    }
    // The question may have been dealt although the reply was lost. Its time runs then, and a repeat returns it again.
    persist(ask, askedAt + 1000 * duel.questionSeconds, isOpen => isOpen && isShown.current)
      .then(dealt => showQuestion(dealt, askedAt), setError)
      .then(() => {
        isAsking.current = false
        setBusy(false)
      })
  }

  async function showQuestion(dealt: DuelTurn, askedAt: number) {
    if (dealt.done || !dealt.question) {
      if (dealt.duel) await storeDuel(dealt.duel)
      if (isShown.current) onDone(dealt.duel ?? duel)
      return
    }
    const clock = questionClock(dealt.remaining ?? dealt.seconds ?? duel.questionSeconds, askedAt, performance.now())
    keepOpenQuestion(duel.id, dealt, clock)
    if (!isShown.current) return
    sentId.current = null
    tapped.current = null
    setResult(null)
    setTurn(dealt)
    setClock(clock)
    duelHaptic('question')
  }

  /** Null means that the time is over. */
  function answer(response: QuizResponse | null) {
    const id = turn?.question?.id
    if (!id || result || sentId.current === id) return
    sentId.current = id
    tapped.current = response ?? tapped.current
    if (tapped.current) keepTapped(duel.id, id, tapped.current)
    setBusy(true)
    setChecking(tapped.current !== null)
    setError(null)
    sendAnswer(id, tapped.current)
      .then(showResult, failure => {
        if (!isOutcomeUnknown(failure)) forgetOpenQuestion(duel.id, id)
        sentId.current = null
        setError(failure)
      })
      .then(() => {
        setBusy(false)
        setChecking(false)
      })
  }

  /** What the student tapped is sent until the server has answered. */
  const sendAnswer = (questionId: string, response: QuizResponse | null) =>
    persist(
      () => answerDuelQuestion(duel.id, questionId, response),
      clock!.overAt,
      (isOpen, tries) => (response ? isOpen || isShown.current : tries === 1),
    )

  /**
   * A line is often dead for some seconds only, so the call is repeated while that is worthwhile. `overAt` is when the
   * question's time is over.
   */
  async function persist<Reply>(
    call: () => Promise<Reply>,
    overAt: number,
    isWorthwhile: (isOpen: boolean, tries: number) => boolean,
    tries = 1,
  ): Promise<Reply> {
    try {
      const reply = await call()
      setError(null)
      return reply
    } catch (failure) {
      const isOpen = performance.now() < overAt
      if (!isWorthwhile(isOpen, tries) || !isOutcomeUnknown(failure)) throw failure
      // If only the reply was lost, the server returns it at once.
      if (tries > 1) {
        setError(failure)
        await wait(isOpen ? hurriedPauseMs : calmPauseMs)
      }
      return persist(call, overAt, isWorthwhile, tries + 1)
    }
  }

  async function showResult(reply: DuelAnswerReply) {
    forgetOpenQuestion(duel.id, reply.question.id)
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
    if (!turn && !isAsking.current) next()
  })
  useEffect(() => {
    isShown.current = true
    begin()
    return () => {
      isShown.current = false
    }
  }, [])

  const sendKept = useEffectEvent(() => {
    if (open?.tapped && turn === open.turn) answer(open.tapped)
  })
  useEffect(() => sendKept(), [])

  return { turn, clock, result, isBusy, isChecking, error, streak, next, answer }
}

function reportMove({ status, myTurn, afarin }: DuelDetail) {
  if (status === 'active' && myTurn) return
  trackEvent('duel_turn_played')
  if (status === 'active') return
  trackEvent('duel_finished')
  if (afarin > 0) notifyLocalChange('afarin')
}
