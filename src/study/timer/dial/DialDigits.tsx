import { Fragment, type RefObject } from 'react'
import css from './TimerDial.module.css'

/** The places of the time; useDialSeconds writes the digits. */
export function DialDigits({ row, hasHours }: { row: RefObject<HTMLDivElement | null>; hasHours: boolean }) {
  const groups = hasHours ? [1, 2, 2] : [2, 2]
  return (
    <div ref={row} role="timer" className={css.digits} data-long={hasHours || undefined}>
      {groups.map((length, index) => (
        // Counted from the seconds, so that a digit stays when the hour goes.
        <Fragment key={groups.length - index}>
          {index > 0 && (
            <span aria-hidden className={css.colon} data-colon>
              <span className={css.point} />
              <span className={css.point} />
            </span>
          )}
          {Array.from({ length }, (_, place) => (
            <span key={place} className={css.digit} data-digit>
              <span>۰</span>
              <span style={{ opacity: 0 }}>۰</span>
            </span>
          ))}
        </Fragment>
      ))}
    </div>
  )
}
