/** A question's time, in instants of `performance.now()`. That goes on evenly even if the device's clock is set. */
export interface QuestionClock {
  /** When the question came onto the screen. */
  shownAt: number
  /** From here on the time may be over, so no more of it is shown. */
  endsAt: number
  /** From here on the time is over for certain. */
  overAt: number
}

/**
 * The server tells how many seconds were left when it dealt the question. It did that at some moment between the call
 * and its answer, which are seconds apart on a bad line.
 */
export const questionClock = (remaining: number, askedAt: number, answeredAt: number): QuestionClock => ({
  shownAt: answeredAt,
  endsAt: askedAt + 1000 * remaining,
  overAt: answeredAt + 1000 * remaining,
})

/** Returns the same clock for instants that are counted from another moment. */
export const moveClock = ({ shownAt, endsAt, overAt }: QuestionClock, ms: number): QuestionClock => ({
  shownAt: shownAt + ms,
  endsAt: endsAt + ms,
  overAt: overAt + ms,
})

/** Returns the seconds to show. A time from before the question counts as the moment at which it was shown. */
export const secondsLeft = ({ shownAt, endsAt }: QuestionClock, now: number) =>
  Math.max(0, endsAt - Math.max(now, shownAt)) / 1000
