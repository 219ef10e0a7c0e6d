/*
 * Asks the student the questions that a plan depends on, saves the answers to memory and then
 * reports them to the caller. Values that came with the questions seed the picks, each toggle
 * replaces the picks, and the groups, badges and completeness are worked out from them on each
 * render. Once sent, or when its message is no longer the last, the form gives way to a closed
 * summary. The order when sending matters: `onSent` runs after the save has succeeded, not before.
 */
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useMemoryIntake } from '../../memory/data/memoryQueries'
import { ClosedForm, FormFrame } from './FormFrame'
import { FormGroup, FormQuestion, NeededBadge } from './FormQuestion'
import type { FormPicks } from './formPicks'
import {
  type IntakeQuestion,
  intakeAnswers,
  intakeGroups,
  isFromMemory,
  isIntakeComplete,
  toggleIntakePick,
} from './intakeForm'
import { useFormPicks } from './useFormPicks'

interface CounselIntakeFormProps {
  messageId: string
  questions: readonly IntakeQuestion[]
  /** The form belongs to the last message. */
  live: boolean
  /**
   * Closes the form even while it is live, and decides whether the summary lists the answers.
   */
  sent: boolean
  /** An answer is being received. */
  busy: boolean
  /** Says what a message costs. */
  price: string
  /** Called once the answers are in the student's memory. */
  onSent: (answers: FormPicks) => void
}

/**
 * Keeps the closed summary short. Labels past the twelfth are dropped without a sign.
 */
const mostLabels = 12

/** Asks what a plan has to fit. What the memory knows is filled in. */
export function CounselIntakeForm(props: CounselIntakeFormProps) {
  const { messageId, questions, live, sent, busy, price, onSent } = props
  // An empty list of values counts as unknown, just like a missing one. The length of this list is
  // also the number that the form's intro reports as filled in.
  const known = questions.filter(({ values }) => values?.length)
  // The message's id is part of the key, so forms of different messages don't share picks. The
  // starting picks are keyed by dimension, the same key that the questions look themselves up by
  // below.
  const [picks, setPicks] = useFormPicks(
    `intake ${messageId}`,
    live && !sent,
    Object.fromEntries(known.map(({ dimension, values = [] }) => [dimension, values])),
  )
  const intake = useMemoryIntake()

  // Stays below the hooks, which have to run in the same order whether the form is open or closed.
  if (sent || !live) {
    // Reads the questions' own values, not the local picks. Labels follow the order of the
    // options, and a value that matches no option adds nothing.
    const labels = questions.flatMap(({ options, values = [] }) =>
      options.filter(({ id }) => values.includes(id)).map(({ label }) => label),
    )
    return (
      <ClosedForm
        title={sent ? 'جواب‌هات ثبت شد؛ برنامه از روی همین‌ها چیده می‌شه' : 'فرم قبل از برنامه'}
        labels={sent ? labels.slice(0, mostLabels) : []}
      />
    )
  }

  // Guards the button and also chooses the status text: the price shows once the form is complete,
  // and before that a request to answer the needed questions.
  const isComplete = isIntakeComplete(questions, picks)
  function send() {
    trackEvent('ai_intake_send')
    // Taken once, so the caller gets exactly the answers that were saved, even if a pick changes
    // while the save is running. The empty second handler keeps a failed save from becoming an
    // unhandled rejection; the student learns of it through `intake.isError`, and the picks aren't
    // touched here.
    const answers = intakeAnswers(questions, picks)
    // The callbacks of `mutate` are dropped when the tutor is closed meanwhile, but the plan is still wanted.
    intake.mutateAsync(answers).then(
      () => onSent(answers),
      () => {},
    )
  }

  return (
    <FormFrame
      label="سؤال‌های قبل از برنامه"
      kicker="قبل از برنامه"
      title="یه نگاه به این‌ها بنداز، بعد می‌چینم"
      line={
        known.length > 0
          ? toPersianDigits(
              `${known.length} تا از ${questions.length} رو از قبل می‌دونستم و پر کردم؛ هرجاش فرق کرده عوضش کن.`,
            )
          : 'هر چی جواب بدی یادم می‌مونه و برنامه دقیقاً با همین‌ها چیده می‌شه.'
      }
    >
      {intakeGroups(questions, picks).map(group => (
        <FormGroup key={group.title} title={group.title}>
          {group.questions.map(question => {
            // A question without picks has no entry yet. An empty list lets a needed question show
            // its badge, which goes before the one for memory.
            const picked = picks[question.dimension] ?? []
            return (
              <FormQuestion
                key={question.dimension}
                question={question.question}
                badge={
                  question.need && picked.length === 0 ? (
                    <NeededBadge />
                  ) : (
                    isFromMemory(question, picked) && <MemoryBadge />
                  )
                }
                options={question.options}
                picked={picked}
                onToggle={option => setPicks(toggleIntakePick(picks, question, option))}
              />
            )
          })}
        </FormGroup>
      ))}
      <div data-stagger className="flex flex-col gap-2">
        <Button
          isFinal
          size="lg"
          block
          icon={<Icon name="cal" size={18} />}
          loading={intake.isPending}
          disabled={!isComplete || busy}
          onClick={send}
        >
          با همین‌ها برنامه‌ام رو بچین
        </Button>
        <p role="status" className="text-center text-[11.5px] text-faint leading-5">
          {intake.isError
            ? 'ثبت نشد؛ یه بار دیگه بزن.'
            : isComplete
              ? `برنامه فقط یه پیشنهاده تا خودت بریزیش تو «برنامه» • ${price}`
              : 'سؤال‌های «لازم» رو جواب بده'}
        </p>
      </div>
    </FormFrame>
  )
}

const MemoryBadge = () => (
  <span className="flex items-center gap-1 rounded-full bg-violet-quiet px-2 py-0.5 font-extrabold text-[10.5px] text-violet">
    <Icon name="brain" size={11} />
    از حافظه
  </span>
)
