/*
 * Shows which exam budgets a task counts towards and opens a drawer to change them. The candidates
 * depend on the followed exams, the book and the day, and without any the field renders nothing.
 * Otherwise there is a card for each exam with a chosen section, or a single offer if there is
 * none, and both open the drawer. The picker hands back a full list of links on confirmation,
 * which replaces the one in the form.
 */
import { useState } from 'react'
import { ExamLogo } from '@/exams/ExamLogo'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useFollowedExams } from '../../exams/useFollowedExams'
import { subjectTintStyle } from '../../subjectColors'
import type { FormProps } from '../editorForm'
import { EditorSection } from './EditorSection'
import { ExamLinksPicker } from './ExamLinksPicker'
import { type ExamLinkCandidate, examLinkCandidates } from './examLinkCandidates'

interface ExamLinksFieldProps extends Pick<FormProps, 'onChange'> {
  bookId: number | null
  day: string | null
  /** The section that an exam plan gave the task. It can't be taken away here. */
  mainSection?: string | null
  /**
   * Ids of the other linked sections. openingForm leaves the main section out of them.
   */
  linked: string[]
}

const pickerTitle = 'بودجهٔ کدوم آزمون‌ها؟'

/** Links a task to the budgets of exams, so that ticking it counts towards them. */
export function ExamLinksField({ bookId, day, mainSection = null, linked, onChange }: ExamLinksFieldProps) {
  const candidates = examLinkCandidates(useFollowedExams(), bookId, day)
  const [isPicking, setPicking] = useState(false)
  // This is the picker's key. When it changes, the picker is mounted anew and its copy of the
  // links starts from the current ones.
  const opening = useOpeningKey(isPicking)
  // The return has to stay below the hooks, because React needs the same hooks to run on each
  // render.
  if (!candidates.length) return null

  // Each exam is narrowed to its chosen sections, and one with none left is dropped. With sections
  // a, b and c, a link to b and c as the main section, the card names b and c. A link to a section
  // outside the candidates gets no card, but it stays in `linked`.
  const chosen = candidates
    .map(exam => ({ ...exam, sections: exam.sections.filter(({ id }) => id === mainSection || linked.includes(id)) }))
    .filter(exam => exam.sections.length > 0)
  const open = () => setPicking(true)
  const close = () => setPicking(false)
  return (
    <EditorSection
      icon="exam"
      title="بودجهٔ آزمون"
      note={chosen.length ? 'تیکِ این کار تو پیشرفت این بودجه‌ها حساب می‌شه.' : undefined}
      aside={chosen.length ? { label: 'تغییر', icon: 'edit', onClick: open } : undefined}
    >
      {chosen.map(exam => (
        <LinkedExam key={exam.programId} exam={exam} onClick={open} />
      ))}
      {chosen.length === 0 && <LinkOffer candidates={candidates} onClick={open} />}
      <StudyDrawer open={isPicking} onOpenChange={setPicking} title={pickerTitle} maxHeight="85%" layer={140}>
        <SheetHeader title={pickerTitle} onClose={close} />
        <ExamLinksPicker
          key={opening}
          candidates={candidates}
          bookId={bookId}
          mainSection={mainSection}
          linked={linked}
          onConfirm={examLinks => {
            // Closing the drawer in another way doesn't come through here, so the form then keeps
            // its old links.
            onChange({ examLinks })
            close()
          }}
        />
      </StudyDrawer>
    </EditorSection>
  )
}

/**
 * The exam passed in holds only its chosen sections, so the second line doesn't name the rest.
 */
const LinkedExam = ({ exam, onClick }: { exam: ExamLinkCandidate; onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="press-98 flex items-center gap-2.5 rounded-vm-md p-2.5 text-start"
    style={subjectTintStyle(exam.color)}
  >
    <ExamLogo name={exam.provider} logo={exam.logo} color={exam.color} kind={exam.kind} size={34} />
    <span className="min-w-0 flex-1">
      <span className="block truncate font-extrabold text-[13px] text-ink">{`${exam.provider}، ${exam.sitting}`}</span>
      <span className="block truncate text-[11.5px] text-mut">
        {exam.sections.map(({ subject }) => subject).join('، ')}
      </span>
    </span>
    <span className="me-1 size-2 shrink-0 rounded-full" style={{ background: exam.color }} />
  </button>
)

/**
 * The first three logos stand for the candidates, however many there are.
 */
const LinkOffer = ({ candidates, onClick }: { candidates: ExamLinkCandidate[]; onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="press-98 flex h-12 items-center gap-2.5 rounded-vm-md border border-line-strong border-dashed px-3"
  >
    <span className="flex -space-x-1.5">
      {candidates.slice(0, 3).map(({ programId, provider, logo, color, kind }) => (
        <ExamLogo key={programId} name={provider} logo={logo} color={color} kind={kind} size={24} round />
      ))}
    </span>
    <span className="flex-1 text-start text-[12px] text-mut">مال بودجهٔ کدوم آزمونه؟ (اختیاری)</span>
    <Icon name="plus" size={16} strokeWidth={2.4} className="text-brand-text" />
  </button>
)
