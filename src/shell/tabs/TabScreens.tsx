import type { TabId } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { useStudyToday } from '@/study/data/days/today'
import { setPlannerExam } from '@/study/shared/studyPageState'
import { pages, tabs } from '../mounts'
import { openPlanner, openTimer } from '../root/createScreenActions'
import { hasScreen } from '../root/hasScreen'
import { QuietTab } from './QuietTab'
import type { TabScreensProps } from './TabsPage'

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
  const canAsk = hasScreen('zerivu')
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
      onOpenExam={examId => {
        setPlannerExam(examId)
        openPlanner()
      }}
      reading={
        canRead ? { onOpenBook: actions.onOpenBook, onContinue: actions.onContinue, onGoLibrary: goLibrary } : undefined
      }
      onAskDraft={canAsk ? actions.onAskFresh : undefined}
      onOpenCounsel={canAsk ? actions.onOpenCounsel : undefined}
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
      setFocusMode={pages.focus && (on => (on ? actions.onOpenFocus() : actions.onBack()))}
      onOpenCrowd={pages.studyCrowd && actions.onOpenStudyCrowd}
    />
  )
}

function LibraryTab({ books, booksLoading, actions }: TabScreensProps) {
  if (!tabs.library) return <QuietTab tab="library" />
  return <tabs.library.Screen books={books} booksLoading={booksLoading} onOpenBook={actions.onOpenBook} />
}

function ProfileTab({ books, actions }: TabScreensProps) {
  const { stats } = useStudyToday()
  if (!tabs.profile) return <QuietTab tab="profile" />
  return (
    <tabs.profile.Screen
      books={books}
      pomoStats={{ sessions: stats.completed_pomodoros, minutes: focusMinutes(stats.focus_seconds) }}
      onToggleDark={actions.onToggleDark}
      onGoTab={actions.onSetTab}
      onOpenTourScreen={actions.openTourScreen}
      onOpenMemory={pages.memory && (() => void nav().openMemory())}
    />
  )
}
