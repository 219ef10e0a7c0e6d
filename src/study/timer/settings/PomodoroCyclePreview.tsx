/*
 * Draws one pomodoro cycle as a row of bars, with its total length above and a colour legend
 * below. Everything is computed from the props at each render, so the preview follows edits that
 * are not saved yet.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'

interface PomodoroCyclePreviewProps {
  focus: number
  shortBreak: number
  longBreak: number
  /** Rounds in a cycle. */
  every: number
}

/**
 * Shared by bars and legend, so that both show a phase in the same colour.
 */
const colors = { focus: 'bg-brand', short: 'bg-ink/16', long: 'bg-info/55' }

export function PomodoroCyclePreview({ focus, shortBreak, longBreak, every }: PomodoroCyclePreviewProps) {
  const lengths = { focus, short: shortBreak, long: longBreak }
  // Each round gives a pair, and only the last one ends in the long break. With every = 4 that is
  // focus and short three times, then focus and long: eight bars once flattened.
  const segments = Array.from({ length: every }, (_, round) => ['focus', round < every - 1 ? 'short' : 'long'] as const)
  // There is one short break fewer than there are rounds. For 25, 5, 15 and 4 rounds: 100 + 15 +
  // 15 = 130 minutes.
  const total = every * focus + (every - 1) * shortBreak + longBreak
  const legend = [
    { phase: 'focus', text: `${toPersianDigits(every)} دور تمرکز` },
    { phase: 'short', text: 'استراحت کوتاه' },
    { phase: 'long', text: 'استراحت بلند' },
  ] as const
  // The bars have no content, so flexGrow alone divides the width: 25 minutes of focus is five
  // times as wide as a 5-minute break.
  return (
    <div className="flex flex-col gap-2.5 rounded-vm-lg bg-raised p-3.5 inset-ring inset-ring-line">
      <p className="flex items-baseline justify-between gap-2">
        <span className="text-[12px] text-mut">یک چرخهٔ کامل</span>
        <span className="font-extrabold text-[13.5px] text-ink">{formatMinutesLong(total)}</span>
      </p>
      <div aria-hidden className="flex h-2.5 gap-[3px]">
        {segments.flat().map((phase, index) => (
          <span
            key={index}
            className={`rounded-full transition-[flex-grow] duration-300 ${colors[phase]}`}
            style={{ flexGrow: lengths[phase] }}
          />
        ))}
      </div>
      <ul className="flex flex-wrap gap-x-3.5 gap-y-1 text-[11px] text-faint">
        {legend.map(({ phase, text }) => (
          <li key={phase} className="flex items-center gap-1.5">
            <span aria-hidden className={`size-2 rounded-full ${colors[phase]}`} />
            {text}
          </li>
        ))}
      </ul>
    </div>
  )
}
