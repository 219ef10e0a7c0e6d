import { trackEvent } from '@/core/telemetry/telemetry'
import type { ExamSection, ExamSitting, MyExam, MyExamList } from '@/exams/data/examRecords'
import { ExamDetailView, type ExamPlanning } from '@/exams/detail/ExamDetailView'
import { ExamSubjectColorProvider } from '@/exams/examSubjectColor'
import { isCustomExam } from '@/exams/followedExams'
import { addDays } from '../../data/days/calendar'
import { deleteTask, storedTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { studiedOn } from '../data/studyLog'
import { moveTasks } from '../data/taskEdits'
import type { PlannerData } from '../data/usePlannerData'
import { usePlanner } from '../plannerContext'
import { SubScreenHeader } from '../SubScreenHeader'
import { findSubject, subjectColorOf } from '../subjectColors'
import { examPlanRequest } from './examCounsel'
import { addExamPlanDraft, plannedPieces, replanExam } from './examTasks'

interface ExamScreenProps {
  exam: MyExam
  list: MyExamList
  data: PlannerData
  onSwitch: (programId: string) => void
  /** Asks the tutor about a section. */
  onAsk: (section: ExamSection, sitting: ExamSitting) => void
}

/** The planner's view of one exam. */
export function ExamScreen({ exam, list, data, onSwitch, onAsk }: ExamScreenProps) {
  const { counsel, setMode, openExamWizard } = usePlanner()
  const tasks = useStudyStore(state => state.tasks)
  const colorChoices = useStudyStore(state => state.preferences.subject_colors)
  const lastWeek = Array.from({ length: 7 }, (_, index) => addDays(data.today, -1 - index))
  const { exams } = list
  const planning: ExamPlanning = {
    planned: plannedPieces(tasks),
    dailyMinutes: Math.round(studiedOn(data.log, ...lastWeek) / 7),
    add: addExamPlanDraft,
    move(taskId, day) {
      const task = storedTask(taskId)
      if (task) void moveTasks([task], day)
    },
    remove(taskId) {
      trackEvent('exam_plan_remove')
      void deleteTask(taskId)
    },
    replace: (sitting, taskIds, drafts) => replanExam(sitting, taskIds, drafts, exams),
  }

  return (
    <ExamSubjectColorProvider value={(subject, book) => subjectColorOf(findSubject(subject, book)?.key, colorChoices)}>
      <SubScreenHeader
        title={exams.some(isCustomExam) ? 'آزمون‌ها و امتحان‌هام' : 'آزمون‌های آزمایشی‌ام'}
        line="بودجهٔ هر آزمون، روزهای مونده و برنامه تا روزش"
        onBack={() => setMode('days')}
      />
      <ExamDetailView
        // Labels such as "tomorrow" are cached by their task, which doesn't change at midnight.
        key={`${exam.program.id} ${data.today}`}
        exam={exam}
        list={list}
        planning={planning}
        onSwitch={onSwitch}
        onAdd={() => {
          trackEvent('exam_picker_open')
          openExamWizard({ kind: 'add' })
        }}
        onChange={() => openExamWizard({ kind: 'edit', exam })}
        onAsk={(section, sitting) => {
          trackEvent('exam_ask')
          onAsk(section, sitting)
        }}
        counsel={
          counsel && {
            price: counsel.price,
            ask: counsel.ask,
            askForSitting: (sitting, replan) => counsel.ask(examPlanRequest(exam, sitting, exams, replan)),
          }
        }
      />
    </ExamSubjectColorProvider>
  )
}
