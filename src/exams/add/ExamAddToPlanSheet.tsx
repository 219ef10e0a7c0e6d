/*
 * Lets a student plan an exam section by hand, in a drawer with the planned pieces, the form and a
 * preview. `SheetBody` holds the form and derives the offer, the result and the pieces from it at
 * each render. Saving turns the pieces into drafts and hands them to the outer sheet, which stores
 * them one after another through `onAdd` and gives back how many succeeded. If all did, the sheet
 * closes; otherwise the body keeps the rest for another try.
 */
import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { ExamSection, ExamSitting } from '../data/examRecords'
import { useExamSubjectColor } from '../examSubjectColor'
import { type ExamPlanDraft, type ExamPlannedTask, planRoundMinutes } from '../plan/examPlan'
import { AddToPlanFields } from './AddToPlanFields'
import { type AddForm, type AddPiece, addDaysOf, addedDraft, piecesToAdd, startAddForm } from './addPieces'
import { ExamPlannedList } from './ExamPlannedList'
import { offeredRanges } from './rangeChoices'

interface ExamAddToPlanSheetProps {
  open: boolean
  section: ExamSection | null
  sitting: ExamSitting
  /** The pieces of the section that are in the planner. */
  planned: readonly ExamPlannedTask[]
  onClose: () => void
  /**
   * Has to reject when a draft can't be stored: `storeInTurn` counts a call that resolves as
   * stored and ignores its value.
   */
  onAdd: (draft: ExamPlanDraft) => Promise<unknown>
  onMove: (taskId: string, day: string) => void
  onRemove: (taskId: string) => void
  /** Hands the section to the tutor; null while the tutor's counsel is not available. */
  counsel: { price: string; onAsk: () => void } | null
}

/**
 * Doubles as the title while nothing is planned and as the button's text when a single piece is to
 * be added.
 */
const addTitle = 'به برنامه‌م اضافه کن'

/** Plans one section of an exam by hand. */
export function ExamAddToPlanSheet(props: ExamAddToPlanSheetProps) {
  const { open, section, onClose, onAdd } = props
  // Part of the body's key, together with the section's id. When either changes, React mounts a
  // new body, so the form starts afresh instead of keeping choices made for another section.
  const opening = useOpeningKey(open)
  const [isSaving, setSaving] = useState(false)
  // Each stored piece changes what is still free. While several are stored, the sheet stays as it was.
  const shown = useLastShown(open && section && !isSaving ? props : null)
  const title = shown?.section && shown.planned.length ? `برنامهٔ ${shown.section.subject}` : addTitle

  /** Resolves to the pieces that could not be stored. */
  async function add(drafts: readonly ExamPlanDraft[]) {
    // Has to come before the first draft goes out, since it is what holds the displayed props
    // still. The body gets `isSaving` beside those held props, so its button still changes.
    setSaving(true)
    trackEvent('exam_plan_add')
    // A count, not a list: with three drafts and a failure at the second, it is 1. `storeInTurn`
    // catches a failed draft itself, so the saving state is lifted in that case too.
    const stored = await storeInTurn(drafts, onAdd)
    setSaving(false)
    // A partial result leaves the sheet open, so that the body can offer the remaining pieces.
    if (stored === drafts.length) onClose()
    return stored
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} maxHeight="92%">
      {shown?.section && (
        <SheetBody
          key={`${opening} ${shown.section.id}`}
          {...shown}
          section={shown.section}
          title={title}
          isSaving={isSaving}
          onSave={add}
        />
      )}
    </StudyDrawer>
  )
}

/** Returns how many drafts were stored before one failed. */
async function storeInTurn(drafts: readonly ExamPlanDraft[], store: ExamAddToPlanSheetProps['onAdd']) {
  // One at a time and in order, so that the stored drafts are the leading part of the list and a
  // single number describes them.
  for (const [index, draft] of drafts.entries()) {
    try {
      await store(draft)
    } catch {
      // The index of the failed draft equals the number stored before it: a failure at index 2
      // means that 0 and 1 are stored. Later drafts are not tried.
      return index
    }
  }
  return drafts.length
}

interface SheetBodyProps extends ExamAddToPlanSheetProps {
  section: ExamSection
  title: string
  isSaving: boolean
  /**
   * Resolves to the number of drafts stored, counted from the front of the list.
   */
  onSave: (drafts: readonly ExamPlanDraft[]) => Promise<number>
}

function SheetBody(props: SheetBodyProps) {
  const { section, sitting, planned, title, isSaving, onSave, onClose, onMove, onRemove, counsel } = props
  // Two hex digits are appended to this colour for its opacity, so it has to have the form
  // `#rrggbb`; 26 is 38 of 255, about 15%.
  const tone = useExamSubjectColor()(section.subject, section.book_name)
  // Worked out once per mount. Later changes in `planned` alter the offer below but leave the form
  // alone; a key that is no longer offered falls back to the first choice.
  const [form, setForm] = useState(() => startAddForm(section, planned))
  // The pieces left over from a failed save; null means that the form decides.
  const [unsaved, setUnsaved] = useState<AddPiece[] | null>(null)
  const days = addDaysOf(sitting)
  const offer = offeredRanges(section, planned)
  // Needs the offer and the days of this same render, because the form refers to them by key and
  // by index.
  const result = piecesToAdd(section, offer.choices, days, form)
  // After a failure only the rest is left to add, until the student chooses anew.
  const pieces = unsaved ?? result.pieces
  // A missing count, or a count of 0, leaves this part out of the subtitle.
  const questions = section.questions ? toPersianDigits(`، ${section.questions} سؤال`) : ''

  // Merges the changed fields and drops the leftover pieces, which belong to the choices before
  // the change.
  function change(changes: Partial<AddForm>) {
    setForm({ ...form, ...changes })
    setUnsaved(null)
  }

  async function save() {
    // The drafts keep the order of the pieces, so the count that comes back can be used as an
    // index into them.
    const stored = await onSave(pieces.map(piece => addedDraft(section, sitting, piece)))
    // `pieces` is still the list from the moment of the press, even if stored pieces have changed
    // the offer since. With three pieces and one stored, the last two stay; with all stored, null
    // lets the form decide again.
    setUnsaved(stored < pieces.length ? pieces.slice(stored) : null)
  }

  // Counts what is left to add: after one of three pieces is stored, it speaks of 2 days.
  const addLabel = pieces.length > 1 ? `این ${toPersianDigits(pieces.length)} روز رو به برنامه‌م اضافه کن` : addTitle
  return (
    <>
      <SheetHeader
        title={
          <span className="flex items-center gap-2.5">
            <span
              aria-hidden
              className="grid size-10 shrink-0 place-items-center rounded-vm-md font-black text-[18px]"
              style={{ background: `${tone}26`, color: `color-mix(in oklab, ${tone} 65%, var(--vm-ink))` }}
            >
              {[...section.subject.trim()][0]}
            </span>
            <span className="min-w-0">
              <span className="block truncate">{title}</span>
              <span className="block truncate font-normal text-[12px] text-mut">
                {`${section.subject}، برای ${sitting.title}${questions}`}
              </span>
            </span>
          </span>
        }
        onClose={onClose}
      />
      <ScrollColumn className="gap-5 px-4.5">
        {planned.length > 0 && (
          <>
            <ExamPlannedList planned={planned} days={days} tone={tone} onMove={onMove} onRemove={onRemove} />
            <p className="flex items-center gap-3 font-bold text-[12px] text-faint before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
              {offer.isAllPlanned ? 'همهٔ بودجه تو برنامه‌ته؛ برای مرور دوباره:' : 'تیکهٔ بعدی'}
            </p>
          </>
        )}
        <AddToPlanFields
          section={section}
          hasDay={sitting.day !== null}
          offer={offer}
          days={days}
          form={form}
          result={result}
          tone={tone}
          onChange={change}
        />
        <Preview pieces={pieces} subject={section.subject} tone={tone} />
        {counsel && (
          <button
            type="button"
            onClick={() => {
              trackEvent('exam_counsel')
              counsel.onAsk()
            }}
            className="press-98 flex items-center gap-3 rounded-vm-lg bg-surf p-3 text-start inset-ring inset-ring-line"
          >
            <span className="grid size-9 shrink-0 place-items-center rounded-vm-md bg-grad-ember text-on-brand">
              <SparkIcon size={18} />
            </span>
            <span className="min-w-0 flex-1 text-[11.5px] text-mut">
              <strong className="block font-extrabold text-[13.5px] text-ink">dazo برام دقیق بچینه</strong>
              با وقت واقعیت و بقیهٔ کارهای برنامه‌ت
            </span>
            <span className="shrink-0 font-bold text-[12px] text-ember-text">{counsel.price}</span>
          </button>
        )}
      </ScrollColumn>
      <footer dir="rtl" className="shrink-0 border-line border-t px-4.5 py-3">
        <Button
          size="lg"
          block
          disabled={isSaving}
          icon={<Icon name="plus" size={18} strokeWidth={2.6} />}
          onClick={save}
        >
          {isSaving ? 'دارم اضافه می‌کنم…' : addLabel}
        </Button>
      </footer>
    </>
  )
}

/**
 * Shows what the button would add, including leftovers after a failure. The date can serve as key
 * because `piecesToAdd` puts each piece on a day of its own.
 */
const Preview = ({ pieces, subject, tone }: { pieces: readonly AddPiece[]; subject: string; tone: string }) => (
  <section
    aria-labelledby="exam-add-preview"
    className="flex flex-col gap-1.5 rounded-vm-lg bg-ink/4 p-3.5 text-[12.5px]"
    style={{ boxShadow: `inset 0 0 0 1px ${tone}59` }}
  >
    <h3 id="exam-add-preview" className="font-extrabold text-ink">
      این‌ها میاد تو برنامه‌ت:
    </h3>
    {pieces.map(({ day, text, rounds }) => (
      <p key={day.date} className="flex items-baseline gap-2 text-mut">
        <span className="min-w-0 flex-1">{`${day.label}، ${subject}: ${text}`}</span>
        <span className="shrink-0 font-bold text-ink">{formatMinutesLong(planRoundMinutes * rounds)}</span>
      </p>
    ))}
    <p className="text-[11.5px] text-faint">تیکش که بزنی، این صفحه‌ها توی پیشرفت آزمون حساب می‌شن.</p>
  </section>
)
