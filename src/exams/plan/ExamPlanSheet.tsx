/*
 * Shows an exam's plan in a drawer and, if the student agrees, writes it to the planner.
 * `ExamPlanSheet` owns the writing and its progress, while `PlanSheetBody` owns the mode: stored
 * pieces, a new plan, or a plan that replaces the unread pieces. The footer switches the mode and
 * sends the drafts of the shown plan back up to `write`. During a write the body keeps its last
 * props, so the list does not change under the student.
 */
import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { Badge } from '@/ui/surfaces/Badge'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { ExamSitting } from '../data/examRecords'
import { ExamPlanArt } from '../ExamPlanArt'
import { ExamPlanDayRow, ExamPlanPieceLine } from './ExamPlanDayRow'
import { type ExamPlan, type ExamPlanDraft, planRoundMinutes, roundsInMinutes } from './examPlan'
import { PlanSheetFooter, type PlanSheetMode } from './PlanSheetFooter'
import { plannedPagesText, replaceablePieces, type ScheduledPiece, scheduledDays } from './scheduledPieces'

/**
 * Pages per day above which a plan gets a warning; 35 itself does not.
 */
const heavyPages = 35

interface ExamPlanSheetProps {
  open: boolean
  /**
   * Only the mode to start in. `replan` is missing here because it is reached from inside the
   * sheet.
   */
  mode: 'new' | 'view'
  /** What is still missing from the planner. */
  plan: ExamPlan
  /** What a plan would hold if all unread pieces were removed first. */
  replan: ExamPlan
  /**
   * The pieces already in the planner, read ones included.
   */
  scheduled: readonly ScheduledPiece[]
  sitting: ExamSitting
  /**
   * Called when the drawer is dismissed, after a successful write, and before the tutor is asked.
   */
  onClose: () => void
  /**
   * Has to reject when a draft could not be stored, since that is what stops the series.
   */
  onAdd: (draft: ExamPlanDraft) => Promise<unknown>
  /** Replaces the unread pieces of the exam. */
  onReplan: (drafts: ExamPlanDraft[]) => Promise<unknown>
  /** While the tutor's counsel is available, this sheet writes nothing itself. */
  counsel: { price: string; onAsk: (replan: boolean) => void } | null
}

const title = 'برنامهٔ این آزمون'

export function ExamPlanSheet(props: ExamPlanSheetProps) {
  const { open, onClose, onAdd, onReplan } = props
  const opening = useOpeningKey(open)
  // The number of drafts stored so far, or null while nothing is being written. 0 already means
  // that a write has begun, so it must be compared with null and not tested for truth.
  const [written, setWritten] = useState<number | null>(null)
  // The plan is what is missing from the planner. While it is being written it would shrink task by task.
  const shown = useLastShown(open && written === null ? props : null)

  function write(drafts: ExamPlanDraft[], isReplan: boolean) {
    // Drops a second tap during a write, which would store the same drafts twice.
    if (written !== null) return
    trackEvent(isReplan ? 'exam_plan_redo' : 'exam_plan_all')
    // Set before the first call, so that the shown plan is held from the start. A replan gives no
    // count and stays at 0 until it ends.
    setWritten(0)
    // A new plan is added draft by draft with a count, while a replan goes out in one call because
    // the removal of the old pieces belongs to it.
    const writing = isReplan ? onReplan(drafts) : addInTurn(drafts, onAdd, setWritten)
    // After a failure the plan holds only what is not stored yet, so the next tap goes on from there.
    writing.then(onClose, () => {}).finally(() => setWritten(null))
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} maxHeight="90%">
      {shown && <PlanSheetBody key={opening} {...shown} written={written} onWrite={write} />}
    </StudyDrawer>
  )
}

/**
 * Stores the drafts strictly one after another. If the second of three fails, the first is stored
 * and counted, the third is never tried, and the rejection reaches `write`.
 */
async function addInTurn(
  drafts: readonly ExamPlanDraft[],
  onAdd: ExamPlanSheetProps['onAdd'],
  onWritten: (count: number) => void,
) {
  for (const [index, draft] of drafts.entries()) {
    await onAdd(draft)
    // Reported only after the draft is stored, so the count never runs ahead.
    onWritten(index + 1)
  }
}

interface PlanSheetBodyProps extends ExamPlanSheetProps {
  written: number | null
  onWrite: (drafts: ExamPlanDraft[], isReplan: boolean) => void
}

function PlanSheetBody(props: PlanSheetBodyProps) {
  const { plan, replan, scheduled, sitting, counsel, written, onClose, onWrite } = props
  // Later changes of `props.mode` have no effect here; a new `key` from the parent mounts the body
  // afresh and takes the mode over again.
  const [mode, setMode] = useState<PlanSheetMode>(props.mode)
  // In `view` this is still the plan of what is missing. The list then comes from `scheduled`, but
  // the footer gets the number of tasks from here.
  const shownPlan = mode === 'replan' ? replan : plan
  // How many pieces a replan would take out, for the note that warns of it.
  const open = replaceablePieces(scheduled).length
  const newHeading = counsel ? 'پیش‌نویس dazo برای این آزمون' : 'هر روز یه تیکه، روز آزمون آماده‌ای.'
  const headings = { view: 'برنامهٔ این آزمون آماده‌ست', replan: 'از نو، با همون روزهای مونده', new: newHeading }
  return (
    <>
      <header dir="rtl" className="flex shrink-0 items-center gap-3 px-4.5 pt-1 pb-3">
        <ExamPlanArt size={50} />
        <div className="min-w-0 flex-1">
          <p className="truncate text-[12px] text-mut">{`از همین امروز تا ${sitting.title}`}</p>
          <h2 className="font-black text-[17px] text-ink">{headings[mode]}</h2>
        </div>
      </header>
      <ScrollColumn className="gap-3 px-4.5">
        <p className="flex flex-wrap gap-1.5">
          {planFacts(mode === 'view' ? scheduled : shownPlan).map(fact => (
            <Badge key={fact} tone="brand" className="px-2.5 py-1 text-[11.5px]">
              {fact}
            </Badge>
          ))}
        </p>
        {mode === 'view' ? (
          <ScheduledDays scheduled={scheduled} />
        ) : (
          <PlannedDays plan={shownPlan} sittingTitle={sitting.title} />
        )}
        {planNotes(mode, shownPlan, open, Boolean(counsel)).map(note => (
          <p key={note} className="text-[12px] text-mut leading-relaxed">
            {note}
          </p>
        ))}
      </ScrollColumn>
      <PlanSheetFooter
        mode={mode}
        tasks={shownPlan.tasks}
        canReplan={replan.tasks > 0}
        written={written}
        counselPrice={counsel?.price ?? null}
        onAskCounsel={() => {
          onClose()
          // True from `view` as well as from `replan`, as pieces may already be in the planner in
          // both.
          counsel?.onAsk(mode !== 'new')
        }}
        onMode={setMode}
        onClose={onClose}
        onWrite={() =>
          onWrite(
            shownPlan.days.flatMap(({ drafts }) => drafts),
            mode === 'replan',
          )
        }
      />
    </>
  )
}

/**
 * Builds the badges at the top from either stored pieces or a plan. Their texts serve as keys too,
 * so no two may be equal.
 */
function planFacts(shown: ExamPlan | readonly ScheduledPiece[]) {
  // An array has no `days`, which tells the stored pieces from a plan.
  if (!('days' in shown)) {
    const done = shown.filter(piece => piece.done).length
    // Counts dates, not pieces: three pieces on two dates are 2 days.
    const days = new Set(shown.map(({ date }) => date)).size
    return [`${shown.length} تیکه`, `${done} تاش خونده شد`, `${days} روز`].map(toPersianDigits)
  }
  // Review days would distort the average study time. They still count in the number of days
  // below.
  const studyDays = shown.days.filter(({ review }) => !review)
  const minutes = roundsInMinutes(studyDays.flatMap(({ drafts }) => drafts))
  // Rounds to 5 minutes: 400 minutes over 6 study days are 66.7 a day, shown as 65. `Math.max`
  // avoids 0 / 0 when the plan has no study days.
  const daily = 5 * Math.round(minutes / Math.max(1, studyDays.length) / 5)
  return [`${shown.days.length} روز`, `${shown.pages} صفحه`, `روزی حدود ${formatMinutesLong(daily)}`].map(
    toPersianDigits,
  )
}

/**
 * Renders what is stored, with ticks for what has been read; the time of a piece is its rounds
 * times the length of one round.
 */
const ScheduledDays = ({ scheduled }: { scheduled: readonly ScheduledPiece[] }) =>
  scheduledDays(scheduled).map(({ date, label, minutes, pieces }) => (
    <ExamPlanDayRow key={date} date={date} label={label} minutes={minutes}>
      {pieces.map(piece => (
        <ExamPlanPieceLine
          key={piece.id}
          text={`${piece.subject}: ${plannedPagesText(piece)}`}
          side={formatMinutesLong(planRoundMinutes * piece.rounds)}
          done={piece.done}
        />
      ))}
    </ExamPlanDayRow>
  ))

/**
 * Renders drafts, which cannot be done yet. The sitting's title is cut from theirs because the
 * sheet's header already shows it, and a draft without a section is marked as review.
 */
const PlannedDays = ({ plan, sittingTitle }: { plan: ExamPlan; sittingTitle: string }) =>
  plan.days.map(({ date, label, review, drafts }) => (
    <ExamPlanDayRow key={date} date={date} label={label} review={review} minutes={roundsInMinutes(drafts)}>
      {drafts.map((draft, index) => (
        <ExamPlanPieceLine
          key={index}
          text={draft.title.replace(` (${sittingTitle})`, '')}
          side={formatMinutesLong(planRoundMinutes * draft.rounds)}
          review={draft.sectionId === null}
        />
      ))}
    </ExamPlanDayRow>
  ))

/**
 * Picks the notes below the list. Several can apply: a new plan with 36 pages a day gets the
 * warning and the note on how it was split.
 */
function planNotes(mode: PlanSheetMode, { perDay }: ExamPlan, open: number, hasCounsel: boolean) {
  const splitNote = hasCounsel
    ? 'این فقط تقسیم صفحه‌هاست. dazo از روی همین، با وقتی که واقعاً می‌خونی و درس‌هایی که جا موندی، روز به روز با دقیقه برات می‌چینه؛ بعد با یه تیک می‌ره تو برنامه‌ت.'
    : 'هر تیکه رو بعداً از کارت همون درس می‌تونی جابه‌جا یا حذف کنی. تیکش که بزنی، صفحه‌هاش تو پیشرفت آزمون حساب می‌شه.'
  // Entries whose condition fails are `false` and are filtered out at the end, so the order here
  // is the order on the screen.
  const notes = [
    mode !== 'view' &&
      perDay > heavyPages &&
      `روزی ${toPersianDigits(perDay)} صفحه سنگینه. اگه وقتت کمه، بده مشاور با وقت واقعیت سبکش کنه و بگه کدوم‌ها رو فقط تست بزنی.`,
    mode === 'replan' &&
      open > 0 &&
      `${toPersianDigits(open)} کار این آزمون که هنوز نخوندی از برنامه برداشته می‌شه و این‌ها جاش می‌آد. خونده‌هات سر جاشون می‌مونن.`,
    mode === 'new' && splitNote,
    mode === 'view' && 'یه تیکه رو جابه‌جا یا حذف کنی، از «ویرایش» روی کارت همون درسه.',
  ]
  return notes.filter(note => note !== false)
}
