/*
 * Draws a fixed row of five days in which ice stands in for two days without study. IceExample
 * walks over the `days` constant, puts a coloured link before each day but the first, and lets
 * IceBadge show the day as an ice token or an ember disc. None of it depends on the student's own
 * data.
 */
import { Fragment } from 'react'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { runLinkColor } from '../streak/week/runRow'
import { IceToken } from './IceToken'

/** A day of the example: kept by ice, or studied. */
export function IceBadge({ ice = false, size = 32 }: { ice?: boolean; size?: number }) {
  // Both looks take the same size, so iced and studied days line up in a row. The flame gets half
  // of it, which is 16 of the default 32.
  if (ice) return <IceToken size={size} />
  return (
    <span
      className="grid shrink-0 place-items-center rounded-full bg-grad-ember shadow-vm-ember"
      style={{ width: size, height: size }}
    >
      <EmberFlame size={Math.round(size / 2)} tone="on-ember" />
    </span>
  )
}

/**
 * The labels are also the React keys, so they must differ from each other. The image's label
 * speaks of two missed days and the caption names them as Monday and Tuesday, so those texts have
 * to change along with the ice tones here.
 */
const days = [
  { label: 'ش', tone: 'ember' },
  { label: 'ی', tone: 'ember' },
  { label: 'د', tone: 'ice' },
  { label: 'س', tone: 'ice' },
  { label: 'چ', tone: 'ember' },
] as const

/** Five days of which the student missed two, without losing the flame. */
export function IceExample() {
  return (
    <figure className="rounded-vm-xl bg-raised p-4 inset-ring inset-ring-line-strong">
      <div
        role="img"
        aria-label="دو روز نخونده رو یخ نگه داشته و شعله روشن مونده"
        className="mx-auto flex max-w-80 items-start"
      >
        {days.map(({ label, tone }, index) => {
          // Undefined at index 0, so nothing is drawn ahead of the first day and five days get
          // four links. A link is coloured from the tones on both its sides; 'to left' fits a row
          // that runs from right to left, where the earlier day is on the right.
          const before = days[index - 1]
          return (
            <Fragment key={label}>
              {before && (
                <span
                  className="mt-3.5 h-1 flex-1"
                  style={{ background: runLinkColor(before.tone, tone, 'to left') }}
                />
              )}
              <span className="flex flex-col items-center gap-1.5">
                <IceBadge ice={tone === 'ice'} />
                <span className={mergeClassNames('font-bold text-[10.5px]', tone === 'ice' ? 'text-info' : 'text-mut')}>
                  {label}
                </span>
              </span>
            </Fragment>
          )
        })}
      </div>
      <figcaption className="mt-3 text-center text-[12px] text-mut">
        دوشنبه و سه‌شنبه نخونده، ولی شعله خاموش نشده
      </figcaption>
    </figure>
  )
}
