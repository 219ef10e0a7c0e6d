/*
 * Draws the torch from back to front: halo, wall plate, stick, strap, fire, bowl. The halo pulses
 * on a period of 2.4s and the two tongues of fire share one group with a period of 1.4s, so they
 * move as one flame. The speech bubble comes last, above everything else.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'
import { Fade, Halo, useArtId } from './artPaints'

/**
 * Drawn twice, first shifted by 0.9 and 1.4 as a faint shadow and then as the plate itself, so
 * both keep the same outline.
 */
const plate = 'M4.4 29.4H19.6V37C19.6 42 16.6 44.8 12 47.4C7.4 44.8 4.4 42 4.4 37Z'

/** A torch in a bracket on the wall. A tap makes the fire leap up. */
export function TorchArt() {
  // Prefixes three paints. With three colours, Fade puts its stops at 0, 0.5 and 1.
  const uid = useArtId()
  // The bowl spans y 20.8 to 25.6 and is painted after the stick, which starts at 22.4, and the
  // fire, which ends at 23, so it hides both ends. The two screws are lines only 0.01 long: the
  // round caps inherited from the group turn them into dots 1.5 wide.
  return (
    <>
      <defs>
        <Fade id={`${uid}-wood`} colors={['#7A4A26', '#9C6235', '#6B3F1F']} across />
        <Fade id={`${uid}-fire`} colors={['#FFF1A6', '#FFAA3B', '#F2542D']} />
        <Halo id={`${uid}-halo`} color="#FF9A4D" strength={0.65} />
      </defs>
      <circle
        className="scene_pulse"
        style={styleVars({ d: '2.4s', lo: 0.5, hi: 0.9, s: 1.1 })}
        cx="12"
        cy="13"
        r="21"
        fill={`url(#${uid}-halo)`}
      />
      <g strokeLinecap="round" strokeLinejoin="round">
        <path d={plate} transform="translate(0.9 1.4)" fillOpacity="0.2" />
        <path d={plate} fill="#3A3F4B" stroke="#5A6272" strokeWidth="0.8" />
        <path d="M6.6 31.8v0.01M17.4 31.8v0.01" stroke="#8E96A8" strokeWidth="1.5" />
        <path
          d="M8.2 22.4H15.8L13.6 49C13.5 50 12.9 50.6 12 50.6C11.1 50.6 10.5 50 10.4 49Z"
          fill={`url(#${uid}-wood)`}
        />
        <path d="M10.4 27.4L11.2 40" stroke="#fff" strokeWidth="0.8" strokeOpacity="0.2" />
        <path d="M7.4 36.4H16.6" stroke="#262A34" strokeWidth="3" />
        <path d="M7.6 35.6H12" stroke="#fff" strokeWidth="0.5" strokeOpacity="0.25" />
        <circle cx="12" cy="36.4" r="0.9" fill="#8E96A8" />
        <g className="scene_flame" style={styleVars({ d: '1.4s' })}>
          <path
            d="M12.8 3C13.4 7 19.2 9.8 18.9 16C18.7 20.4 15.8 23 12 23C8.2 23 5.3 20.2 5.1 16.4C5 13.4 6.4 11.6 7.5 9.6C8.1 11.2 8.7 11.8 9.6 12.4C9.3 8.8 10.6 5.6 12.8 3Z"
            fill={`url(#${uid}-fire)`}
          />
          <path
            d="M12.2 12.4C14.2 14.6 15.2 16.2 15 18.4C14.8 20.8 13.6 22.2 12 22.2C10.4 22.2 9.1 20.9 9.1 18.7C9.1 16.4 11.3 15.4 12.2 12.4Z"
            fill="#FFF6C8"
          />
        </g>
        <path d="M6.8 20.8H17.2L16.4 25.6H7.6Z" fill="#2F333E" />
        <path d="M8 22.2H12.6" stroke="#fff" strokeWidth="0.7" strokeOpacity="0.25" />
      </g>
      <SpeechBubble x={12} y={-1} width={20} text="گُر!" />
    </>
  )
}
