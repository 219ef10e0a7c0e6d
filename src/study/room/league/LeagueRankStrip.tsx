/*
 * Draws a group's ranking as a strip coloured by which places go up, stay or go down, and marks
 * the student's place on it. LeagueRankStrip lays the line for going up and the marker over the
 * strip as percentages of its width, and Places draws the strip itself. Both work from the same
 * size and counts, so these have to describe one group. The drawing runs from left to right
 * whatever the direction of the page, because the marks are placed from the left.
 */
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { LeagueZone } from '../data/leagueTiers'

/** Above this size the places would be too thin to tell apart. */
const mostSegments = 30

/**
 * The student's marker by zone: the disc with the word in it, and the tick that joins it to the
 * strip. The type asks for an entry for each zone.
 */
const markers: Record<LeagueZone, { disc: string; tick: string }> = {
  up: { disc: 'bg-brand-mark text-on-brand', tick: 'bg-brand-mark' },
  safe: { disc: 'bg-ink text-bg', tick: 'bg-ink' },
  down: { disc: 'bg-ember text-on-brand', tick: 'bg-ember' },
}

interface LeagueRankStripProps {
  /**
   * Positions are divided by it, so it has to be above 0.
   */
  size: number
  /** The number of places that go up. */
  up: number
  /** The number of places that go down. */
  down: number
  /**
   * Counted from 1 up to `size`.
   */
  rank: number
  /**
   * Colours only the marker. The strip finds its colours from `up` and `down`, so the caller has
   * to pass a zone that fits them.
   */
  zone: LeagueZone
}

/** The whole group as a line, from the first place on the left, with the student's own place marked. */
export function LeagueRankStrip({ size, up, down, rank, zone }: LeagueRankStripProps) {
  // The words for the image as a whole, to which the number of places that go up is added if there
  // are any.
  const place = `نفر ${toPersianDigits(rank)} از ${toPersianDigits(size)}`
  const { disc, tick } = markers[zone]
  // The middle of the student's place, hence the half. Rank 3 of 20 gives 100 * 2.5 / 20 = 12.5%,
  // and rank 1 gives 2.5% rather than the very edge.
  const rankAt = `${(100 * (rank - 0.5)) / size}%`
  // The far edge of the last place that goes up, so there is no half here: 5 of 20 gives 25%,
  // between places 5 and 6. With none or all of them going up there is no such border, and neither
  // line nor pill is drawn.
  const upAt = `${(100 * up) / size}%`
  // The tick stands at the exact place, but the disc stays 14px from either end, which is half its
  // width. At the first or the last place of a large group the two can therefore be a little
  // apart.
  return (
    <div dir="ltr">
      <div
        role="img"
        aria-label={up > 0 ? `${place}؛ ${toPersianDigits(up)} نفر اول صعود می‌کنن` : place}
        className="relative h-14.5 pt-4.5"
      >
        <Places size={size} up={up} down={down} rank={rank} />
        {up > 0 && up < size && (
          <>
            <span
              className="absolute top-3.5 h-4 w-0 -translate-x-1/2 border-brand-text border-l-[1.5px] border-dashed"
              style={{ left: upAt }}
            />
            <span
              className="absolute top-0 -translate-x-1/2 whitespace-nowrap rounded-full bg-brand-quiet px-2 font-extrabold text-[10px] text-brand-text leading-4"
              // Near an end the pill would stick out of the card.
              style={{ left: `clamp(26px, ${upAt}, 100% - 26px)` }}
            >
              خط صعود
            </span>
          </>
        )}
        <span
          className={mergeClassNames('absolute top-6.5 h-2 w-0.5 -translate-x-1/2', tick)}
          style={{ left: rankAt }}
        />
        <span
          className={mergeClassNames(
            'absolute bottom-0 grid size-7 -translate-x-1/2 place-items-center rounded-full font-black text-[11px]',
            disc,
          )}
          style={{ left: `clamp(14px, ${rankAt}, 100% - 14px)` }}
        >
          <span className="label-middle">تو</span>
        </span>
      </div>
      <div aria-hidden className="mt-1 flex justify-between font-bold text-[10.5px] text-faint">
        <span dir="rtl">نفر {toPersianDigits(1)}</span>
        <span dir="rtl">نفر {toPersianDigits(size)}</span>
      </div>
    </div>
  )
}

const colors = { up: 'bg-brand-mark', safe: 'bg-line-strong', down: 'bg-ember' }

function Places({ size, up, down, rank }: Omit<LeagueRankStripProps, 'zone'>) {
  // A large group gets up to three blocks instead of single places, and the middle one takes the
  // width that the others leave. Of 50 places with 10 up and 5 down, the outer blocks ask for 20%
  // and 10%. The student's own place doesn't stand out in the blocks, so only the marker shows it.
  if (size > mostSegments) {
    return (
      <div className="flex h-2 gap-0.75">
        {up > 0 && (
          <span className={mergeClassNames('rounded-full', colors.up)} style={{ width: `${(100 * up) / size}%` }} />
        )}
        <span className={mergeClassNames('flex-1 rounded-full', colors.safe)} />
        {down > 0 && (
          <span className={mergeClassNames('rounded-full', colors.down)} style={{ width: `${(100 * down) / size}%` }} />
        )}
      </div>
    )
  }
  // Going up is checked before going down, so a place within both counts is shown as going up. Of
  // 20 places with 5 up and 3 down, 1 to 5 go up, 18 to 20 go down because they are above 17, and
  // the rest stay. Places other than the student's are slightly dimmed.
  return (
    <div className="flex h-2 gap-0.75">
      {Array.from({ length: size }, (_, index) => index + 1).map(place => (
        <span
          key={place}
          className={mergeClassNames(
            'flex-1 rounded-full',
            colors[place <= up ? 'up' : place > size - down ? 'down' : 'safe'],
            place !== rank && 'opacity-80',
          )}
        />
      ))}
    </div>
  )
}
