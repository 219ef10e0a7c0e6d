/*
 * Paints the bare head from back to front: ears, face, then a soft shade along the lower and right
 * edge. The ears come first so that the face hides their inner halves.
 */
import type { FigurePaints } from './figurePaints'

/**
 * Used both as fill and as clip, so the shade may be drawn loosely, out to x 122, and still stop
 * at the cheek near 116.
 */
const outline =
  'M96 43C108.6 43 116.4 52.4 116.4 66C116.4 71 117 76 115.8 81C113.7 90.6 105.8 98 96 98C86.2 98 78.3 90.6 76.2 81C75 76 75.6 71 75.6 66C75.6 52.4 83.4 43 96 43Z'

export function FaceBase({ paints, uid }: { paints: FigurePaints; uid: string }) {
  return (
    <>
      <g fill={paints.skin}>
        <ellipse cx="75.8" cy="78.4" rx="3.9" ry="5.6" />
        <ellipse cx="116.2" cy="78.4" rx="3.9" ry="5.6" />
      </g>
      <path
        d="M74.6 81.4C73 79.6 73 76.6 75.2 75.6M117.4 81.4C119 79.6 119 76.6 116.8 75.6"
        fill="none"
        stroke={paints.skinDeep}
        strokeWidth="1.1"
        strokeLinecap="round"
        strokeOpacity="0.5"
      />
      <clipPath id={`${uid}-face`}>
        <path d={outline} />
      </clipPath>
      <path d={outline} fill={paints.skin} />
      <path
        d="M75.6 82C79.6 91.4 87.6 95.4 96 95.4C105.6 95.4 112.6 88.6 114.2 77C114.8 72 115.4 67 117 62L122 62L118 102L74 102Z"
        fill={paints.skinShade}
        fillOpacity="0.6"
        clipPath={`url(#${uid}-face)`}
      />
    </>
  )
}
