/*
 * Asks follow-up questions about a report card and sends the card and the answers as one message.
 * The picks live in useFormPicks under a name built from the message id; each chip click stores a
 * new picks object, and sending turns it into text with reportCheckText and hands both to the
 * caller. Once the form is sent, or is no longer live, a closed summary takes its place, built
 * from the stored answers and not from the local picks.
 */
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ClosedForm, FormFrame } from './FormFrame'
import { FormGroup, FormQuestion, NeededBadge } from './FormQuestion'
import { type FormPicks, togglePick } from './formPicks'
import { type ReportCheck, reportCheckText, reportCounts, reportScores } from './reportCheck'
import { useFormPicks } from './useFormPicks'

interface ReportCheckFormProps {
  messageId: string
  view: ReportCheck
  /** The form belongs to the last message. */
  live: boolean
  /** An answer is being received. */
  busy: boolean
  /** Says what a message costs. */
  price: string
  /**
   * Receives the same answers twice: as readable text, and as option ids by question id.
   */
  onSend: (text: string, picks: FormPicks) => void
}

const formLabel = 'سؤال‌های قبل از تحلیل کارنامه'
/**
 * The closed summary shows at most this many distinct labels.
 */
const mostLabels = 10

/** Shows the report card as the counsellor read it, and asks where the marks were lost. */
export function ReportCheckForm({ messageId, view, live, busy, price, onSend }: ReportCheckFormProps) {
  const { subjects, questions, sent, answers } = view
  // Has to run before the early return below, because React needs the same hooks on each render.
  // With the form closed, the hook passes on the picks it opened with instead of the current ones.
  const [picks, setPicks] = useFormPicks(`report ${messageId}`, live && !sent, answers ?? {})

  if (sent || !live) {
    // The labels follow the order of the questions and their options, not the order of picking.
    // Without stored answers no option passes the filter and the list is empty.
    const labels = questions.flatMap(({ id, options }) =>
      options.filter(option => answers?.[id]?.includes(option.id)).map(({ label }) => label),
    )
    // Repeats are removed before the cut, so twelve labels of which three are repeats give nine
    // chips, not ten minus the repeats.
    return (
      <ClosedForm
        title={sent ? 'جواب‌هات رسید؛ تحلیل از روی همین‌هاست' : formLabel}
        labels={[...new Set(labels)].slice(0, mostLabels)}
      />
    )
  }

  // An empty array has length 0, so taking back the only pick of a needed question blocks sending
  // again. Questions without `need` don't block it.
  const isComplete = questions.every(({ id, need }) => !need || picks[id]?.length)
  // Makes no check of its own: it relies on the button being disabled while needed answers are
  // missing or a reply is arriving.
  function send() {
    trackEvent('ai_report_check_send')
    onSend(reportCheckText(view, picks), picks)
  }
  // Draws a question for either group below. A needed question wears its badge until something is
  // picked; after that, a question with `multi` shows the hint in the same place. A toggle copies
  // the picks of the other questions and replaces only this one's.
  const questionOf = (question: ReportCheck['questions'][number]) => {
    const picked = picks[question.id] ?? []
    return (
      <FormQuestion
        key={question.id}
        question={question.question}
        badge={
          question.need && picked.length === 0 ? (
            <NeededBadge />
          ) : (
            question.multi && <span className="font-normal text-[11.5px] text-faint">(تا دو تا)</span>
          )
        }
        options={question.options}
        picked={picked}
        onToggle={option => setPicks({ ...picks, [question.id]: togglePick(picked, option, question) })}
      />
    )
  }
  // Splits on whether `subject` is set, the same test by which reportCheckText decides where an
  // answer goes in the message.
  const aboutSubjects = questions.filter(({ subject }) => subject)
  const scores = reportScores(view)

  return (
    <FormFrame
      label={formLabel}
      kicker="قبل از تحلیل"
      title="کارنامه می‌گه چقدر رفت؛ تو بگو چرا"
      line="با این چند تا جواب، تحلیل درس به درس و ریشه‌ای می‌شه، نه کلی."
    >
      <div data-stagger className="flex flex-col gap-2.5 rounded-vm-lg bg-ink/4 p-3">
        {scores.length > 0 && (
          <p className="flex gap-2">
            {scores.map(score => (
              <span key={score} className="rounded-full bg-surf px-3 py-1 font-extrabold text-[12px] text-ink">
                {score}
              </span>
            ))}
          </p>
        )}
        <ul className="divide-y divide-line">
          {subjects.map((subject, place) => (
            <ReportSubjectRow key={place} subject={subject} />
          ))}
        </ul>
      </div>
      {aboutSubjects.length > 0 && (
        <FormGroup title="ریشهٔ نمره‌های از دست رفته">{aboutSubjects.map(questionOf)}</FormGroup>
      )}
      <FormGroup title="سر جلسه و قبلش">{questions.filter(({ subject }) => !subject).map(questionOf)}</FormGroup>
      <div data-stagger className="flex flex-col gap-2">
        <Button
          isFinal
          size="lg"
          block
          icon={<Icon name="chart" size={18} />}
          disabled={!isComplete || busy}
          onClick={send}
        >
          با این جواب‌ها کامل تحلیل کن
        </Button>
        <p className="text-center text-[11.5px] text-faint leading-5">
          {isComplete ? `ریشه‌ها و قوت و ضعفت یادم می‌مونه • ${price}` : 'دلیل هر درس «لازم» رو بزن'}
        </p>
      </div>
    </FormFrame>
  )
}

/**
 * Compared with a strict "less than": 29 is coloured as low and 30 isn't.
 */
const lowPercent = 30

function ReportSubjectRow({ subject }: { subject: ReportCheck['subjects'][number] }) {
  const { name, percent } = subject
  // A missing percent isn't low; it is drawn as a dash in the normal colour. Zero is a real mark
  // and does count as low.
  const isLow = percent !== undefined && percent < lowPercent
  return (
    <li className="flex items-center gap-2.5 py-2 text-[11.5px] text-faint">
      <b className="min-w-0 flex-1 truncate font-bold text-[13px] text-ink">{name}</b>
      {reportCounts(subject).map(({ key, text }) => (
        <span key={key} className={mergeClassNames('shrink-0', key === 'wrong' && 'text-ember-text')}>
          {text}
        </span>
      ))}
      <b
        className={mergeClassNames(
          'min-w-10 shrink-0 text-end font-black text-[13px]',
          isLow ? 'text-ember-text' : 'text-ink',
        )}
      >
        {percent === undefined ? '—' : `${toPersianDigits(percent)}٪`}
      </b>
    </li>
  )
}
