import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useEconomyConfig } from '@/economy/economyConfig'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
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
import { useFollowedExams } from './exams/useFollowedExams'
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
  onAskCounsel?: (text: string) => void
}

/** The plan half of the study page. It holds which screen and which sheet is shown; the data is the study store's. */
export function PlannerView({ ref, busy, onChoose, onAskCounsel }: PlannerViewProps) {
  const data = usePlannerData()
  const { today } = data
  const exams = useFollowedExams()
  const examTags = useMemo(() => createExamTags(exams, today), [exams, today])
  const counsel = useCounsel(onAskCounsel)

  const [mode, setMode] = useState<PlannerMode>('days')
  // Today is stored as null, so that the planner moves on to the new day at midnight.
  const [selectedDay, setSelectedDay] = useState<string | null>(null)
  const [editor, openEditor] = useState<EditorRequest | null>(null)
  const [metricTask, openMetrics] = useState<StudyTask | null>(null)
  const [timeTask, openTime] = useState<StudyTask | null>(null)
  const [sheet, openSheet] = useState<'archive' | 'spreading' | null>(null)
  const lastTimeTask = useLastShown(timeTask)
  const day = selectedDay ?? today

  const showDay = useLatestCallback((next: string) => {
    setSelectedDay(next === today ? null : next)
    setMode('days')
  })
  const play = useLatestCallback((task: StudyTask) => {
    if (!busy) onChoose({ taskId: task.id, task, start: true })
  })
  const root = useRef<HTMLDivElement>(null)
  useStartAtTop(root, mode)
  useDayRequest(showDay)
  useBackToDays(mode, setMode)
  const hasSheet = Boolean(editor || metricTask || timeTask || sheet)
  useEffect(() => (hasSheet ? holdStudyView() : undefined), [hasSheet])
  const isPast = day < today
  useImperativeHandle(ref, () => ({ add: () => openEditor({ prefill: { day: isPast ? today : day } }) }))

  const planner: Planner = {
    exams,
    examTags,
    counsel,
    busy,
    play,
    setMode,
    openEditor,
    openMetrics,
    openTime,
    openSheet,
  }
  return (
    <MotionRoot>
      <PlannerContext value={planner}>
        <div ref={root} className="mx-auto flex max-w-180 flex-col gap-3">
          {mode === 'days' && <DaysScreen day={day} data={data} onShowDay={showDay} />}
          {mode === 'week' && <WeekScreen day={day} data={data} onPickDay={showDay} />}
          {mode === 'routines' && <RoutinesScreen today={today} />}
        </div>

        <TaskEditorSheet
          request={editor}
          onClose={() => openEditor(null)}
          onEditRoutine={routine => openEditor({ routine })}
        />
        <MetricLogSheet task={metricTask} onClose={() => openMetrics(null)} />
        <ArchiveSheet open={sheet === 'archive'} today={today} onClose={() => openSheet(null)} />
        <OverdueSpreadSheet open={sheet === 'spreading'} data={data} onClose={() => openSheet(null)} />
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
  const takesBack = useScreenActive() && mode !== 'days'
  useEffect(() => (takesBack ? registerDrawerHistory(() => setMode('days')) : undefined), [takesBack, setMode])
}

const clearDayRequest = () => plannerNavStore.setState({ day: null })

/** Takes the day that another screen asked for, also if it asked before the planner was mounted. */
function useDayRequest(showDay: (day: string) => void) {
  const requested = useStore(plannerNavStore, state => state.day)
  useLayoutEffect(() => {
    if (requested === null) return
    clearDayRequest()
    showDay(requested)
  }, [requested, showDay])
}

const defaultCounselCost = 10

function useCounsel(onAskCounsel: PlannerViewProps['onAskCounsel']): Counsel | null {
  const hasModes = useFeatureFlag('zerivu_modes')
  const cost = useEconomyConfig().costs.counsel ?? defaultCounselCost
  const ask = useLatestCallback((text: string) => {
    trackEvent('planner_counsel')
    onAskCounsel?.(text)
  })
  return hasModes && onAskCounsel ? { price: `${toPersianDigits(cost)} ولمور`, ask } : null
}
