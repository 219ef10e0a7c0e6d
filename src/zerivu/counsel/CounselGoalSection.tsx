/*
 * Shows the chosen goal with a way to change it, or a grid of goals to choose from, and below
 * either one the student's mock exams. The goal comes from the props and a choice goes back
 * through `onGoal`, so the section keeps no state of its own. Only the name of a mock goal needs
 * more: it joins the exam picked in the settings store with the loaded exams.
 */
import { ExamCounselList } from '@/exams/counsel/ExamCounselList'
import { useMyExams } from '@/exams/data/examQueries'
import { type CounselGoal, counselGoals, goalLabel, useModeStore } from '../settings/tutorSettings'
import type { CounselWelcomeProps } from './CounselWelcome'
import { GoalTargetIcon } from './GoalTargetIcon'

type CounselGoalSectionProps = Pick<
  CounselWelcomeProps,
  'goal' | 'onGoal' | 'onOpenGoal' | 'onAskText' | 'disabled' | 'layer'
>

/** What the counsellor plans for, and the student's mock exams. */
export function CounselGoalSection(props: CounselGoalSectionProps) {
  // `disabled` only withholds `onAsk` from the exam list. A goal can still be chosen or changed.
  const { goal, onGoal, onOpenGoal, onAskText, disabled, layer } = props
  return (
    <section
      aria-label={goal ? 'هدفت' : 'هدفت چیه؟'}
      className="flex flex-col gap-3 rounded-vm-xl bg-surf p-4 shadow-vm-card"
    >
      {goal ? (
        <div className="flex items-center gap-3">
          <GoalTargetIcon />
          <p className="min-w-0 flex-1">
            <span className="block text-[11.5px] text-faint">هدفت</span>
            <b className="block truncate font-extrabold text-[14px]">
              <GoalName goal={goal} />
            </b>
          </p>
          <button type="button" onClick={onOpenGoal} className="-m-2 p-2 font-extrabold text-[12.5px] text-brand-text">
            عوض کن
          </button>
        </div>
      ) : (
        <>
          <h4 className="font-extrabold text-[14px]">برای چی برنامه بچینیم؟</h4>
          <div className="grid grid-cols-2 gap-2">
            {counselGoals.map(({ id, label }) => (
              <button
                key={id}
                type="button"
                onClick={() => onGoal(id)}
                className="press-96 h-10 truncate rounded-vm-md bg-ink/5 px-2 font-bold text-[12.5px] hover:bg-ink/8"
              >
                {label}
              </button>
            ))}
          </div>
        </>
      )}
      <ExamCounselList onAsk={disabled ? undefined : onAskText} layer={layer} />
    </section>
  )
}

/** A mock exam is named by who runs it. */
function GoalName({ goal }: { goal: CounselGoal }) {
  const goalExam = useModeStore(state => state.goalExam)
  const exams = useMyExams(goal === 'mock').data?.exams ?? []
  // If the stored exam isn't in the list, the first one gives the name. With no exams, or before
  // they have loaded, the plain label of the goal is shown.
  const exam = exams.find(({ program }) => program.id === goalExam) ?? exams[0]
  return goal === 'mock' && exam ? `${goalLabel(goal)}، ${exam.program.provider}` : goalLabel(goal)
}
