import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { QuestionScope } from '../chat/questionContext'
import {
  isWalk,
  type LessonWalk,
  lessonReviewPages,
  lessonReviewRange,
  reviewRequest,
  splitStepLabel,
  stepRequest,
} from './lessonWalk'
import { TeachCard, TeachCardHead } from './TeachCard'

interface LessonWalkCardProps {
  lesson: LessonWalk
  /** Its answer is the last message of the conversation. */
  live: boolean
  busy: boolean
  /** Its answer is the newest one with a lesson, from where a walk can be resumed. */
  resume: boolean
  /** Asks the tutor, as the student's next question. */
  onStep: (text: string, scope?: QuestionScope) => void
}

/** Shows where the student is in a lesson that takes several answers, and goes on from there. */
export function LessonWalkCard({ lesson, live, busy, resume, onStep }: LessonWalkCardProps) {
  const walk = isWalk(lesson)
  const { title, current, steps } = lesson
  const next = current < steps.length ? current + 1 : null
  const nextLabel = steps[current]?.label ?? ''
  const icon = walk ? 'book' : 'layers'
  const place = toPersianDigits(`${walk ? 'تکهٔ' : 'قدم'} ${current} از ${steps.length}`)

  function goTo(number: number) {
    if (busy) return
    trackEvent(walk ? 'ai_walk_step' : 'ai_lesson_step')
    const { text, scope } = stepRequest(lesson, number)
    onStep(text, scope)
  }
  function review(kind: 'quiz' | 'summary') {
    if (busy) return
    trackEvent(kind === 'quiz' ? 'ai_walk_quiz' : 'ai_walk_summary')
    onStep(reviewRequest(lesson, kind))
  }

  if (!live) {
    const past = 'flex max-w-full items-center gap-2 self-start rounded-full px-3.5 py-1.5 text-[12.5px] leading-6'
    if (walk && resume && next) {
      return (
        <button
          type="button"
          data-final
          disabled={busy}
          onClick={() => goTo(next)}
          className={mergeClassNames(past, 'press-96 bg-brand-quiet font-bold text-brand-text disabled:opacity-55')}
        >
          <Icon name={icon} size={15} className="shrink-0" />
          <span className="truncate">{`ادامهٔ «${title}»: ${nextLabel}`}</span>
        </button>
      )
    }
    return (
      <p className={mergeClassNames(past, 'bg-ink/4 text-mut')}>
        <Icon name={icon} size={15} className="shrink-0" />
        <span className="truncate">{`${title} • ${place}`}</span>
      </p>
    )
  }
  return (
    <TeachCard data-final kind={walk ? 'walk' : 'lesson'}>
      <TeachCardHead
        data-stagger
        icon={icon}
        title={title}
        sub={`${walk ? 'شرح خط به خط' : 'درس قدم‌به‌قدم'} • ${place}`}
      />
      <div data-stagger aria-hidden="true" className="flex gap-1">
        {steps.map((_, i) => (
          <span
            key={i}
            data-enter-fill={i + 1 === current || undefined}
            className={mergeClassNames('h-1 flex-1 rounded-full', trackColors[stateOf(i + 1, current)])}
          />
        ))}
      </div>
      <StepList lesson={lesson} busy={busy} onPick={goTo} />
      {next ? (
        <Button
          data-stagger
          block
          disabled={busy}
          trailing={<Icon name="back" size={17} strokeWidth={2.4} className="rotate-180" />}
          onClick={() => goTo(next)}
        >
          {walk ? `ادامه: ${nextLabel}` : 'بریم قدم بعد'}
        </Button>
      ) : (
        <p data-stagger className="text-[12.5px] text-mut leading-6">
          {walk
            ? 'این آخرین تکه بود؛ کل بخش رو با هم خوندیم.'
            : 'این آخرین قدم بود. یه آزمونک از کل درس بزن تا ببینی چقدر جا افتاده.'}
        </p>
      )}
      {walk && <WalkReview lesson={lesson} isComplete={!next} busy={busy} onReview={review} />}
    </TeachCard>
  )
}

type StepState = 'done' | 'current' | 'ahead'
const stateOf = (number: number, current: number): StepState =>
  number < current ? 'done' : number === current ? 'current' : 'ahead'

const trackColors = { done: 'bg-brand-mark', current: 'bg-grad-brand', ahead: 'bg-line-strong' }
const markColors = {
  done: 'bg-brand text-on-brand',
  current: 'bg-grad-brand text-on-brand',
  ahead: 'bg-raised text-faint inset-ring-[1.5px] inset-ring-line-strong',
}

interface StepListProps {
  lesson: LessonWalk
  busy: boolean
  onPick: (number: number) => void
}

/** Between the marks of a walk runs a line. */
const connector =
  'not-last:before:absolute not-last:before:start-[19px] not-last:before:top-8 not-last:before:-bottom-2 not-last:before:w-0.5 not-last:before:bg-line-strong'

const StepList = ({ lesson, busy, onPick }: StepListProps) => (
  <ol data-stagger className="-mx-2 flex flex-col">
    {lesson.steps.map((step, i) => {
      const state = stateOf(i + 1, lesson.current)
      const { title, place } = splitStepLabel(step.label)
      const isCurrent = state === 'current'
      return (
        <li
          key={i}
          className={mergeClassNames(
            'relative',
            isWalk(lesson) && [connector, state === 'done' && 'before:bg-brand-mark'],
          )}
        >
          <button
            type="button"
            data-state={state}
            aria-current={isCurrent ? 'step' : undefined}
            disabled={busy || isCurrent}
            onClick={() => onPick(i + 1)}
            className={mergeClassNames(
              'flex min-h-10 w-full items-center gap-2.5 rounded-vm-md px-2 py-1.5 text-start text-[13.5px] leading-6',
              isCurrent ? 'bg-brand-quiet font-extrabold' : 'hover:bg-ink/4 disabled:opacity-60',
              state === 'done' && 'text-mut',
            )}
          >
            <span
              className={mergeClassNames(
                'relative grid size-6 shrink-0 place-items-center rounded-full font-extrabold text-[12px] leading-none',
                markColors[state],
              )}
            >
              {state === 'done' ? (
                <Icon name="check" size={12} strokeWidth={3.2} />
              ) : (
                <span className="label-middle">{toPersianDigits(i + 1)}</span>
              )}
            </span>
            <span className="min-w-0 flex-1">{title}</span>
            {isCurrent && <span className="shrink-0 text-[11.5px] text-brand-text">الان</span>}
            {!isCurrent && place && <span className="shrink-0 text-[11.5px] text-faint">{place}</span>}
          </button>
        </li>
      )
    })}
  </ol>
)

interface WalkReviewProps {
  lesson: LessonWalk
  isComplete: boolean
  busy: boolean
  onReview: (kind: 'quiz' | 'summary') => void
}

function WalkReview({ lesson, isComplete, busy, onReview }: WalkReviewProps) {
  const pages = lessonReviewPages(lessonReviewRange(lesson))
  return (
    <section data-stagger className="flex flex-col gap-2.5 border-line border-t pt-3">
      <p className="flex items-center gap-2 font-bold text-[12.5px] text-mut">
        {isComplete ? 'مرور کل بخش' : 'مرور تا اینجا'}
        {pages && <span className="rounded-full bg-ink/6 px-2 font-semibold text-[11px] leading-5">صفحهٔ {pages}</span>}
      </p>
      <div className="grid grid-cols-2 gap-2">
        <Button
          size="sm"
          variant="tonal"
          disabled={busy}
          icon={<Icon name="quiz" size={16} />}
          onClick={() => onReview('quiz')}
        >
          آزمونک بگیر
        </Button>
        <Button
          size="sm"
          variant="tonal"
          disabled={busy}
          icon={<Icon name="summary" size={16} />}
          onClick={() => onReview('summary')}
        >
          خلاصه کن
        </Button>
      </div>
    </section>
  )
}
