/*
 * Shows an exam proposed in a conversation, with its sittings and sections, and lets the student
 * save it or open it in the editor. Saving validates the exam first, and one that doesn't pass
 * opens the editor instead. Otherwise the exam is normalised, the try is noted in a kept form, and
 * only then is the request sent. Once the draft is marked as saved, the two buttons give way to a
 * link to the planner.
 */
import { useState } from 'react'
import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { tehranDayKey } from '@/study/data/days/calendar'
import { keepForm, settleForm } from '@/study/planner/data/unsavedForms'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { normaliseCustomExam, validateCustomExam } from '../customExam'
import { useMyExams } from '../data/examQueries'
import type { CustomExamSection, CustomExamSitting } from '../data/examRecords'
import { useSaveCustomExam, withTry } from '../data/useSaveCustomExam'
import { ExamLogo } from '../ExamLogo'
import { proposalName, startExam } from '../editor/startedExam'
import { examDayParts } from '../examDay'
import { examCallFailed, examKinds, savingText } from '../examLabels'
import { ExamWizardSheet } from '../wizard/ExamWizardSheet'
import type { ExamDraft } from './examDraft'

interface ExamDraftCardProps {
  draft: ExamDraft
  /** The lowest z-index for the editor that the card opens. */
  layer: number
  onSaved: () => void
  onOpenPlanner?: () => void
}

/** The conversation remembers that the exam is saved, but it is stored a moment later. Until then the tries are needed. */
const whenRemembered = () => wait(3000).then(() => true)

/** An own exam that the tutor proposes. It can be saved as it is, or first be corrected in the editor. */
export function ExamDraftCard({ draft: { op, saved, ...exam }, layer, onSaved, onOpenPlanner }: ExamDraftCardProps) {
  // Set by the edit button and also by save, when the proposal doesn't pass validation.
  const [isEditing, setEditing] = useState(false)
  // Can be undefined, and then no stored exam is found, even for a proposal that changes one.
  const mine = useMyExams().data
  const saving = useSaveCustomExam()
  const kindLabel = examKinds.find(({ key }) => key === exam.kind)?.label ?? 'امتحان'
  const stored = mine?.exams.find(({ program }) => program.id === exam.id)
  // Needs both a proposal to change an exam and that exam in the student's list. The editor's
  // onSaved below depends on it.
  const isFollowed = op === 'edit' && stored !== undefined
  const line = op === 'edit' ? 'پیشنهاد تغییر امتحانت' : `امتحان ${kindLabel}`

  function save() {
    // Stays undefined for an exam that isn't in the list. Validation gets these days next to
    // today's, so it can tell days that the exam already had from new ones.
    const storedDays = stored?.sittings.map(({ day }) => day)
    // A truthy result means that the exam can't be saved as it stands. Nothing is tracked or sent
    // in that case.
    if (validateCustomExam(exam, tehranDayKey(), storedDays)) {
      setEditing(true)
      return
    }
    trackEvent('exam_draft_saved')
    const proposal = normaliseCustomExam(exam)
    // A lost answer must not lead to a second exam, neither from the next page nor from the editor. So its form keeps the
    // tries that were made here.
    const started = startExam(proposalName(exam), exam, mine)
    // These are the tries from before this save. The request gets them as they are, while the kept
    // form has the new proposal added.
    const { tries } = started.form
    // Comes before the request, so the try is already noted when the answer gets lost.
    keepForm(started, { ...started.form, tries: withTry(tries, proposal, mine) })
    const answer = saving.save(proposal, tries ?? undefined)
    // Not awaited, because nothing in the card waits for the form to be settled.
    void settleForm(started.key, answer, whenRemembered)
    // The answer counts even if the card has gone by then. Otherwise the student would save the exam a second time.
    answer.then(onSaved, () => {})
  }

  // The promise in save swallows a failure, so the student learns of it here through
  // saving.isError. Both buttons are disabled during a save, which keeps the editor from being
  // opened in the middle of one. The editor can report a null id. That counts as saving this draft
  // only if it changes an exam that the student has; otherwise the draft stays unsaved.
  return (
    <section
      aria-label="پیشنهاد امتحان"
      className="flex flex-col gap-3 rounded-vm-xl bg-surf p-3.5 inset-ring inset-ring-line"
    >
      <header className="flex items-center gap-3">
        <ExamLogo name={kindLabel} logo={null} color={exam.color ?? null} kind={exam.kind} size={40} />
        <div className="min-w-0 flex-1">
          <p className="text-[11.5px] text-mut">{saved ? 'تو آزمون‌هات ثبت شد' : line}</p>
          <h3 className="truncate font-extrabold text-[15px] text-ink">{exam.title}</h3>
        </div>
        {exam.target_percent !== null && <Badge tone="brand">{toPersianDigits(`هدف ${exam.target_percent}٪`)}</Badge>}
      </header>
      <ul className="flex flex-col gap-2">
        {exam.sittings.map((sitting, index) => (
          <DraftSittingItem key={index} sitting={sitting} />
        ))}
      </ul>
      {saved && onOpenPlanner && (
        <Button variant="tonal" block trailing={<Icon name="fwd" size={15} />} onClick={onOpenPlanner}>
          تو «برنامه» ببینش
        </Button>
      )}
      {!saved && (
        <div className="flex gap-2">
          <Button
            className="flex-1"
            icon={<Icon name="check" size={17} strokeWidth={2.6} />}
            disabled={saving.isPending}
            onClick={save}
          >
            {saving.isPending ? savingText : 'ذخیره'}
          </Button>
          <Button
            variant="secondary"
            icon={<Icon name="edit" size={16} />}
            disabled={saving.isPending}
            onClick={() => setEditing(true)}
          >
            ویرایش
          </Button>
        </div>
      )}
      <FieldError>{saving.isError && !saved ? examCallFailed : null}</FieldError>
      <ExamWizardSheet
        mode={isEditing ? { kind: 'custom', draft: exam } : null}
        layer={layer}
        onClose={() => setEditing(false)}
        onSaved={id => (id !== null || isFollowed) && onSaved()}
      />
    </section>
  )
}

/**
 * A date without parts leaves its box empty but in place, so the texts of all sittings stay
 * aligned. A sitting without sections gets a line saying that they can be added later.
 */
function DraftSittingItem({ sitting }: { sitting: CustomExamSitting }) {
  const day = examDayParts(sitting.day)
  return (
    <li className="flex items-start gap-3 rounded-vm-lg bg-ink/4 p-2.5">
      <p className="w-13 shrink-0 rounded-vm-md bg-surf py-1.5 text-center text-[11px] text-mut leading-tight">
        <strong className="block font-black text-[17px] text-ink">{day?.day}</strong>
        {day?.month}
      </p>
      <div className="min-w-0 flex-1 self-center text-[12.5px] text-mut leading-relaxed">
        {sitting.title && <p className="truncate font-extrabold text-[13px] text-ink">{sitting.title}</p>}
        {sitting.sections.map((section, index) => (
          <p key={index}>{sectionLine(section)}</p>
        ))}
        {sitting.sections.length === 0 && <p>درس‌هاش رو بعداً اضافه کن</p>}
      </div>
    </li>
  )
}

/**
 * The first case that fits wins: whole book, page ranges, units, then the bare name. A section
 * with both whole_book and ranges is therefore shown as the whole book.
 */
function sectionLine({ book_name, subject, whole_book, ranges, units }: CustomExamSection) {
  // An empty book name falls back to the subject too, which ?? would not do.
  const name = book_name || subject
  if (whole_book) return `${name}، کل کتاب`
  // Several ranges share one page sign and are joined by «و». The finished line is converted as a
  // whole, so the name passes through toPersianDigits as well, unlike in the other cases.
  if (ranges.length)
    return toPersianDigits(`${name}، ص ${ranges.map(({ from, to }) => spanText(from, to)).join(' و ')}`)
  return units.length ? `${name}، ${units.join(' و ')}` : name
}
