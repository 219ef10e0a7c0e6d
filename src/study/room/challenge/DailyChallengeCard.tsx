/*
 * Draws the challenge card and chooses its content by the phase, which comes from the fetched
 * state and `isHeld`. The mutations of useChallenge change that state, while the card itself
 * remembers only whether it is unfolded and whether the questions are held. A successful start or
 * any answer sets the hold, and `finish` releases it, which lets a finished challenge move on from
 * its questions to the result. Two small hooks add the delayed scrolling and the opening on
 * request from another screen.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { describeError } from '@/core/api/apiError'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { QuizQuestion } from '@/quiz/quizRecords'
import { useTimedQuestion } from '@/ui/activity/useTimedQuestion'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FeatureCard, FeatureCardSkeleton } from '@/ui/surfaces/FeatureCard'
import type { Citation } from '@/zerivu/entry/citations'
import { askNotifyOnce } from '../../data/afterRound/notifyAfterRound'
import { useStudyStore } from '../../data/store/studyStore'
import { challengeOpenStore } from '../data/challengeOpen'
import { ChallengeBoardView } from './ChallengeBoardView'
import { ChallengeIntro } from './ChallengeIntro'
import { ChallengePlayView } from './ChallengePlayView'
import { ChallengeResultView } from './ChallengeResultView'
import { challengePhase, challengeSubtitle, challengeTitle, challengeWhyDraft } from './challengeTexts'
import { useChallenge } from './useChallenge'

interface DailyChallengeCardProps {
  /** True while the student can see the study room. */
  visible: boolean
  /** Opens the tutor with a new chat and the text in its composer. */
  onAskFresh?: (text: string) => void
  onOpenCitation?: (citation: Citation) => void
  canOpenCitation?: (citation: Citation) => boolean
}

/**
 * Shared by the error card and the real one, so that the card keeps its look when loading fails.
 */
const look = { tone: '#6BB6FF', tile: <CompetitionBadge name="challenge" size={44} /> }

/** The few questions that everybody of a grade gets on a day, which each student plays once and against the clock. */
export function DailyChallengeCard({ visible, onAskFresh, onOpenCitation, canOpenCitation }: DailyChallengeCardProps) {
  const { state, board, start, answer } = useChallenge(visible)
  const isHidden = !useStudyStore(({ preferences }) => preferences.presence_enabled)
  const [isExpanded, setExpanded] = useState(false)
  // Keeps the questions on the screen until the grade of the last one has been seen.
  const [isHeld, setHeld] = useState(false)
  const { card, scrollToCard } = useScrollToCard()
  // A request that comes while the room is out of sight or the challenge isn't ready stays in the
  // store and is served later.
  useOpenRequest(visible && state.data?.status === 'ready', () => {
    setExpanded(true)
    scrollToCard()
  })

  const challenge = state.data
  // Null stands for two cases that the returns below tell apart: nothing is loaded yet, or this
  // student has no challenge.
  const phase = challenge ? challengePhase(challenge, isHeld) : null
  // The clock may be running before a reply says so.
  const isUnsure = challenge ? challenge.is_unsure : state.isFetching
  useTimedQuestion(phase === 'play' || start.isPending || isUnsure === true)
  // The count stays above zero while a retry runs, whereas the query's error status is reset by a
  // refetch without data. So the retry card stays in place with its button disabled and doesn't
  // flicker back to the skeleton.
  if (!challenge && state.errorUpdateCount > 0) {
    return (
      <FeatureCard
        {...look}
        title="چالش امروز"
        subtitle="الان نیومد"
        cta="دوباره"
        disabled={state.isFetching}
        onClick={() => void state.refetch()}
      />
    )
  }
  if (!challenge) return <FeatureCardSkeleton />
  // The hooks are all called above these returns, because their order must be the same in every
  // render.
  if (!phase) return null

  function begin() {
    trackEvent('challenge_open')
    // The intro shows an answer error in preference to a start error, so an old one would hide why
    // this start failed.
    answer.reset()
    start.mutate(undefined, {
      onSuccess() {
        // Reached only if the start counted. After a failed one nothing is held or scrolled, and
        // the intro can show the error.
        setHeld(true)
        // The clock runs now, so the student must not have to look for the options.
        scrollToCard()
      },
    })
  }

  // Without the hold a finished challenge is in its `done` phase, and being expanded it shows the
  // result at once, with no further tap.
  function finish() {
    setHeld(false)
    setExpanded(true)
    trackEvent('challenge_done')
    // The check for a missing challenge above doesn't narrow the type inside a function
    // declaration. The assertion holds because `finish` is only passed to the play view, which is
    // rendered after that check.
    askNotifyOnce('challenge', challenge!.day)
  }

  function askWhy(question: QuizQuestion) {
    trackEvent('challenge_ask_zerivu')
    onAskFresh?.(challengeWhyDraft(question))
  }

  const canFold = phase === 'intro' || phase === 'done'
  // `isExpanded` keeps its value through phases that can't fold, so it must not be read alone: the
  // questions in `play` show whatever it says.
  const isOpen = canFold && isExpanded
  const answerError = answer.error && describeError(answer.error)
  return (
    <div ref={card} className="scroll-mt-20">
      <FeatureCard
        {...look}
        label="چالش روز اتاق"
        title={<span className="line-clamp-2 whitespace-normal">{challengeTitle(challenge)}</span>}
        subtitle={challengeSubtitle(phase, challenge)}
        cta={phase === 'intro' && !isOpen && !challenge.is_unsure && 'بزن بریم'}
        trailing={canFold ? <FoldMark isOpen={isOpen} /> : <span />}
        onClick={canFold ? () => setExpanded(!isExpanded) : undefined}
      >
        {phase === 'play' && (
          <ChallengePlayView
            questions={challenge.questions}
            startedAt={challenge.started_at}
            skewMs={challenge.skew_ms}
            busy={answer.isPending}
            error={answerError}
            onAnswer={({ id }, response) => {
              // Set before the call, because the reply to the last answer can mark the challenge
              // as finished and would switch to the result before its grade is seen. `begin` alone
              // isn't enough: a student who returns to a started challenge never runs it.
              setHeld(true)
              answer.mutate({ id, response })
            }}
            onDone={finish}
          />
        )}
        {phase === 'intro' && isOpen && (
          <ChallengeIntro
            challenge={challenge}
            busy={start.isPending}
            error={answerError ?? (start.error && describeError(start.error))}
            onStart={begin}
          >
            {board && <ChallengeBoardView board={board} rows={3} hidden={isHidden} />}
          </ChallengeIntro>
        )}
        {phase === 'done' && isOpen && challenge.result && (
          <div className="flex flex-col gap-4">
            <ChallengeResultView
              result={challenge.result}
              questions={challenge.questions}
              onOpenPage={onOpenCitation}
              canOpenPage={canOpenCitation}
              onAskWhy={onAskFresh && askWhy}
            />
            {board && <ChallengeBoardView board={board} rows={20} hidden={isHidden} />}
          </div>
        )}
      </FeatureCard>
    </div>
  )
}

const FoldMark = ({ isOpen }: { isOpen: boolean }) => (
  <Icon
    name="chev"
    size={15}
    strokeWidth={2.4}
    className={mergeClassNames(
      'shrink-0 text-faint transition-[rotate] duration-300',
      isOpen ? 'rotate-180' : 'rotate-90',
    )}
  />
)

/**
 * The wait before scrolling, in ms. If it were shorter than the unfolding, the scroll would aim at
 * a layout that is still changing.
 */
const unfoldMs = 420

/** Scrolls to the card once it has its new height. */
function useScrollToCard() {
  const card = useRef<HTMLDivElement>(null)
  const scrolling = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isStill = useReducedMotion()
  // Drops a scroll that is still waiting when the card goes away.
  useEffect(() => () => clearTimeout(scrolling.current), [])

  function scrollToCard() {
    // A second call within the wait replaces the first, so the page scrolls once.
    clearTimeout(scrolling.current)
    scrolling.current = setTimeout(
      () => card.current?.scrollIntoView({ block: 'start', behavior: isStill ? 'instant' : 'smooth' }),
      unfoldMs,
    )
  }
  return { card, scrollToCard }
}

/** Calls back when another screen has asked for the challenge and it is ready. */
function useOpenRequest(isReady: boolean, onOpen: () => void) {
  const isWanted = useStore(challengeOpenStore, ({ wanted }) => wanted)
  // The caller passes a new function on each render. As an effect event it is always the latest
  // one, yet it doesn't make the effect run again.
  const open = useEffectEvent(onOpen)
  useEffect(() => {
    if (!isWanted || !isReady) return
    // Taken back before opening, so that one request opens the card once. The effect then runs
    // again with `isWanted` false and returns early.
    challengeOpenStore.setState({ wanted: false })
    open()
  }, [isWanted, isReady])
}
