/*
 * Draws one task as a row: its title, its focus rounds as dots and text, and badges for exam
 * budget and for being in the planner. The title is settled first, since both the subject's colour
 * and the shown text come from it. `kept` then picks the dashed look and its badge over the
 * subject's tint, while `view` changes that badge's words and does nothing without `kept`.
 */
import { toPersianDigits } from '@/core/format/persian'
import { subjectTintStyle, useSubjectColor } from '@/study/planner/subjectColors'
import { TaskTitle } from '@/study/planner/task/TaskTitle'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { dropTrailingNote, minutesToRounds } from './planTexts'

interface PlanItemRowProps {
  item: { title: string; minutes: number; examSectionId?: string | null }
  /** The row is a task that the planner has already. */
  kept?: boolean
  /** The row stands in a view of the planner, where all rows are such tasks. */
  view?: boolean
}

/**
 * Limits the dots alone. A task of 480 minutes makes 8 rounds, so six dots stand beside a text
 * that still says 8.
 */
const mostDots = 6

export function PlanItemRow({ item, kept = false, view = false }: PlanItemRowProps) {
  const { minutes, examSectionId } = item
  // Has to come before the subject lookup, which reads the shortened title of a kept task. A new
  // item keeps its note in parentheses.
  const title = kept ? dropTrailingNote(item.title) : item.title
  const { subject, color } = useSubjectColor(title)
  // Lies between 1 and 8, so even 0 minutes draws one dot. The text shows `minutes` as given, not
  // the rounds times 25.
  const rounds = minutesToRounds(minutes)
  return (
    <div
      className={mergeClassNames(
        'relative flex items-start gap-3 overflow-hidden rounded-vm-lg bg-surf p-3',
        kept ? 'border border-line-strong border-dashed opacity-80' : !subject && 'inset-ring inset-ring-line',
      )}
      style={!kept && subject ? subjectTintStyle(color) : undefined}
    >
      {examSectionId && <span className="absolute inset-y-0 start-0 w-1 bg-ember" />}
      <span aria-hidden className="mt-0.5 size-5 shrink-0 rounded-[7px] inset-ring-[1.5px] inset-ring-line-strong" />
      <div className="min-w-0 flex-1">
        <TaskTitle title={title} color={color} done={false} />
        <p className="mt-1 flex flex-wrap items-center gap-x-2 gap-y-1 text-[11.5px] text-faint">
          <span aria-hidden className="flex gap-0.75">
            {Array.from({ length: Math.min(rounds, mostDots) }, (_, place) => (
              <span key={place} className="size-1.25 rounded-full bg-brand-mark" />
            ))}
          </span>
          {toPersianDigits(`${rounds} دور، ${minutes} دقیقه`)}
          {examSectionId && (
            <span className="flex items-center gap-1 rounded-full bg-ember-quiet px-2 py-0.5 font-bold text-[10.5px] text-ember-text">
              <span className="size-1.25 rounded-full bg-ember" />
              بودجهٔ آزمون
            </span>
          )}
          {kept && (
            <span className="rounded-full bg-hover px-2 py-0.5 font-bold text-[10.5px] text-mut">
              {view ? 'تو «برنامه»' : 'از قبل تو «برنامه»'}
            </span>
          )}
        </p>
      </div>
    </div>
  )
}
