/*
 * Lists the pieces of a section that are already in the planner, with their day, pages and time. A
 * piece that isn't done can be removed or moved; moving opens a row of days beneath it, and a tap
 * on another day reports the move. The list changes no piece itself: it calls `onMove` or
 * `onRemove` with the id and shows the new state once the parent passes new `planned` pieces. Its
 * own state is limited to which row is open.
 */
import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { type ExamPlannedTask, planRoundMinutes } from '../plan/examPlan'
import { type PlanningDay, pieceDayLabel } from '../plan/planDays'
import { plannedPagesText } from '../plan/scheduledPieces'
import { ExamChoiceChip } from './ExamChoiceGroup'

/**
 * Written as `#rrggbb` because the badge appends two digits for the opacity, as it does with
 * `tone`.
 */
const doneColor = '#9fd629'

interface ExamPlannedListProps {
  planned: readonly ExamPlannedTask[]
  /** The days to which a piece can be moved. */
  days: readonly PlanningDay[]
  tone: string
  /**
   * `day` is the `date` of one of `days`, not its label or index.
   */
  onMove: (taskId: string, day: string) => void
  onRemove: (taskId: string) => void
}

export function ExamPlannedList({ planned, days, tone, onMove, onRemove }: ExamPlannedListProps) {
  // A single id, so opening the days of one piece closes those of another; null while none are
  // open.
  const [movingId, setMovingId] = useState<string | null>(null)
  return (
    <section aria-labelledby="exam-planned" className="flex flex-col gap-2">
      <h3 id="exam-planned" className="font-extrabold text-[13.5px] text-ink">
        {`تو برنامه‌ت (${toPersianDigits(planned.length)})`}
      </h3>
      {planned.map(piece => {
        const { id, date, done, rounds } = piece
        const isMoving = id === movingId
        // A done piece gives up the subject's colour in its badge, and gets no buttons for moving
        // or removing.
        const color = done ? doneColor : tone
        // Shown for a piece that is still to do. A done one names its day in this place, because
        // the check mark takes the day's place in the badge.
        const time = formatMinutesLong(planRoundMinutes * rounds)
        return (
          <div key={id} className="flex flex-col gap-2.5 rounded-vm-lg bg-ink/4 p-2.5">
            <div className="flex items-center gap-2.5">
              <span
                className="grid h-10 w-16 shrink-0 place-items-center rounded-vm-sm font-extrabold text-[12px]"
                style={{ background: `${color}26`, color: `color-mix(in oklab, ${color} 60%, var(--vm-ink))` }}
              >
                {done ? <Icon name="check" size={17} strokeWidth={3} /> : pieceDayLabel(date)}
              </span>
              <p className="min-w-0 flex-1 text-[11.5px] text-mut">
                <strong className="block truncate font-extrabold text-[13px] text-ink">
                  {plannedPagesText(piece)}
                </strong>
                {done ? `خوندیش، ${pieceDayLabel(date)}` : time}
              </p>
              {!done && (
                <>
                  <Button
                    variant="secondary"
                    size="sm"
                    className="px-2.5"
                    aria-expanded={isMoving}
                    onClick={() => setMovingId(isMoving ? null : id)}
                  >
                    روزش
                  </Button>
                  <IconButton
                    label="از برنامه بردارش"
                    tone="plain"
                    size={36}
                    className="text-faint"
                    data-final
                    onClick={takingRow(() => onRemove(id))}
                  >
                    <Icon name="trash" size={16} />
                  </IconButton>
                </>
              )}
            </div>
            {isMoving && (
              <div className="flex flex-wrap gap-1.5">
                {days.map(day => (
                  <ExamChoiceChip
                    key={day.date}
                    on={day.date === date}
                    tone={tone}
                    onClick={() => {
                      // Closes the row at once, without waiting for the move to be stored.
                      setMovingId(null)
                      // A tap on the day that the piece already has reports no move. A piece
                      // without a date matches none of the days, so whichever is tapped counts as
                      // a move.
                      if (day.date !== date) onMove(id, day.date)
                    }}
                  >
                    {day.label}
                  </ExamChoiceChip>
                ))}
              </div>
            )}
          </div>
        )
      })}
    </section>
  )
}
