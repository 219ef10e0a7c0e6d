/*
 * Builds an arm from thick strokes through shoulder, elbow and hand, so the stroke width is the
 * thickness of the limb.
 */
import type { FigurePaints } from './figurePaints'

type Point = readonly [x: number, y: number]

type FigureArmProps = { shoulder: Point; elbow: Point; hand: Point; paints: FigurePaints }

/**
 * Two points such as [68, 113] and [56, 135] become `M68 113L56 135`.
 */
const line = (...points: Point[]) => `M${points.map(([x, y]) => `${x} ${y}`).join('L')}`

export function FigureArm({ shoulder, elbow, hand, paints }: FigureArmProps) {
  const { skin, skinShade, outfit, outfitShade, sleeve, trim, short } = paints
  // A point on the upper arm, from 0 at the shoulder to 1 at the elbow. For the points above, 0.5
  // gives [62, 124].
  const along = (part: number): Point => [
    shoulder[0] + (elbow[0] - shoulder[0]) * part,
    shoulder[1] + (elbow[1] - shoulder[1]) * part,
  ]
  // The short sleeve takes two overlapping strokes because a path has one cap style for both ends:
  // round at the shoulder, flat at the cuff.
  return (
    <g fill="none" strokeLinecap="round" strokeLinejoin="round">
      {short ? (
        <>
          <path d={line(shoulder, elbow, hand)} stroke={skin} strokeWidth="9" />
          <path d={line(along(0.62), elbow)} stroke={skinShade} strokeWidth="2.4" strokeOpacity="0.5" />
          <path d={line(shoulder, along(0.28))} stroke={outfit} strokeWidth="12.5" />
          <path d={line(along(0.25), along(0.5))} stroke={outfit} strokeWidth="12.5" strokeLinecap="butt" />
          <path d={line(along(0.42), along(0.5))} stroke={outfitShade} strokeWidth="12.5" strokeLinecap="butt" />
          <path d={line(shoulder, along(0.38))} stroke={trim.color} strokeWidth="3" strokeOpacity={trim.opacity} />
        </>
      ) : (
        <>
          <path d={line(shoulder, elbow, hand)} stroke={sleeve} strokeWidth="11" />
          <path d={line(shoulder, elbow)} stroke={trim.color} strokeWidth="3" strokeOpacity={trim.opacity} />
        </>
      )}
    </g>
  )
}
