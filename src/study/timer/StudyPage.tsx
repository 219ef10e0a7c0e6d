import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { leaveUnprovenBundle } from '@/core/updates/leaveUnprovenBundle'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { useScreenSeen } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { useFrameLater } from '@/ui/motion/useFrameLater'
import { PageBody } from '@/ui/surfaces/PageBody'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import { useStartAtTop } from '@/ui/surfaces/useStartAtTop'
import { useStudyToday } from '../data/days/today'
import { useStudyStore } from '../data/store/studyStore'
import { type PlannerHandle, PlannerView } from '../planner/PlannerView'
import { AfterRoundPrompt } from '../planner/sheets/AfterRoundPrompt'
import { StudyRoomOpener } from '../room/data/roomOpener'
import { setStudyView, useStudyView } from '../shared/studyPageState'
import { StudyViewSwitch } from './controls/StudyViewSwitch'
import { FocusLockToggle } from './lock/FocusLockToggle'
import { EndRoundSwitchSheet } from './pickers/EndRoundSwitchSheet'
import { useChooseTask } from './pickers/useChooseTask'
import { PlannerSkeleton } from './StudyPageSkeleton'
import { SyncNote } from './SyncNote'
import { TimerSettingsSheet } from './settings/TimerSettingsSheet'
import type { StudyPageLinks } from './studyPageLinks'
import { TimerView } from './TimerView'
import css from './TimerView.module.css'

export interface StudyPageProps extends StudyPageLinks {
  /** Opens the focus scene, or leaves it. */
  setFocusMode: (on: boolean) => void
}

/** The study tab: today's plan, and the timer. */
export function StudyPage({ setFocusMode, ...links }: StudyPageProps) {
  // The pressed side shows first.
  const view = useFrameLater(useStudyView(), useScreenSeen())
  const preferences = useStudyStore(state => state.preferences)
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const planner = useRef<PlannerHandle>(null)
  const header = useRef<HTMLElement>(null)
  useStartAtTop(header, view)

  const openFocusMode = () => setFocusMode(true)
  const focusChoice = useChooseTask(openFocusMode)
  const planChoice = useChooseTask(() => setStudyView('timer'))
  const choice = view === 'timer' ? focusChoice : planChoice

  return (
    <StudyRoomOpener value={links.onOpenCrowd}>
      <PageBody className={css.page}>
        <header ref={header} className="flex min-h-10 items-center gap-2">
          <h1 className="min-w-0 flex-1 truncate font-black text-[22px] text-ink">مطالعه</h1>
          {view === 'timer' ? (
            <>
              <FocusLockToggle />
              <Button
                variant="secondary"
                size="sm"
                aria-label="تنظیمات تایمر"
                icon={<Icon name="sliders" size={17} />}
                onClick={() => setSettingsOpen(true)}
                className="h-10 rounded-vm-md px-3"
              >
                تنظیمات
              </Button>
              <IconButton label="حالت تمرکز: فقط تو و تایمر" onClick={openFocusMode} {...coachAttr('focus.calm')}>
                <Icon name="leaf" />
              </IconButton>
            </>
          ) : (
            <Button
              size="sm"
              pill
              icon={<Icon name="plus" size={16} strokeWidth={2.4} />}
              onClick={() => planner.current?.add()}
            >
              کار تازه
            </Button>
          )}
        </header>
        <div>
          {/* With a key, a note that only one of the views has is there or gone at once, and pushes nothing while it slides. */}
          <StudyNote key={view} isTimer={view === 'timer'} />
          <StudyViewSwitch />
        </div>
        {view === 'timer' ? (
          <TimerView choice={focusChoice} onFocusMode={openFocusMode} {...links} />
        ) : (
          <PlanView ref={planner} busy={planChoice.busy} onChoose={planChoice.choose} {...links} />
        )}

        <TimerSettingsSheet open={isSettingsOpen} preferences={preferences} onClose={() => setSettingsOpen(false)} />
        <EndRoundSwitchSheet
          open={choice.pending !== null}
          busy={choice.busy}
          onConfirm={choice.confirm}
          onCancel={choice.cancel}
        />
        <ErrorBoundary place="metric_prompt">
          <AfterRoundPrompt />
        </ErrorBoundary>
      </PageBody>
    </StudyRoomOpener>
  )
}

/** In the plan, a note about changes that only wait for a network would come and go with every task that is ticked. */
function StudyNote({ isTimer }: { isTimer: boolean }) {
  const study = useStudyToday()
  return <SyncNote {...study} syncStalled={isTimer && study.syncStalled} />
}

function PlanView(props: ComponentProps<typeof PlannerView>) {
  const isHydrated = useStudyStore(state => state.hydrated)
  const storageBusy = useStudyStore(state => state.storageBusy)
  return (
    <div className={css.plan}>
      <ErrorBoundary place="planner" fallback={retry => <PlannerFailure onRetry={retry} />}>
        {/* Until the device's tasks are read, the planner would claim that the day is empty. */}
        {isHydrated || storageBusy ? <PlannerView {...props} /> : <PlannerSkeleton />}
      </ErrorBoundary>
    </div>
  )
}

/** The planner fills the tab, so one that fails is as much a fault of a new Android bundle as a tab that does. */
function PlannerFailure({ onRetry }: { onRetry: () => void }) {
  useEffect(() => void leaveUnprovenBundle(), [])
  return <ScreenFailure trouble="broken" onRetry={onRetry} />
}
