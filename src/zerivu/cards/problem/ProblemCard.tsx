/*
 * Draws a problem card from the question down to its buttons. `useProblem` holds the input and the
 * actions, while `card.state` tells how many hints are open, which attempts were made and whether
 * the solution is shown. One `problem` object goes to every part below, so the field, the feedback
 * and the buttons agree on the same state. Solving the problem swaps the answer field for praise,
 * and opening the solution removes the field too.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { CardText } from '../CardText'
import { GuidedSteps } from '../GuidedSteps'
import { MathAnswerField } from '../mathField/MathAnswerField'
import { TeachCard, TeachCardHead, TeachNote } from '../TeachCard'
import teach from '../teach.module.css'
import type { TeachingCard } from '../teachingCards'
import { ProblemActions } from './ProblemActions'
import { Feedback, ProblemFeedback } from './ProblemFeedback'
import { SolutionPhotoRow } from './SolutionPhotoRow'
import { type Problem, useProblem } from './useProblem'

/** A problem that the student solves within the conversation. */
export function ProblemCard({ card, messageId }: { card: TeachingCard; messageId: string }) {
  const problem = useProblem(card, messageId)
  const { host, expected, isSolved } = problem
  // `hints` is a count, so the card shows that many from the start of `card.hints`. The solution
  // shows only the first of the answers that "|" separates: "0.5|1/2" appears as "0.5".
  const { attempts, hints, solution } = card.state
  // Without an expected answer there is nothing to compare with, so no field appears. The photo
  // row follows the same condition, but needs a `host` as well.
  const canAnswer = expected !== null && !isSolved && !solution
  // Null leaves the pill without a text, both before the first attempt and after success. Two
  // failed attempts give "۲ بار امتحان".
  const tries = isSolved || attempts.length === 0 ? null : `${toPersianDigits(attempts.length)} بار امتحان`
  return (
    <TeachCard
      kind="problem"
      data-done={isSolved || undefined}
      className={[teach.cardIn, isSolved && 'inset-ring-[1.5px] inset-ring-brand-mark'].filter(Boolean).join(' ')}
    >
      <TeachCardHead
        icon={isSolved ? 'check' : 'target'}
        title={isSolved ? 'حلش کردی!' : 'حالا تو حل کن'}
        pill={tries}
      />
      <CardText text={card.question} className="font-semibold text-[15px] leading-8" />
      {isSolved && <SolvedFeedback problem={problem} />}
      {canAnswer && <AnswerField card={card} problem={problem} />}
      {!isSolved && <ProblemFeedback problem={problem} />}
      {card.hints.slice(0, hints).map((hint, i) => (
        <TeachNote key={i} icon="bulb" label={`اشارهٔ ${toPersianDigits(i + 1)}`}>
          <CardText text={hint} />
        </TeachNote>
      ))}
      {solution && (
        <section className="flex flex-col gap-2.5">
          <h5 className="font-extrabold text-[13px] text-mut">راه کامل</h5>
          <GuidedSteps steps={card.steps} answer={card.answer?.split('|')[0]?.trim()} />
        </section>
      )}
      {canAnswer && host && <SolutionPhotoRow cost={host.photoCost} busy={host.busy} onSend={problem.sendPhoto} />}
      <ProblemActions card={card} problem={problem} />
    </TeachCard>
  )
}

/**
 * A problem can be solved with no `last` attempt at hand, and then the praise stands alone.
 */
function SolvedFeedback({ problem: { last } }: { problem: Problem }) {
  // This holds the feedback text itself, used as a condition. If the judge was "ai" but its
  // feedback is empty, the student's own answer is shown with its lead-in, as for any other judge.
  const isJudged = last?.judge === 'ai' && last.feedback
  return (
    <Feedback tone="ok" lead="آفرین، درسته!">
      {last && !isJudged && 'جوابت: '}
      {last && <CardText text={(isJudged && last.feedback) || last.answer} inline />}
    </Feedback>
  )
}

/**
 * Enter in the field and the check button both lead to `submit`. The number of attempts goes in as
 * `tries`, so each new attempt is a change that the field can react to, and the placeholder then
 * invites another go.
 */
function AnswerField({ card, problem }: { card: TeachingCard; problem: Problem }) {
  // `judging` is null while no answer is being judged. Until it is null again the field is
  // disabled, so the text can't change under the judge.
  const { input, setInput, submit, canSubmit, judging, expected, attempts } = problem
  return (
    <MathAnswerField
      value={input}
      onChange={setInput}
      onSubmit={submit}
      disabled={judging !== null}
      tries={attempts.length}
      placeholder={attempts.length > 0 ? 'یه بار دیگه امتحان کن…' : 'جوابت رو بنویس…'}
      label="جواب تو"
      question={card.question}
      words={expected?.kind === 'text'}
      trailing={
        <Button
          isFinal
          size="sm"
          disabled={!canSubmit}
          // The field keeps the focus, and with it the keyboard its place.
          onPointerDown={event => event.preventDefault()}
          onClick={submit}
        >
          بررسی
        </Button>
      }
    />
  )
}
