/*
 * Shows one question of a duel at a time with its clock, its options and then its result. The
 * state of the turn comes from `useDuelTurn`, and the music, the ticks and the texts are derived
 * from it. A tap or the end of the time goes to `answer`, the reply comes back as `result`, and
 * the button below it asks for the next question or ends the turn. `error` together with `isBusy`
 * means that a call is being repeated; `error` alone means that the repeats have ended.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { McqAnswer } from '@/quiz/answers/McqAnswer'
import { TrueFalseAnswer } from '@/quiz/answers/TrueFalseAnswer'
import { preloadQuizSounds } from '@/quiz/quizSounds'
import { useTimedQuestion } from '@/ui/activity/useTimedQuestion'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Card } from '@/ui/surfaces/Card'
import { ListNote } from '@/ui/surfaces/ListNote'
import { CardText } from '@/zerivu/cards/CardText'
import { duelHaptic } from '../data/duelHaptic'
import type { DuelDetail } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'
import { TimeBar } from './TimeBar'
import { TurnHead } from './TurnHead'
import { TurnResult } from './TurnResult'
import { useDuelMusic } from './useDuelMusic'
import { useDuelTurn } from './useDuelTurn'
import { useQuestionCountdown } from './useQuestionCountdown'

const lowSeconds = 5
const repeatText = 'به سرور وصل نشدیم؛ خودش دوباره امتحان می‌کنه.'

interface DuelTurnPlayProps {
  duel: DuelDetail
  /** Called once the turn has ended, with the duel as it stands then. */
  onDone: (duel: DuelDetail) => void
}

/** The student's turn, question after question. The server owns the questions, the clock and the points. */
export function DuelTurnPlay({ duel, onDone }: DuelTurnPlayProps) {
  const { turn, clock, result, isBusy, isChecking, error, streak, next, answer } = useDuelTurn(duel, onDone)
  const question = turn?.question ?? null
  const seconds = turn?.seconds ?? duel.questionSeconds
  // The time may end while a tap is still being sent. `answer` ignores the null then, because the
  // question is already marked as sent.
  const left = useQuestionCountdown(clock, result !== null, () => answer(null))
  // Rounded up, so 0.2 s still reads as 1, and 0 appears only when nothing is left.
  const shownSeconds = Math.ceil(left)
  const isOpen = question !== null && !result
  const isLow = isOpen && shownSeconds <= lowSeconds
  useTimedQuestion(true)
  // While an answer is checked the mode is null, so the music stays as it was until the result
  // turns it to rest.
  const music = useDuelMusic(result ? 'rest' : !question || isChecking ? null : isLow ? 'hurry' : 'think')

  const card = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The button that led here is gone. Without this, the keyboard would start again at the top of the page.
    if (document.activeElement === document.body) card.current?.focus({ preventScroll: true })
  }, [question?.id, result])

  // Ticks at 5, 4 and 3, harder at 2 and 1, and not at 0. `isChecking` is read here but is no
  // dependency of the effect below, so a check that fails does not tick again within the same
  // second.
  const tick = useEffectEvent(() => {
    if (isLow && !isChecking && shownSeconds > 0) duelHaptic(shownSeconds > 2 ? 'tick' : 'tickHard')
  })
  useEffect(() => tick(), [isLow, shownSeconds])

  if (!question) {
    return (
      <Card pad="lg">
        {error && !isBusy ? (
          <ListNote
            action={
              <Button size="sm" variant="secondary" onClick={next}>
                دوباره
              </Button>
            }
          >
            {duelErrorText(error)}
          </ListNote>
        ) : (
          <ListNote>{error ? repeatText : 'سؤال بعدی…'}</ListNote>
        )}
      </Card>
    )
  }

  // A question is there from here on, so `turn` is set, and `clock` with it, since both are stored
  // together.
  const Answer = question.type === 'mcq' ? McqAnswer : TrueFalseAnswer
  const trouble = !error ? null : isBusy ? (
    <p role="status" className="text-balance text-center text-[13px] text-mut leading-6">
      {isChecking ? 'به سرور وصل نشدیم؛ جوابت سر جاشه و خودش دوباره فرستاده می‌شه.' : repeatText}
    </p>
  ) : (
    <FieldError>{duelErrorText(error)}</FieldError>
  )
  const time = isChecking ? 'بررسی…' : `${toPersianDigits(shownSeconds)} ثانیه`
  return (
    <Card ref={card} tabIndex={-1} pad="lg" className="flex flex-col gap-3.5 outline-none">
      <TurnHead
        turn={turn!}
        time={result ? null : time}
        isLow={isLow}
        isMusicOn={music.isOn}
        onToggleMusic={music.toggle}
      />
      <TimeBar
        seconds={seconds}
        endsAt={clock!.endsAt}
        left={left}
        isLow={isLow}
        isStopped={isChecking || result !== null}
      />
      <CardText text={question.prompt} className="font-bold text-[15.5px] leading-7.5" />
      <Answer
        question={result?.question ?? question}
        disabled={isBusy || result !== null}
        onSubmit={response => {
          preloadQuizSounds()
          answer(response)
        }}
      />
      {result ? (
        <>
          <TurnResult reply={result} streak={streak} opponentName={duel.opponent.firstName} />
          {/* This stays in reach where the explanation is longer than the screen. */}
          <div className="sticky bottom-[calc(12px+var(--study-safe-area-bottom))] flex flex-col gap-2">
            {trouble && <div className="rounded-vm-lg bg-surf py-1">{trouble}</div>}
            <NextButton duel={result.duel} isBusy={isBusy} onNext={next} onDone={onDone} />
          </div>
        </>
      ) : (
        trouble
      )}
    </Card>
  )
}

interface NextButtonProps {
  duel: DuelDetail
  isBusy: boolean
  onNext: () => void
  onDone: (duel: DuelDetail) => void
}

/**
 * The duel comes from the reply to the answer and not from the start of the turn, since only the
 * reply tells whether this answer was the last one.
 */
function NextButton({ duel, isBusy, onNext, onDone }: NextButtonProps) {
  const isOver = duel.status !== 'active'
  // An active duel with `myTurn` asks for the next question. Without it, or with another status,
  // the button hands the duel to `onDone` and makes no further call.
  const isTurnOver = isOver || !duel.myTurn
  // A declined duel is also over, so its label has to be chosen before the one for `isOver`.
  const isDeclined = duel.status === 'declined'
  return (
    // It may cover the option that she has just tapped, and the time of the next question runs at once.
    <Button size="lg" block isFinal loading={isBusy} onClick={() => (isTurnOver ? onDone(duel) : onNext())}>
      {isDeclined ? 'باشه' : isOver ? 'ببین کی برد' : isTurnOver ? 'تموم شد؛ نوبت حریف' : 'سؤال بعدی'}
    </Button>
  )
}
