/*
 * Turns the local time at mounting into three angles and passes each to a hand as the start of a
 * CSS turn. No timer runs here, and no render is needed to move the hands.
 */
import { useState } from 'react'
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'

/** The angles of the hands, in degrees. */
export function clockAngles(now: Date) {
  // Each unit carries the fraction of the smaller one, so the hands stand between marks. At
  // 15:30:30 the seconds are 30, the minutes 30.5 and the hours about 3.508, which gives 180, 183
  // and 105.25 degrees.
  const seconds = now.getSeconds() + now.getMilliseconds() / 1000
  const minutes = now.getMinutes() + seconds / 60
  const hours = (now.getHours() % 12) + minutes / 60
  return { hour: 30 * hours, minute: 6 * minutes, second: 6 * seconds }
}

/**
 * Hour 0 is at the top. Multiples of 3 get a mark 2 long, the others 1.1.
 */
const ticks = Array.from({ length: 12 }, (_, hour) => hour)

/** A wall clock that shows the time. It reads the time once, and the animation of its hands keeps it. */
export function ClockArt() {
  // The initializer runs on mounting only. A fresh angle on a later render would move the start of
  // a turn already under way.
  const [angles] = useState(() => clockAngles(new Date()))
  const hand = (angle: number, turn: string) => ({
    className: 'scene_hand',
    style: styleVars({ start: `${angle}deg`, d: turn }),
  })
  return (
    <>
      <g className="scene_ring">
        <circle cx="16.8" cy="17.4" r="14.6" fillOpacity="0.2" />
        <circle cx="16" cy="16" r="14.6" fill="#3D4C74" />
        <circle cx="16" cy="16" r="12.2" fill="#FFF8EC" />
        <path
          d="M3.4 12.6C4.6 8 8 4.6 12.4 3.4"
          fill="none"
          stroke="#fff"
          strokeWidth="1"
          strokeLinecap="round"
          strokeOpacity="0.45"
        />
        <g transform="translate(16 16)" stroke="#2E3350" strokeLinecap="round">
          {ticks.map(hour => (
            <path
              key={hour}
              d={`M0 ${hour % 3 ? -10.3 : -9.4}V-11.4`}
              strokeWidth={hour % 3 ? 0.6 : 1.3}
              transform={`rotate(${30 * hour})`}
            />
          ))}
          <path {...hand(angles.hour, '43200s')} d="M0 1V-5.8" strokeWidth="1.9" />
          <path {...hand(angles.minute, '3600s')} d="M0 1.4V-8.6" strokeWidth="1.3" />
          <path {...hand(angles.second, '60s')} d="M0 2.6V-9.6" strokeWidth="0.6" stroke="#FF6B6B" />
          <circle r="1.5" fill="#FF6B6B" stroke="none" />
        </g>
      </g>
      <SpeechBubble x={16} y={0} width={30} text="تیک‌تاک" />
    </>
  )
}
