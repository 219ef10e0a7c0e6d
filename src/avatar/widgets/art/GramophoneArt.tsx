/*
 * Draws a gramophone and the notes that leave its horn. The box, record, arm and horn are painted
 * first and the notes last, so they pass in front of the horn. Each note is painted twice by Note,
 * a wide dark one under a narrower bright one, inside a single animated group that keeps the two
 * together.
 */
import { styleVars } from '../../scene/styleVars'
import { Fade, useArtId } from './artPaints'

/**
 * The starting points lie close to the mouth of the horn, centred near 31, 1. The index delays
 * them by 0s, 1.05s and 2.1s, so they come out in turn. The x is the key as well and must not
 * repeat.
 */
const notes = [
  { x: 33, y: -1 },
  { x: 32, y: 0, double: true },
  { x: 31, y: 1 },
]

/** A gramophone that plays without a pause. A tap makes the notes pour out. */
export function GramophoneArt() {
  const uid = useArtId()
  return (
    <>
      <defs>
        <Fade id={`${uid}-brass`} colors={['#FFE08A', '#F2B84B', '#C98A2B']} />
      </defs>
      <ellipse cx="15" cy="23.8" rx="14" ry="1.1" fillOpacity="0.24" />
      <g strokeLinecap="round" strokeLinejoin="round">
        <rect x="2" y="14.4" width="26" height="9" rx="1.8" fill="#9A5F3C" />
        <rect x="4.4" y="16.6" width="21.2" height="4.8" rx="1" fill="#B87550" />
        <path d="M3.6 15.2H26.4" stroke="#fff" strokeWidth="0.7" strokeOpacity="0.25" />
        <circle cx="8.4" cy="19" r="1.1" fill="#FFE08A" />
        <circle cx="21.6" cy="19" r="1.1" fill="#FFE08A" />
        <ellipse cx="12.4" cy="13.4" rx="9.4" ry="2.7" fill="#1F1F28" />
        <ellipse cx="12.4" cy="13.2" rx="6.6" ry="1.8" fill="none" stroke="#3A3A48" strokeWidth="0.5" />
        <ellipse cx="12.4" cy="13.1" rx="3" ry="0.95" fill="#E85D75" />
        <path
          className="scene_twinkle"
          style={styleVars({ d: '1.4s', lo: 0.08, hi: 0.35 })}
          d="M4.2 12.8C5.4 11.8 7.4 11.3 9.4 11.1L10.8 12.5C8.6 12.6 6.8 13 5.4 13.8Z"
          fill="#fff"
        />
        <path
          d="M23.6 13L20.4 10.6C19.6 10 18.8 10.2 18.2 10.8L16 12.8"
          fill="none"
          stroke="#D9DEEA"
          strokeWidth="1.3"
        />
        <rect x="21.4" y="12.4" width="5.2" height="2.6" rx="1" fill="#C98A2B" />
        <g className="scene_horn">
          <path
            d="M22.6 12.8C21.6 8.4 22 3.2 25.6 -2.6C29.4 -2.2 34.4 1 36.8 5C31.6 6 27.4 8.6 25.2 13Z"
            fill={`url(#${uid}-brass)`}
          />
          <path d="M24.2 10.6C24.2 7 25.4 3.4 28 0" fill="none" stroke="#fff" strokeWidth="0.9" strokeOpacity="0.5" />
          <ellipse cx="31.2" cy="1.2" rx="6.9" ry="2.9" transform="rotate(34 31.2 1.2)" fill="#FFE9AE" />
          <ellipse cx="31" cy="1.5" rx="5.2" ry="1.9" transform="rotate(34 31 1.5)" fill="#A86A1E" />
        </g>
        {notes.map(({ x, y, double }, i) => (
          <g key={x} className="scene_note" style={styleVars({ delay: `${1.05 * i}s` })}>
            {/* The darker edge is for bright walls. */}
            <Note x={x} y={y} double={double} color="#8E5F24" edge={0.7} />
            <Note x={x} y={y} double={double} color="#F7DB8C" edge={0} />
          </g>
        ))}
      </g>
    </>
  )
}

/**
 * The position is the centre of the head, or of the left head when there are two.
 */
interface NoteProps {
  x: number
  y: number
  double?: boolean
  color: string
  /** How much wider than the note itself. */
  edge: number
}

/**
 * The edge is added to both stroke widths: 0.7 widens the stem from 0.9 to 1.6 and the head's
 * outline from 0.2 to 0.9. Half of that shows on each side, a margin of 0.35.
 */
function Note({ x, y, double = false, color, edge }: NoteProps) {
  // For a double note at 32, 0 the path climbs from 33.3, crosses 4 to the right and 0.6 up, and
  // comes down at 37.3, -0.6, beside the second head at 36, -0.6. Changing the beam means moving
  // that head too.
  return (
    <g fill={color} stroke={color} strokeWidth={0.2 + edge}>
      <ellipse cx={x} cy={y} rx="1.5" ry="1.1" />
      {double && <ellipse cx={x + 4} cy={y - 0.6} rx="1.5" ry="1.1" />}
      <path
        d={double ? `M${x + 1.3} ${y}v-5l4-0.6v5` : `M${x + 1.3} ${y}v-5.4c0.4 1.4 1.8 1.4 2 3`}
        fill="none"
        strokeWidth={0.9 + edge}
      />
    </g>
  )
}
