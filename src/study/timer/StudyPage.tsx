import { useLayoutEffect, useRef, useState } from 'react'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { PageBody } from '@/ui/surfaces/PageBody'
import { useStudyStore } from '../data/store/studyStore'
import { setStudyView } from '../shared/studyPageState'
import { StudyViewSwitch } from './controls/StudyViewSwitch'
import { FocusLockToggle } from './lock/FocusLockToggle'
import { EndRoundSwitchSheet } from './pickers/EndRoundSwitchSheet'
import { useChooseTask } from './pickers/useChooseTask'
import { places, type StudyPageLinks } from './places'
import { plannerPlace, useStudyView } from './plannerPlace'
import { TimerSettingsSheet } from './settings/TimerSettingsSheet'
import { TimerView } from './TimerView'
import css from './TimerView.module.css'

export interface StudyPageProps extends StudyPageLinks {
  /** Opens the focus scene, or leaves it. Absent where there is none. */
  setFocusMode?: (on: boolean) => void
}

/** The study tab: today's plan, and the timer. */
export function StudyPage({ setFocusMode, ...links }: StudyPageProps) {
  const { Planner } = plannerPlace
  const hasMore = Boolean(Planner || places.Quiz || places.Music || places.RoomCard)
  const view = useStudyView()
  const preferences = useStudyStore(state => state.preferences)
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const planner = useRef<{ add: () => void }>(null)
  const header = useRef<HTMLElement>(null)
  useViewStart(header, view)

  const openFocusMode = setFocusMode && (() => setFocusMode(true))
  const focusChoice = useChooseTask(() => openFocusMode?.())
  const planChoice = useChooseTask(() => setStudyView('timer'))
  const choice = view === 'timer' ? focusChoice : planChoice

  return (
    <PageBody className={mergeClassNames(css.page, hasMore && css.wide, Planner && css.withSwitch)}>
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
            {openFocusMode && (
              <IconButton label="حالت تمرکز: فقط تو و تایمر" onClick={openFocusMode} {...coachAttr('focus.calm')}>
                <Icon name="leaf" />
              </IconButton>
            )}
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
      {Planner && <StudyViewSwitch />}
      {view === 'timer' || !Planner ? (
        <TimerView choice={focusChoice} onFocusMode={openFocusMode} {...links} />
      ) : (
        <Planner
          ref={planner}
          busy={planChoice.busy}
          onChoose={planChoice.choose}
          onAskCounsel={links.onAskCounsel}
          onOpenCounsel={links.onOpenCounsel}
          onAskSection={links.onAskSection}
        />
      )}

      <TimerSettingsSheet open={isSettingsOpen} preferences={preferences} onClose={() => setSettingsOpen(false)} />
      <EndRoundSwitchSheet
        open={choice.pending !== null}
        busy={choice.busy}
        onConfirm={choice.confirm}
        onCancel={choice.cancel}
      />
      {places.AfterRound && <places.AfterRound />}
    </PageBody>
  )
}

/** A view begins at its beginning, also when the one before it was scrolled. */
function useViewStart(header: React.RefObject<HTMLElement | null>, view: string) {
  const shown = useRef(view)
  useLayoutEffect(() => {
    if (shown.current === view) return
    shown.current = view
    const top = header.current!.getBoundingClientRect().top
    if (top < 0) header.current!.closest('[data-scroll-frame]')?.scrollTo({ top: 0 })
  }, [header, view])
}
