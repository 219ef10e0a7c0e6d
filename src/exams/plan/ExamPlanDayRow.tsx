/*
 * Lays out one day of a plan as a tile and a list, and supplies the lines for that list. The row
 * knows nothing of the pieces: the caller maps its own data to `ExamPlanPieceLine` elements and
 * passes them as children, which lets stored pieces and mere drafts look alike.
 */
import type { ReactNode } from 'react'
import { durationFigure } from '@/core/format/durations'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { examDayParts } from '../examDay'

interface ExamPlanDayRowProps {
  date: string | null
  /**
   * Also names the section for screen readers.
   */
  label: string
  review?: boolean
  /**
   * At 0 the tile leaves the time out.
   */
  minutes: number
  /**
   * Placed straight into a `ul`, so these have to be `li` elements, as `ExamPlanPieceLine`
   * renders.
   */
  children: ReactNode
}

/** A day of a plan: a tile with the day, and the day's pieces beside it. */
export function ExamPlanDayRow({ date, label, review = false, minutes, children }: ExamPlanDayRowProps) {
  // Without parts the tile goes without its date line and still shows the label.
  const parts = examDayParts(date)
  return (
    <section aria-label={label} className="flex gap-3">
      <h4
        className={mergeClassNames(
          'flex w-19 shrink-0 flex-col items-center justify-center rounded-vm-md px-1 py-2 text-center text-[10.5px] leading-relaxed',
          review ? 'bg-grad-ember text-on-brand' : 'bg-brand-quiet text-brand-text',
        )}
      >
        <strong className="font-extrabold text-[13px]">{label}</strong>
        {parts && <span>{`${parts.day} ${parts.month}`}</span>}
        {minutes > 0 && <span>{dayMinutes(minutes)}</span>}
      </h4>
      <ul className="flex min-w-0 flex-1 flex-col justify-center gap-1.5 border-line border-b py-1.5">{children}</ul>
    </section>
  )
}

function dayMinutes(minutes: number) {
  const { n, unit } = durationFigure(minutes)
  return `${n} ${unit}`
}

/**
 * `done` wins over `review`: a finished piece gets the tick and the struck-out text, and the
 * coloured dot that would tell a review apart is not drawn.
 */
interface ExamPlanPieceLineProps {
  text: string
  side: string
  done?: boolean
  review?: boolean
}

export const ExamPlanPieceLine = ({ text, side, done = false, review = false }: ExamPlanPieceLineProps) => (
  <li className={mergeClassNames('flex items-center gap-2 text-[12.5px]', done ? 'text-faint' : 'text-ink')}>
    <span className="grid w-3.5 shrink-0 place-items-center">
      {done ? (
        <Icon name="check" size={13} strokeWidth={3} className="text-brand-text" />
      ) : (
        <span className={mergeClassNames('size-1.5 rounded-full', review ? 'bg-ember' : 'bg-brand-mark')} />
      )}
    </span>
    <span className={mergeClassNames('min-w-0 flex-1 truncate', done && 'line-through')}>{text}</span>
    <span className="shrink-0 text-[11px] text-faint">{side}</span>
  </li>
)
