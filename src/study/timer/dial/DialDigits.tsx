import { useRef } from 'react'
import { type ClockMotion, useClockMotion } from '../clockMotion'
import { blankDigit } from './rollDigit'
import { SecondReels } from './SecondReels'
import css from './TimerDial.module.css'
import { type DialTime, useDialSeconds } from './useDialSeconds'

/** The time. While it runs its seconds are reels; all other digits are written when they change. */
export function DialDigits(time: DialTime) {
  const row = useRef<HTMLDivElement>(null)
  useDialSeconds(row, time)
  const { display, leftSeconds, countUp, isHidden, isStill } = time
  const endsAt = isHidden ? null : time.endsAt
  const hasHours = display >= 3600
  const colon = <BlinkingColon endsAt={isStill ? null : endsAt} />
  return (
    <div ref={row} role="timer" className={css.digits} data-long={hasHours || undefined}>
      {hasHours && <RollingDigit place="hours" />}
      {hasHours && colon}
      <RollingDigit place="tenMinutes" />
      <RollingDigit place="minutes" />
      {colon}
      {endsAt === null ? (
        <>
          <RollingDigit place="tenSeconds" />
          <RollingDigit place="seconds" />
        </>
      ) : (
        <SecondReels
          display={display}
          leftSeconds={leftSeconds}
          endsAt={endsAt}
          countUp={countUp}
          rolls
          className={css.digit}
        />
      )}
    </div>
  )
}

const RollingDigit = ({ place }: { place: string }) => (
  <span aria-hidden className={css.digit} data-digit={place}>
    <span>{blankDigit}</span>
    <span style={{ opacity: 0 }}>{blankDigit}</span>
  </span>
)

/** Bright for a second, dim for a second. */
const blink: ClockMotion = {
  keyframes: [
    { offset: 0, opacity: 0.3, easing: 'ease-out' },
    { offset: 0.25, opacity: 1 },
    { offset: 0.5, opacity: 1, easing: 'ease-out' },
    { offset: 0.75, opacity: 0.3 },
    { offset: 1, opacity: 0.3 },
  ],
  seconds: 2,
  standAt: second => ({ opacity: second ? 0.3 : 1 }),
}

function BlinkingColon({ endsAt }: { endsAt: number | null }) {
  const colon = useRef<HTMLSpanElement>(null)
  useClockMotion(colon, blink, endsAt)
  return (
    <span ref={colon} aria-hidden className={css.colon}>
      <span className={css.point} />
      <span className={css.point} />
    </span>
  )
}
