import { type MouseEvent, useDeferredValue, useEffect, useEffectEvent, useState } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import { runWhenIdle } from '@/core/time/idle'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { coachAttr } from '@/ui/activity/coachTarget'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { useStudyToday, useTodayKey } from '../data/days/today'
import { shownTimer, useStudyStore } from '../data/store/studyStore'
import { endRound } from '../data/timer/finishPhase'
import { pauseTimer, resetTimer, startTimer } from '../data/timer/timerActions'
import { preloadAlertSounds } from '../data/timer/timerAlerts'
import { TodayStudy } from '../room/streak/TodayStudyCard'
import { setFocusWorkDay } from '../shared/studyPageState'
import { CheckinPrompt } from './controls/CheckinPrompt'
import { CustomCountdownSheet } from './controls/CustomCountdownSheet'
import { FocusModeEntry } from './controls/FocusModeEntry'
import { TimerControls } from './controls/TimerControls'
import { TimerTargetCard } from './controls/TimerTargetCard'
import { TimerStateDial } from './dial/TimerStateDial'
import { TimerKindPicker } from './pickers/TimerKindPicker'
import type { TaskChooser } from './pickers/useChooseTask'
import type { StudyPageLinks } from './studyPageLinks'
import { type PickerRequest, TargetPicker } from './TargetPicker'
import css from './TimerView.module.css'
import { useTimerTarget } from './useTimerTarget'

// It is not needed before a round has run for a while, and it brings the typesetter of formulas with it.
const AfterRoundQuiz = lateComponent(() => import('./quiz/FocusQuizPanel').then(file => file.FocusQuizPanel), {
  when: 'idle',
})

const FocusMusicMiniPlayer = lateComponent(
  () => import('@/media/music/controls/FocusMusicMiniPlayer').then(file => file.FocusMusicMiniPlayer),
  { when: 'idle' },
)

const StudyRoomCard = lateComponent(() => import('../room/tiles/StudyRoomCard').then(file => file.StudyRoomCard), {
  when: 'idle',
})

interface TimerViewProps extends StudyPageLinks {
  choice: TaskChooser
  /** Opens the focus scene. */
  onFocusMode: () => void
}

export function TimerView({ choice, onFocusMode, ...links }: TimerViewProps) {
  const { onGoLibrary, onAskDraft, onOpenCitation, canOpenCitation } = links
  const timer = useStudyStore(shownTimer)
  const preferences = useStudyStore(state => state.preferences)
  const checkinMinutes = useStudyStore(state => state.rules.checkin_minutes)
  const study = useStudyToday()
  const catalogue = useLibraryBooks().books
  const books = toBookRecords(catalogue)
  const target = useTimerTarget(timer, books)
  const [picker, setPicker] = useState<PickerRequest | null>(null)
  const [isCustomOpen, setCustomOpen] = useState(false)
  // A weak phone takes as long for the cards below the timer as for the timer itself.
  const hasCards = useDeferredValue(true, false)
  useWorkDay(study.stats.focus_seconds > 0)
  const preload = useEffectEvent(() => preloadAlertSounds(preferences))
  // The first tap would otherwise wait for the phone to open its audio output. It is opened once, and not each time that
  // the preferences are read again, which happens whenever the student returns to the app.
  useEffect(() => runWhenIdle(() => preload(), { quietMs: 300 }), [])

  const { status, phase, mode } = timer
  const isFocus = phase === 'focus'
  const rounds = mode === 'pomodoro' ? preferences.long_break_every : 0

  const isStrayTap = useStrayTap(status)
  function toggle(event: MouseEvent) {
    if (isStrayTap(event)) return
    if (status === 'running') return void pauseTimer()
    preloadAlertSounds(preferences)
    if (status === 'idle' && isFocus && (!target.kind || target.isStale))
      setPicker({ starting: true, newDay: target.isStale })
    else void startTimer()
  }

  return (
    <div>
      <div className={css.columns}>
        <div className={css.timer}>
          <div className={css.today}>
            {/* The cards around the timer have boundaries of their own, so that a running round stays on screen. */}
            <ErrorBoundary place="timer_today">
              <TodayStudy focusSeconds={study.stats.focus_seconds} />
            </ErrorBoundary>
          </div>
          <div {...coachAttr('focus.mode')}>
            <TimerKindPicker
              timer={timer}
              preferences={preferences}
              checkinMinutes={checkinMinutes}
              onCustom={() => setCustomOpen(true)}
            />
          </div>
          <div className={css.dial}>
            <TimerStateDial timer={timer} rounds={rounds} roundsDone={rounds && timer.completedFocuses % rounds} />
          </div>
          <div {...coachAttr('focus.controls')} className={css.controls}>
            {(target.kind || isFocus) && (
              <div className={css.target}>
                <TimerTargetCard
                  title={target.title}
                  subtitle={target.subtitle}
                  kind={target.kind}
                  cover={target.book && <BookCover book={target.book} w={30} h={42} interactive={false} />}
                  resting={!isFocus}
                  onChange={() => setPicker({ starting: false, newDay: false })}
                />
              </div>
            )}
            <CheckinPrompt timer={timer} />
            <div className={css.foot}>
              <TimerControls status={status} onReset={resetTimer} onToggle={toggle} onFinish={endRound} />
              <FocusModeEntry shown={status === 'running' && isFocus} onOpen={onFocusMode} />
            </div>
          </div>
        </div>
        <div className={css.side}>
          {hasCards && (
            <ErrorBoundary place="timer_cards">
              <AfterRoundQuiz
                timer={timer}
                books={books}
                entities={catalogue}
                onAskDraft={onAskDraft}
                onOpenCitation={onOpenCitation}
                canOpenCitation={canOpenCitation}
              />
              {/* It is empty until there is music. */}
              <div {...coachAttr('focus.music')} className="empty:hidden">
                <FocusMusicMiniPlayer onAskDraft={onAskDraft} />
              </div>
              <div {...coachAttr('focus.crowd')}>
                <StudyRoomCard />
              </div>
            </ErrorBoundary>
          )}
        </div>
      </div>

      <TargetPicker
        request={picker}
        target={target}
        books={books}
        catalogue={catalogue}
        choice={choice}
        onGoLibrary={onGoLibrary}
        onClose={() => setPicker(null)}
      />
      <CustomCountdownSheet
        open={isCustomOpen}
        minutes={preferences.countdown_minutes}
        onClose={() => setCustomOpen(false)}
      />
    </div>
  )
}

/**
 * A day on which a round runs on something is a day that the target was meant for. So is a day on which the student has
 * studied at all, because the rounds of her other devices leave their target here too.
 */
function useWorkDay(hasStudied: boolean) {
  const today = useTodayKey()
  const isWorking = useStudyStore(
    ({ timer }) => timer.status === 'running' && timer.phase === 'focus' && Boolean(timer.taskId || timer.bookRef),
  )
  useEffect(() => {
    if (isWorking || hasStudied) setFocusWorkDay(today)
  }, [isWorking, hasStudied, today])
}
