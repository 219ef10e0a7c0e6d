import { type ReactNode, useId, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { ExamAddToPlanSheet } from '../add/ExamAddToPlanSheet'
import { markExamSection } from '../data/examApi'
import { useMyExamsMutation } from '../data/examQueries'
import type { ExamSection, ExamSitting, MyExam, MyExamList } from '../data/examRecords'
import { formatExamDay } from '../examDay'
import { pagesLaterText } from '../examLabels'
import { ExamPlanOfferCard } from '../plan/ExamPlanOfferCard'
import { ExamPlanReadyCard } from '../plan/ExamPlanReadyCard'
import { ExamPlanSheet } from '../plan/ExamPlanSheet'
import type { ExamPlanDraft } from '../plan/examPlan'
import { replaceablePieces } from '../plan/scheduledPieces'
import { ExamHeader } from './ExamHeader'
import { ExamSectionList } from './ExamSectionList'
import { ExamSittingCard } from './ExamSittingCard'
import { ExamSittingTabs } from './ExamSittingTabs'
import { ExamSwitcher } from './ExamSwitcher'
import {
  groupSections,
  nextStep,
  type PlannedPieces,
  planCriteria,
  sectionPlanRequest,
  shownSitting,
  sittingPlans,
  sittingToPrepare,
  upcomingSittings,
} from './sittingView'

/** What the view does with the planner's tasks. */
export interface ExamPlanning {
  /** The tasks that are pieces of an exam, by the id of their section. */
  planned: PlannedPieces
  /** The minutes that the student has studied per day lately. */
  dailyMinutes: number
  add: (draft: ExamPlanDraft) => Promise<unknown>
  move: (taskId: string, day: string) => void
  remove: (taskId: string) => void
  /** Replaces the given tasks, and the sitting's review task, by the drafts. */
  replace: (sitting: ExamSitting, taskIds: string[], drafts: ExamPlanDraft[]) => Promise<unknown>
}

interface ExamCounsel {
  price: string
  askForSitting: (sitting: ExamSitting, replan: boolean) => void
  ask: (text: string) => void
}

interface ExamDetailViewProps {
  exam: MyExam
  list: MyExamList
  planning: ExamPlanning
  onSwitch: (programId: string) => void
  onAdd: () => void
  /** Opens the exam's choices and target. */
  onChange: () => void
  /** Asks the tutor about a section. */
  onAsk?: (section: ExamSection, sitting: ExamSitting) => void
  /** Null while the tutor's counsel is not available. */
  counsel: ExamCounsel | null
}

/** One exam: its sittings, their budgets, and the plan up to the chosen one. It is mounted anew for each exam. */
export function ExamDetailView(props: ExamDetailViewProps) {
  const { exam, list, onSwitch, onAdd, onChange } = props
  const next = sittingToPrepare(exam)
  const upcoming = upcomingSittings(exam)
  const [chosenId, choose] = useState(() => shownSitting(exam, null)?.id ?? null)
  const sitting = shownSitting(exam, chosenId)
  return (
    <>
      <ExamSwitcher list={list} current={exam.program.id} onSwitch={onSwitch} onAdd={onAdd} />
      <ExamHeader exam={exam} onChange={onChange} />
      {sitting && upcoming.length > 1 && (
        <ExamSittingTabs sittings={upcoming} selected={sitting} next={next} onSelect={choose} />
      )}
      {sitting ? (
        <SittingBudget
          {...props}
          sitting={sitting}
          onNext={next && next.id !== sitting.id ? () => choose(next.id) : undefined}
        />
      ) : (
        <p className="py-8 text-center text-[13.5px] text-mut">آزمونی پیش رو نیست.</p>
      )}
    </>
  )
}

interface SittingBudgetProps extends ExamDetailViewProps {
  sitting: ExamSitting
  onNext?: () => void
}

function SittingBudget({ exam, list, planning, sitting, counsel, onAsk, onNext }: SittingBudgetProps) {
  const [planSheet, openPlanSheet] = useState<'new' | 'view' | null>(null)
  const lastPlanSheet = useLastShown(planSheet)
  const [addingTo, addTo] = useState<ExamSection | null>(null)
  const marking = useMyExamsMutation(markExamSection)
  const books = toBookRecords(useLibraryBooks().books)

  const { planned } = planning
  const { left, read, withoutPages, withoutBook } = groupSections(sitting.sections)
  const unread = [...left, ...withoutPages]
  const plans = sittingPlans(sitting, planned)
  const { plan, replan, scheduled } = plans
  const criteria = planCriteria(exam, sitting, plans, planning.dailyMinutes, list.exams.length)
  const examDay = formatExamDay(sitting.day)
  // Without pages there is nothing to plan, as long as the student doesn't know what the exam covers.
  const hasPages = scheduled.length > 0 || sitting.sections.some(({ pages }) => pages > 0)
  const isAhead = sitting.days_left === null || sitting.days_left > 0
  const shared = { books, planned, onAsk: onAsk && ((section: ExamSection) => onAsk(section, sitting)) }

  function askCounsel(isReplan: boolean) {
    trackEvent('exam_counsel')
    counsel?.askForSitting(sitting, isReplan)
  }

  function mark(section: ExamSection) {
    trackEvent('exam_mark')
    marking.mutate({ section_id: section.id })
  }

  return (
    <>
      <ExamSittingCard sitting={sitting} onNext={onNext} />
      {isAhead && !hasPages && exam.program.custom && (
        <p className="text-[12.5px] text-mut leading-relaxed">{pagesLaterText}</p>
      )}
      {isAhead &&
        hasPages &&
        (!plan.tasks && scheduled.length > 0 ? (
          <ExamPlanReadyCard
            scheduled={scheduled}
            sittingDay={sitting.day}
            examDay={examDay}
            criteria={criteria}
            onOpen={() => openPlanSheet('view')}
            ai={counsel && { price: counsel.price, onChange: () => askCounsel(true) }}
          />
        ) : plan.tasks || read.length === sitting.sections.length ? (
          <ExamPlanOfferCard
            plan={plan}
            daysLeft={sitting.days_left ?? plan.days.length}
            examDay={examDay}
            next={nextStep(sitting.sections, planned)}
            criteria={criteria}
            onPlanAll={() => openPlanSheet('new')}
            onPlanNext={addTo}
            ai={counsel && { price: counsel.price, onPlan: () => askCounsel(false) }}
          />
        ) : null)}
      <ExamSectionList
        {...shared}
        title={`مونده (${toPersianDigits(unread.length)} درس)`}
        sections={unread}
        busyId={marking.isPending ? marking.variables.section_id : null}
        onMark={mark}
        onPlan={addTo}
      />
      {read.length > 0 && (
        <ReadSections sections={read}>
          <ExamSectionList {...shared} title="تموم‌شده‌ها" sections={read} />
        </ReadSections>
      )}
      <ExamSectionList
        title="کتابش تو ولمور نیست"
        sections={withoutBook}
        books={books}
        planned={planned}
        onPlan={addTo}
      />

      <ExamAddToPlanSheet
        open={addingTo !== null}
        section={addingTo}
        sitting={sitting}
        planned={(addingTo && planned.get(addingTo.id)) ?? []}
        onClose={() => addTo(null)}
        onAdd={planning.add}
        onMove={planning.move}
        onRemove={planning.remove}
        counsel={
          isAhead && counsel
            ? {
                price: counsel.price,
                onAsk() {
                  addTo(null)
                  if (addingTo) counsel.ask(sectionPlanRequest(addingTo, sitting))
                },
              }
            : null
        }
      />
      {lastPlanSheet && (
        <ExamPlanSheet
          open={planSheet !== null}
          mode={lastPlanSheet}
          plan={plan}
          replan={replan}
          scheduled={scheduled}
          sitting={sitting}
          onClose={() => openPlanSheet(null)}
          onAdd={planning.add}
          onReplan={drafts => {
            const replaced = replaceablePieces(scheduled).map(({ id }) => id)
            return planning.replace(sitting, replaced, drafts)
          }}
          counsel={counsel && { price: counsel.price, onAsk: askCounsel }}
        />
      )}
    </>
  )
}

/** What is read stays folded up, so that the screen shows what is left. */
function ReadSections({ sections, children }: { sections: ExamSection[]; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false)
  const listId = useId()
  return (
    <>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={listId}
        onClick={() => setOpen(!isOpen)}
        className="press-98 flex min-h-15 items-center gap-3 rounded-vm-xl bg-surf p-3 text-start inset-ring inset-ring-line"
      >
        <span className="grid size-9 shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand">
          <Icon name="check" size={18} strokeWidth={2.8} />
        </span>
        <span className="min-w-0 flex-1">
          <span className="block font-extrabold text-[13.5px] text-ink">
            {`${toPersianDigits(sections.length)} درس رو کامل خوندی`}
          </span>
          <span className="block truncate text-[11.5px] text-mut">
            {sections.map(({ subject }) => subject).join('، ')}
          </span>
        </span>
        <Icon
          name="chev"
          size={16}
          className={mergeClassNames('text-faint transition-[rotate] duration-200', isOpen && 'rotate-180')}
        />
      </button>
      {isOpen && <div id={listId}>{children}</div>}
    </>
  )
}
