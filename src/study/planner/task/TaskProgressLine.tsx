/*
 * Draws the line under a task's title: progress first, then a dot and the place in the book if
 * there is one. The caller decides through `isUnderWay` whether the running clock replaces the
 * dots and text of the rounds.
 */
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { TimerReadout } from './TimerReadout'
import { roundsDoneText, roundsLengthText } from './taskTexts'

/**
 * Caps the dots, not the count. A task of 8 rounds shows 6 dots, all of them filled from the sixth
 * finished round on, and the text beside them still gives the real numbers.
 */
const mostDots = 6

/** Shows the task's rounds, or the clock while one of them is under way, and then its book. */
export function TaskProgressLine({ task, isUnderWay }: { task: StudyTask; isUnderWay: boolean }) {
  // The topic is the more exact place, so the book's label is used only when the topic has none.
  const place = task.topic_label || task.book_label
  return (
    <span className="mt-0.5 flex items-center gap-1.5 whitespace-nowrap text-[11.5px] text-mut">
      {isUnderWay ? (
        <span className="flex items-center gap-1 font-extrabold text-brand-text">
          <Icon name="timer" size={13} strokeWidth={2.4} />
          <TimerReadout />
        </span>
      ) : (
        <RoundsProgress task={task} />
      )}
      {place && (
        <>
          <span className="size-0.75 shrink-0 rounded-full bg-faint" />
          <span className="truncate">{place}</span>
        </>
      )}
    </span>
  )
}

function RoundsProgress({ task }: { task: StudyTask }) {
  // Needed for the length of an unstarted task: 3 rounds of 25 minutes read as 75 minutes. Once a
  // round is done, the text counts rounds instead.
  const roundMinutes = useStudyStore(state => state.preferences.focus_minutes)
  const { completed_pomodoros: done, estimated_pomodoros: total } = task
  return (
    <>
      <span className="flex gap-0.5">
        {Array.from({ length: Math.min(total, mostDots) }, (_, index) => (
          <span
            key={index}
            className={mergeClassNames('size-1.5 rounded-full', index < done ? 'bg-brand-mark' : 'bg-ink/20')}
          />
        ))}
      </span>
      {done > 0 ? roundsDoneText(task) : roundsLengthText(total, roundMinutes)}
    </>
  )
}
