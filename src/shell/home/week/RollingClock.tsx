/*
 * Renders a time as digits that roll. Every digit is a column of all ten Persian digits, moved up
 * until the right one is in view.
 */
import { toPersianDigits, twoDigits } from '@/core/format/persian'
import css from './homeFocusTile.module.css'

const digits = Array.from({ length: 10 }, (_, digit) => toPersianDigits(digit))

/** Shows minutes and seconds, or hours and minutes once the time reaches an hour. */
export function RollingClock({ seconds }: { seconds: number }) {
  // For example, 605 seconds become 10:05, and 3725 seconds are 62 minutes, which become 1:02.
  const minutes = Math.floor(seconds / 60)
  const text =
    minutes >= 60
      ? `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}`
      : `${twoDigits(minutes)}:${twoDigits(seconds % 60)}`
  // The text must keep Latin digits, as `Number(sign)` sets the shift: a 7 moves its column up by
  // 70%, or seven of its ten rows. Keys by position let a column stay in place while its digit
  // changes.
  return (
    <span dir="ltr" aria-hidden className={css.clock}>
      {[...text].map((sign, index) =>
        sign === ':' ? (
          <span key={index} className={css.colon}>
            :
          </span>
        ) : (
          <span key={index} className={css.digit}>
            <span style={{ transform: `translateY(${-10 * Number(sign)}%)` }}>
              {digits.map(digit => (
                <span key={digit}>{digit}</span>
              ))}
            </span>
          </span>
        ),
      )}
    </span>
  )
}
