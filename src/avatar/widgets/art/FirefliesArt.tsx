/*
 * Draws a jar with five glowing insects, each moved by two nested groups: one for the way out of
 * the jar and one for the wandering inside it. The glow, the dark filling and the plants lie
 * behind them, the edge of the glass and the lid in front. Nothing clips the insects to the jar,
 * since they have to be seen outside it too.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'
import { Fade, Halo, useArtId } from './artPaints'

/** Where each flies in the jar, and how far out when the lid is up. */
const fireflies = [
  { x: 6.4, y: 12.4, fx: 2.6, fy: -2, d: 4.6, ex: -9, ey: -16 },
  { x: 11.2, y: 15.2, fx: -2.4, fy: -2.6, d: 5.4, ex: 8, ey: -19 },
  { x: 8.2, y: 19.6, fx: 2, fy: 2.2, d: 6.2, ex: -4, ey: -24 },
  { x: 12.2, y: 10.2, fx: -1.8, fy: 2.4, d: 5, ex: 11, ey: -12 },
  { x: 7, y: 16.4, fx: 2.2, fy: 1.6, d: 4.2, ex: -12, ey: -8 },
]

/** Fireflies in a jar. A tap lets them out for a moment. */
export function FirefliesArt() {
  // The gradients are found by this prefix, so an id and its url must change together. Flight and
  // escape need separate elements, as a second transform on one element would replace the first.
  // The third insect, at index 2, gets rdelay 0.16s, so they leave one after another, and delay
  // -1.8s, which starts its wandering partway through instead of in step with the rest. The x of
  // each insect is its React key and must be unique.
  const uid = useArtId()
  return (
    <>
      <defs>
        <Fade id={`${uid}-evening`} colors={['#26336B', '#3A6C80']} />
        <Halo id={`${uid}-halo`} color="#FFE66B" strength={0.65} />
        <radialGradient id={`${uid}-fly`}>
          <stop offset="0.15" stopColor="#FFF6A8" />
          <stop offset="0.4" stopColor="#FFE66B" stopOpacity="0.8" />
          <stop offset="1" stopColor="#FFE66B" stopOpacity="0" />
        </radialGradient>
      </defs>
      <circle
        className="scene_pulse"
        style={styleVars({ d: '3.6s', lo: 0.5, hi: 0.9, s: 1.1 })}
        cx="9"
        cy="15"
        r="13"
        fill={`url(#${uid}-halo)`}
      />
      <ellipse cx="9" cy="23.6" rx="7" ry="0.9" fillOpacity="0.25" />
      {/* It is evening in the jar, or their light would be lost on a bright wall. */}
      <rect x="2.2" y="6.4" width="13.6" height="17" rx="4" fill={`url(#${uid}-evening)`} />
      <path
        d="M5.6 21.2C5.8 18.4 5.2 16.8 4.4 15.6M6.4 21.4C6.6 19.4 7.2 18.2 8 17.4M12.4 21.2C12.2 18.6 12.8 17 13.6 16.2"
        fill="none"
        stroke="#5FB584"
        strokeWidth="0.9"
        strokeLinecap="round"
      />
      <path
        d="M2.9 20.6C5 19.4 7 20.6 9 20.1C11 19.6 13 20.4 15.1 19.5V20.6C15.1 22.2 14 23 12.4 23H5.6C4 23 2.9 22.2 2.9 20.6Z"
        fill="#4E9E74"
      />
      {fireflies.map(({ x, y, d, ...way }, i) => (
        <g
          key={x}
          className="scene_escape"
          style={styleVars({ ex: `${way.ex}px`, ey: `${way.ey}px`, rdelay: `${0.08 * i}s` })}
        >
          <g
            className="scene_firefly"
            style={styleVars({ d: `${d}s`, delay: `${-0.9 * i}s`, fx: `${way.fx}px`, fy: `${way.fy}px` })}
          >
            <circle cx={x} cy={y} r="2.3" fill={`url(#${uid}-fly)`} />
            <circle cx={x} cy={y} r="0.6" fill="#FFFBD6" />
          </g>
        </g>
      ))}
      <rect x="2.2" y="6.4" width="13.6" height="17" rx="4" fill="none" stroke="#CFE8FF" strokeWidth="1" />
      <path d="M4.8 10.6V17" stroke="#fff" strokeWidth="1.3" strokeLinecap="round" strokeOpacity="0.65" />
      <g className="scene_lid">
        <rect x="4.4" y="2.6" width="9.2" height="3.8" rx="1.1" fill="#C48A55" />
        <path d="M5.8 3.5H9.4" stroke="#fff" strokeWidth="0.7" strokeLinecap="round" strokeOpacity="0.35" />
        <rect x="3.2" y="5.5" width="11.6" height="1.9" rx="0.9" fill="#9A6638" />
      </g>
      <SpeechBubble x={9} y={-1} width={24} text="فرار!" />
    </>
  )
}
