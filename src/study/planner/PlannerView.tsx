import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { selectAiOpen, useNavStack } from '@/core/nav/navStack'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useEconomyConfig } from '@/economy/economyConfig'
import { defaultCosts } from '@/economy/economyRecords'
import { useMyExams } from '@/exams/data/examQueries'
import type { ExamSection, ExamSitting, MyExam } from '@/exams/data/examRecords'
import { ExamWizardSheet } from '@/exams/wizard/ExamWizardSheet'
import type { ExamWizardMode } from '@/exams/wizard/wizardState'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive, useScreenSeen } from '@/ui/env/screenActive'
import { useSplashDone } from '@/ui/env/splashDone'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useStartAtTop } from '@/ui/surfaces/useStartAtTop'
import type { StudyTask } from '../data/records/tasks'
import { holdStudyView, plannerNavStore } from '../shared/studyPageState'
import type { TaskChoice } from '../timer/pickers/useChooseTask'
import { DaysScreen } from './DaysScreen'
import { setTaskTime } from './data/taskEdits'
import { usePlannerData } from './data/usePlannerData'
import type { EditorRequest } from './editor/editorForm'
import { TaskEditorSheet } from './editor/lateEditor'
import { TimePickerSheet } from './editor/time/lateTimePicker'
import { createExamTags } from './exams/examTags'
import { ExamScreen } from './exams/lateExamScreen'
import { OverdueSpreadSheet } from './overdue/OverdueSpreadSheet'
import { type Counsel, type Planner, PlannerContext, type PlannerMode } from './plannerContext'
import { RoutinesScreen } from './routines/RoutinesScreen'
import { ArchiveSheet } from './sheets/ArchiveSheet'
import { MetricLogSheet } from './sheets/MetricLogSheet'
import { WeekScreen } from './week/WeekScreen'

export interface PlannerHandle {
  /** Opens the editor for a new task on the shown day. */
  add: () => void
}

interface PlannerViewProps {
  ref?: Ref<PlannerHandle>
  /** The timer is being set to a task. */
  busy: boolean
  onChoose: (choice: TaskChoice) => void
  onAskCounsel: (text: string) => void
  /** Opens the tutor's counsel with the text in its composer. */
  onOpenCounsel: (text: string) => void
  /** Asks the tutor about a section of an exam. */
  onAskSection: (section: ExamSection, sitting: ExamSitting) => void
}

const noExams: MyExam[] = []

/** The plan half of the study page. It holds which screen and which sheet is shown; the data is the study store's. */
export function PlannerView({ ref, busy, onChoose, onAskCounsel, onOpenCounsel, onAskSection }: PlannerViewProps) {
  const data = usePlannerData()
  const { today } = data
  const hasExams = useFeatureFlag('exam_prep')
  const examList = useMyExams(hasExams).data
  const exams = examList?.exams ?? noExams
  const examTags = useMemo(() => createExamTags(exams, today), [exams, today])
  const counsel = useCounsel(onAskCounsel, onOpenCounsel)

  const [mode, setMode] = useState<PlannerMode>('days')
  // Today is stored as null, so that the planner moves on to the new day at midnight.
  const [selectedDay, setSelectedDay] = useState<string | null>(null)
  if (selectedDay === today) setSelectedDay(null)
  const [editor, openEditor] = useState<EditorRequest | null>(null)
  const [metricTask, openMetrics] = useState<StudyTask | null>(null)
  const [timeTask, openTime] = useState<StudyTask | null>(null)
  const [examId, selectExam] = useState<string | null>(null)
  const [examWizard, openExamWizard] = useState<ExamWizardMode | null>(null)
  const [sheet, openSheet] = useState<'archive' | 'spreading' | null>(null)
  const lastTimeTask = useLastShown(timeTask)
  const day = selectedDay ?? today
  const exam = exams.find(({ program }) => program.id === examId) ?? exams[0]
  // Until there is an exam to show, its place is taken by the days.
  const shownMode = mode === 'exam' && !exam ? 'days' : mode

  const showDay = useLatestCallback((next: string) => {
    setSelectedDay(next)
    setMode('days')
  })
  const showExam = useLatestCallback((programId: string) => {
    selectExam(programId)
    setMode('exam')
  })
  const openExam = useLatestCallback((programId: string) => {
    trackEvent('exam_open')
    showExam(programId)
  })
  const play = useLatestCallback((task: StudyTask) => {
    if (!busy) onChoose({ taskId: task.id, task, start: true })
  })
  const root = useRef<HTMLDivElement>(null)
  useStartAtTop(root, shownMode)
  useRequest('day', showDay)
  useRequest('exam', showExam)
  useBackToDays(shownMode, setMode)
  const hasSheet = Boolean(editor || metricTask || timeTask || examWizard || sheet)
  const isSplashDone = useSplashDone()
  const isInUse = useScreenSeen() && isSplashDone
  // The exam's screen has sheets of its own.
  const heldFrom = hasSheet || (isInUse && shownMode === 'exam') ? 'all' : isInUse && 'others'
  useEffect(() => (heldFrom ? holdStudyView(heldFrom) : undefined), [heldFrom])
  const isPast = day < today
  useImperativeHandle(ref, () => ({ add: () => openEditor({ prefill: { day: isPast ? today : day } }) }))

  const planner: Planner = {
    exam,
    examTags,
    counsel,
    busy,
    play,
    setMode,
    openEditor,
    openMetrics,
    openTime,
    openSheet,
    openExam,
    openExamWizard,
  }
  return (
    <MotionRoot>
      <PlannerContext value={planner}>
        <div ref={root} className="mx-auto flex max-w-180 flex-col gap-3">
          {shownMode === 'days' && <DaysScreen day={day} data={data} onShowDay={showDay} />}
          {shownMode === 'week' && <WeekScreen day={day} data={data} onPickDay={showDay} />}
          {shownMode === 'routines' && <RoutinesScreen data={data} />}
          {shownMode === 'exam' && exam && examList && (
            <ExamScreen exam={exam} list={examList} data={data} onSwitch={selectExam} onAsk={onAskSection} />
          )}
        </div>

        <TaskEditorSheet
          request={editor}
          onClose={() => openEditor(null)}
          onEditRoutine={routine => openEditor({ routine })}
        />
        <MetricLogSheet task={metricTask} onClose={() => openMetrics(null)} />
        <ArchiveSheet open={sheet === 'archive'} data={data} onClose={() => openSheet(null)} />
        <OverdueSpreadSheet open={sheet === 'spreading'} data={data} onClose={() => openSheet(null)} />
        {hasExams && (
          <ExamWizardSheet
            mode={examWizard}
            onClose={() => openExamWizard(null)}
            onSaved={(id, isWaiting) => {
              if (!isWaiting) return
              // A removed exam may still be in the list.
              const edited = examWizard?.kind === 'edit' ? examWizard.exam.program.id : null
              selectExam(id)
              if (id !== null) setMode('exam')
              else if (exams.every(({ program }) => program.id === edited)) setMode('days')
            }}
          />
        )}
        {lastTimeTask && (
          <TimePickerSheet
            open={timeTask !== null}
            time={lastTimeTask.start_time}
            onClose={() => openTime(null)}
            onPick={time => {
              trackEvent('planner_time_set')
              void setTaskTime(lastTimeTask, time)
            }}
          />
        )}
      </PlannerContext>
    </MotionRoot>
  )
}

/** Makes the Back button leave a sub-screen for the days, instead of leaving the study tab. */
function useBackToDays(mode: PlannerMode, setMode: (mode: PlannerMode) => void) {
  // The tutor lies over the planner without covering it, and has to be closed first.
  const isTutorOpen = useNavStack(selectAiOpen)
  const takesBack = useScreenActive() && mode !== 'days' && !isTutorOpen
  useEffect(() => (takesBack ? registerDrawerHistory(() => setMode('days')) : undefined), [takesBack, setMode])
}

const clearRequest = (kind: 'day' | 'exam') => plannerNavStore.setState({ [kind]: null })

/** Shows what another screen asked for, also if it asked before the planner was mounted. */
function useRequest(kind: 'day' | 'exam', show: (requested: string) => void) {
  const requested = useStore(plannerNavStore, state => state[kind])
  useLayoutEffect(() => {
    if (requested === null) return
    clearRequest(kind)
    show(requested)
  }, [kind, requested, show])
}

function useCounsel(
  onAskCounsel: PlannerViewProps['onAskCounsel'],
  onOpenCounsel: PlannerViewProps['onOpenCounsel'],
): Counsel | null {
  const hasModes = useFeatureFlag('zerivu_modes')
  const cost = useEconomyConfig().costs.counsel ?? defaultCosts.counsel
  const ask = useLatestCallback((text: string) => {
    trackEvent('planner_counsel')
    onAskCounsel(text)
  })
  const draft = useLatestCallback((text: string) => onOpenCounsel(text))
  return hasModes ? { price: `${toPersianDigits(cost)} ولمور`, ask, draft } : null
}
