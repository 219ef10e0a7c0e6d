import type { MouseEvent } from 'react'
import { shownTimer, useStudyStore } from '@/study/data/store/studyStore'
import { endRound } from '@/study/data/timer/finishPhase'
import { startTimer } from '@/study/data/timer/timerActions'
import { RoomPeopleStack } from '@/study/room/tiles/RoomPeopleStack'
import { CheckinPrompt } from '@/study/timer/controls/CheckinPrompt'
import { FocusLockButton } from '@/study/timer/lock/FocusLockButton'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { FocusMusicButton } from '../../music/controls/FocusMusicButton'
import { AuroraCanvas } from '../aurora/AuroraCanvas'
import type { AuroraPair } from '../aurora/auroraLook'
import { BackdropButton } from '../backdrop/BackdropButton'
import { BackdropCrossfade } from '../backdrop/BackdropCrossfade'
import { TrialPill } from '../backdrop/TrialPill'
import { FocusActionButton } from './FocusActionButton'
import { FocusClock } from './FocusClock'
import { FocusLineTicker } from './FocusLineTicker'
import css from './focusScreen.module.css'

const focusPalette: AuroraPair[] = [
  ['#1FB07A', '#7FE04A'],
  ['#3E7F12', '#B8F03C'],
  ['#1F8A6A', '#D4F77A'],
]
const breakPalette: AuroraPair[] = [
  ['#2F6FB3', '#6BB6FF'],
  ['#1F5F8F', '#8CC8FF'],
]

const aurora = {
  color: '#1FB07A',
  cycle: 22,
  speed: 0.5,
  scale: 1.05,
  twist: 0.9,
  softness: 0.35,
  brightness: 0.9,
}

interface FocusScreenProps {
  onExit: () => void
  onOpenRoom: () => void
}

/** The timer alone before a calm backdrop. It is dark in both themes. */
export function FocusScreen({ onExit, onOpenRoom }: FocusScreenProps) {
  const { status, phase, taskId, topicLabel, bookLabel } = useStudyStore(shownTimer)
  const taskTitle = useStudyStore(state => state.tasks.find(({ id }) => id === taskId)?.title)
  const isResting = phase !== 'focus'
  const label = isResting ? 'استراحت' : taskTitle || topicLabel || bookLabel || 'فقط تو و کتاب'

  return (
    <div dir="rtl" className={`dark ${css.screen}`}>
      <BackdropCrossfade
        paused={status !== 'running'}
        fallback={
          <>
            <AuroraCanvas {...aurora} palette={isResting ? breakPalette : focusPalette} paused={status === 'paused'} />
            <div className={css.auroraShade} />
          </>
        }
      />
      <div className={css.column}>
        <header className="flex items-center gap-2">
          <FocusLineTicker label={label} resting={isResting} className={css.glass} />
          <span className="flex-1" />
          <FocusLockButton glass={css.glass!} />
          <button
            type="button"
            aria-label="خروج از حالت تمرکز"
            onClick={onExit}
            className={`${css.glass} press-92 grid size-10 shrink-0 place-items-center rounded-full`}
          >
            <Icon name="x" size={18} strokeWidth={2.4} />
          </button>
        </header>
        <div className={css.trialRow}>
          <TrialPill className={css.glass} />
        </div>
        <div className={css.middle}>
          <FocusClock />
          <TimerCheckin />
        </div>
        <footer className="flex justify-center">
          <div className={`${css.glass} ${css.buttons} flex max-w-full items-center gap-1.5 rounded-full p-1.5`}>
            <BackdropButton />
            <FocusMusicButton />
            <TimerActions onEnd={onExit} />
            {/* A paused timer has two buttons, which leave less room. */}
            <RoomPeopleStack onOpen={onOpenRoom} shown={status === 'paused' ? 1 : 2} />
          </div>
        </footer>
      </div>
    </div>
  )
}

function TimerCheckin() {
  const timer = useStudyStore(shownTimer)
  return <CheckinPrompt timer={timer} />
}

function TimerActions({ onEnd }: { onEnd: () => void }) {
  const { status } = useStudyStore(shownTimer)
  const isStrayTap = useStrayTap(status)
  const start = () => void startTimer()
  // The buttons that end a round take the place of those that start it, so a second tap on these falls on them.
  const end = (event: MouseEvent) => isStrayTap(event, 'final') || void endRound().then(onEnd)

  if (status === 'idle') {
    return (
      <FocusActionButton strong onClick={start}>
        شروع
      </FocusActionButton>
    )
  }
  if (status === 'running')
    return (
      <FocusActionButton isFinal onClick={end}>
        پایان تمرکز
      </FocusActionButton>
    )
  return (
    <>
      <FocusActionButton strong tight onClick={start}>
        ادامه
      </FocusActionButton>
      <FocusActionButton tight isFinal label="پایان تمرکز" onClick={end}>
        پایان
      </FocusActionButton>
    </>
  )
}
