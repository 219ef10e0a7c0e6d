/*
 * Draws a lantern from the inside out: glow, glass and candle first, then the frame, roof and base
 * that cover their edges. The flame and the large glow are animated by separate classes with their
 * own durations, so they do not pulse in step.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'
import { Fade, Halo, useArtId } from './artPaints'

/** A lantern with a candle in it. A tap makes the flame leap up. */
export function LanternArt() {
  // The prefix ties the fills to the gradients defined below. One halo gradient fills both the
  // wide glow outside and the small one around the flame.
  const uid = useArtId()
  // The pane is drawn twice, as a faint fill behind the candle and as an outline in front, so the
  // flame appears to be inside. The flame ends at 21.6, just below the candle's top at 21.4, which
  // leaves no gap between them.
  return (
    <>
      <defs>
        <Fade id={`${uid}-metal`} colors={['#3E4A5C', '#5B687C', '#36414F']} across />
        <Fade id={`${uid}-flame`} colors={['#FFF3B0', '#FFB547', '#FF7A2E']} />
        <Halo id={`${uid}-halo`} color="#FFB45C" />
      </defs>
      <circle
        className="scene_pulse"
        style={styleVars({ d: '2.8s', lo: 0.55, hi: 0.95, s: 1.08 })}
        cx="10"
        cy="17"
        r="16"
        fill={`url(#${uid}-halo)`}
      />
      <ellipse cx="10" cy="29.6" rx="8" ry="1" fillOpacity="0.26" />
      <g strokeLinecap="round" strokeLinejoin="round">
        <path d="M5.8 7.2C5.4 -0.6 14.6 -0.6 14.2 7.2" fill="none" stroke="#5B687C" strokeWidth="1.2" />
        <rect x="3.8" y="10" width="12.4" height="15" rx="1.8" fill="#FFE7B8" fillOpacity="0.22" />
        <ellipse cx="10" cy="19.4" rx="4.6" ry="5" fill={`url(#${uid}-halo)`} />
        <rect x="8" y="21.4" width="4" height="3.6" rx="0.7" fill="#FFF6E2" />
        <path
          className="scene_flame"
          style={styleVars({ d: '1.6s' })}
          d="M10 14.2C12 16.6 12.8 17.8 12.6 19.2C12.4 20.8 11.4 21.6 10 21.6C8.6 21.6 7.6 20.8 7.4 19.2C7.2 17.8 8.6 17 10 14.2Z"
          fill={`url(#${uid}-flame)`}
        />
        <rect x="3.8" y="10" width="12.4" height="15" rx="1.8" fill="none" stroke="#F3CF8A" strokeWidth="0.8" />
        <path d="M4 10V25M16 10V25" stroke="#4A566A" strokeWidth="1.5" />
        <path d="M6.2 12.6V18.4" stroke="#fff" strokeWidth="0.9" strokeOpacity="0.55" />
        <path
          d="M7.4 5.4H12.6L17 9.4C17.5 9.9 17.2 10.6 16.4 10.6H3.6C2.8 10.6 2.5 9.9 3 9.4Z"
          fill={`url(#${uid}-metal)`}
        />
        <path
          d="M2.8 25H17.2L18.2 28.2C18.4 29 18 29.4 17.4 29.4H2.6C2 29.4 1.6 29 1.8 28.2Z"
          fill={`url(#${uid}-metal)`}
        />
        <path d="M3.4 26.4H16.6" stroke="#fff" strokeWidth="0.6" strokeOpacity="0.3" />
      </g>
      <SpeechBubble x={10} y={-0.5} width={26} text="روشن!" />
    </>
  )
}
