/*
 * Connects each tab's screen to the rest of the app. `TabScreen` picks a small wrapper by tab id,
 * and the wrapper passes on the books and turns the shared `actions` into the callbacks that its
 * screen expects. Navigation that isn't part of `actions` goes straight to the navigation store or
 * to imported functions. The home and profile wrappers also read today's study figures, so those
 * are looked up only where they are shown.
 */
import type { TabId } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { openHandout } from '@/library/handouts/handoutSheet'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import { useStudyToday } from '@/study/data/days/today'
import { setPlannerExam } from '@/study/shared/studyPageState'
import { exploreLibrary, openPlanner, openTimer } from '../createScreenActions'
import { tabs } from '../mounts'
import type { TabScreensProps } from './TabsPage'

/**
 * This is the getter, not the state. Calling `nav()` inside a handler reads the store at the time
 * of the tap and doesn't subscribe the screen to it.
 */
const nav = useNavStack.getState
const goLibrary = () => nav().setTab('library')

/**
 * The wrappers are function declarations and so are hoisted, which lets this table name them
 * before they appear.
 */
const screens = { home: HomeTab, study: StudyTab, library: LibraryTab, profile: ProfileTab }

export function TabScreen({ tab, ...props }: TabScreensProps & { tab: TabId }) {
  const Screen = screens[tab]
  return <Screen {...props} />
}

/**
 * Rounds to the nearest minute: 89 seconds give 1, and 90 give 2.
 */
const focusMinutes = (seconds: number) => Math.round(seconds / 60)

/**
 * The home screen takes seconds, but they are rounded to whole minutes first, so 100 seconds
 * arrive as 120. This keeps its figure equal to the minutes on the profile tab.
 */
function HomeTab({ books, booksLoading, actions }: TabScreensProps) {
  const { stats } = useStudyToday()
  return (
    <tabs.home.Screen
      books={books}
      booksLoading={booksLoading}
      todayFocusSeconds={60 * focusMinutes(stats.focus_seconds)}
      onStartFocus={actions.onStartFocus}
      onOpenFocus={openTimer}
      onOpenTourScreen={actions.openTourScreen}
      onOpenPlanner={openPlanner}
      onOpenHandout={openHandout}
      onOpenExam={examId => {
        // The exam is chosen before the planner opens, so the planner can start with it.
        setPlannerExam(examId)
        openPlanner()
      }}
      onOpenBook={actions.onOpenBook}
      onContinue={actions.onContinue}
      onGoLibrary={goLibrary}
      onExplore={exploreLibrary}
      onAskDraft={actions.onAskFresh}
      onOpenCounsel={actions.onOpenCounsel}
      onOpenRoom={actions.onOpenStudyCrowd}
      onOpenOccasion={() => nav().openOccasion()}
    />
  )
}

/**
 * One `setFocusMode` callback covers both directions: true opens the focus scene, and false goes
 * one step back. `onAskDraft` is bound to `onAskFresh`, so a draft from here starts a new chat.
 */
function StudyTab({ actions }: TabScreensProps) {
  return (
    <tabs.study.Screen
      onGoLibrary={goLibrary}
      onAskDraft={actions.onAskFresh}
      onAskCounsel={actions.onAskCounsel}
      onOpenCounsel={actions.onOpenCounsel}
      onAskSection={actions.onAskSection}
      onOpenCitation={actions.onOpenCitation}
      canOpenCitation={actions.canOpenCitation}
      setFocusMode={on => (on ? actions.onOpenFocus() : actions.onBack())}
      onOpenCrowd={actions.onOpenStudyCrowd}
    />
  )
}

/**
 * The placement is spread first, so the properties written after it win if a name occurs twice.
 */
function LibraryTab({ books, booksLoading, actions }: TabScreensProps) {
  const placement = useStudentPlacement()
  return (
    <tabs.library.Screen {...placement} books={books} booksLoading={booksLoading} onOpenBook={actions.onOpenBook} />
  )
}

function ProfileTab({ actions }: TabScreensProps) {
  const { stats } = useStudyToday()
  return (
    <tabs.profile.Screen
      pomoStats={{ sessions: stats.completed_pomodoros, minutes: focusMinutes(stats.focus_seconds) }}
      onToggleDark={actions.onToggleDark}
      onGoTab={actions.onSetTab}
      onOpenTourScreen={actions.openTourScreen}
      onOpenMemory={() => void nav().openMemory()}
    />
  )
}
