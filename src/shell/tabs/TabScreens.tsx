import { lateComponent } from '@/core/launch/lateComponent'
import type { TabId } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { openHandout } from '@/library/handouts/handoutSheet'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import type { TodoItem } from '@/profile/profileProps'
import { dayAgenda } from '@/study/data/days/calendar'
import { useStudyToday, useTodayKey } from '@/study/data/days/today'
import type { StudyTask } from '@/study/data/records/tasks'
import { useStudyStore } from '@/study/data/store/studyStore'
import { setPlannerExam } from '@/study/shared/studyPageState'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import { exploreLibrary, openPlanner, openTimer } from '../createScreenActions'
import { hasScreen } from '../hasScreen'
import { pages, tabs } from '../mounts'
import type { TabScreensProps } from './TabsPage'

const QuietTab = lateComponent(() => import('./QuietTab').then(file => file.QuietTab), {
  when: 'idle',
  Failure: ScreenFailure,
})

const nav = useNavStack.getState
const goLibrary = () => nav().setTab('library')

const screens = { home: HomeTab, study: StudyTab, library: LibraryTab, profile: ProfileTab }

export function TabScreen({ tab, ...props }: TabScreensProps & { tab: TabId }) {
  const Screen = screens[tab]
  return <Screen {...props} />
}

const focusMinutes = (seconds: number) => Math.round(seconds / 60)

function HomeTab({ books, booksLoading, actions }: TabScreensProps) {
  const { stats } = useStudyToday()
  const canRead = pages.book && hasScreen('reader') && hasScreen('library')
  if (!tabs.home) return <QuietTab tab="home" />
  return (
    <tabs.home.Screen
      books={books}
      booksLoading={booksLoading}
      todayFocusSeconds={60 * focusMinutes(stats.focus_seconds)}
      onStartFocus={actions.onStartFocus}
      onOpenFocus={openTimer}
      onOpenTourScreen={actions.openTourScreen}
      hasTourScreen={hasScreen}
      onOpenPlanner={openPlanner}
      onOpenHandout={openHandout}
      onOpenExam={examId => {
        setPlannerExam(examId)
        openPlanner()
      }}
      reading={
        canRead
          ? {
              onOpenBook: actions.onOpenBook,
              onContinue: actions.onContinue,
              onGoLibrary: goLibrary,
              onExplore: exploreLibrary,
            }
          : undefined
      }
      onAskDraft={actions.onAskFresh}
      onOpenCounsel={actions.onOpenCounsel}
      onOpenRoom={pages.studyCrowd && actions.onOpenStudyCrowd}
      onOpenOccasion={pages.occasion && (() => nav().openOccasion())}
    />
  )
}

function StudyTab({ actions }: TabScreensProps) {
  if (!tabs.study) return <QuietTab tab="study" />
  return (
    <tabs.study.Screen
      onGoLibrary={tabs.library && goLibrary}
      onAskDraft={actions.onAskFresh}
      onAskCounsel={actions.onAskCounsel}
      onOpenCounsel={actions.onOpenCounsel}
      onAskSection={actions.onAskSection}
      onOpenCitation={actions.onOpenCitation}
      canOpenCitation={actions.canOpenCitation}
      setFocusMode={pages.focus && (on => (on ? actions.onOpenFocus() : actions.onBack()))}
      onOpenCrowd={pages.studyCrowd && actions.onOpenStudyCrowd}
    />
  )
}

function LibraryTab({ books, booksLoading, actions }: TabScreensProps) {
  const placement = useStudentPlacement()
  if (!tabs.library) return <QuietTab tab="library" />
  return (
    <tabs.library.Screen {...placement} books={books} booksLoading={booksLoading} onOpenBook={actions.onOpenBook} />
  )
}

const toTodo = (task: StudyTask): TodoItem => ({
  id: task.id,
  title: task.title,
  subject: task.topic_label || task.book_label || 'مطالعه آزاد',
  priority: task.priority,
  pomos: task.estimated_pomodoros,
  done: task.is_completed,
})

function ProfileTab({ books, actions }: TabScreensProps) {
  const { stats, tasks } = useStudyToday()
  const routines = useStudyStore(state => state.routines)
  const today = useTodayKey()
  if (!tabs.profile) return <QuietTab tab="profile" />
  return (
    <tabs.profile.Screen
      books={books}
      pomoStats={{ sessions: stats.completed_pomodoros, minutes: focusMinutes(stats.focus_seconds) }}
      todos={dayAgenda(today, tasks, routines, today).map(item => toTodo(item.task))}
      onToggleDark={actions.onToggleDark}
      onGoTab={actions.onSetTab}
      onOpenTourScreen={actions.openTourScreen}
      onOpenMemory={pages.memory && (() => void nav().openMemory())}
    />
  )
}
