/*
 * Draws a sheet of paper with a clipped picture on it, then tape and a caption on top. Inside the
 * picture the layers run from back to front: sky, stars, planet, rocket, hill. The rocket is
 * clipped together with the sky, so whatever part of it moves past the picture's edge disappears
 * instead of sliding over the paper.
 */
import { styleVars } from '../../scene/styleVars'
import { Fade, useArtId } from './artPaints'

/**
 * The position in this list sets the rhythm of a star. The period cycles through 2.2s, 3.1s and
 * 4s, while the delay grows by 0.4s a star, so the star at index 4 gets 3.1s and 1.6s. x is the
 * React key and must stay unique.
 */
const stars = [
  { x: 8, y: 8, r: 0.8 },
  { x: 14.4, y: 13.6, r: 0.6 },
  { x: 30.4, y: 7.4, r: 0.7 },
  { x: 35, y: 15.4, r: 0.8 },
  { x: 6.8, y: 21.4, r: 0.6 },
  { x: 32.2, y: 24.4, r: 0.6 },
  { x: 11, y: 29, r: 0.7 },
]

/** A paper poster with a rocket. A tap launches it. */
export function PosterArt() {
  // Both ids in the defs start with this, and the url(#...) references must repeat them exactly,
  // or the sky loses its paint and the picture its clip.
  const uid = useArtId()
  // The bob has a group of its own inside scene_rocket, so a transform on one adds to that on the
  // other instead of replacing it. The flames come before the hull, which covers their upper edge:
  // they start at y 31.4 and it ends at 31.6. The tape is painted outside the clipped group
  // because it sticks out past the paper, and the caption sits in the strip below the picture,
  // between y 43 and 56.
  return (
    <>
      <defs>
        <Fade id={`${uid}-sky`} colors={['#1B1E4C', '#3C2F7C']} />
        <clipPath id={`${uid}-picture`}>
          <rect x="3" y="3" width="36" height="40" rx="1.6" />
        </clipPath>
      </defs>
      <rect x="1" y="1.4" width="42" height="56" rx="1.6" fillOpacity="0.2" />
      <rect width="42" height="56" rx="1.6" fill="#F5EFE4" />
      <g clipPath={`url(#${uid}-picture)`}>
        <rect x="3" y="3" width="36" height="40" fill={`url(#${uid}-sky)`} />
        {stars.map(({ x, y, r }, i) => (
          <circle
            key={x}
            className="scene_twinkle"
            style={styleVars({ lo: 0.3, d: `${2.2 + (i % 3) * 0.9}s`, delay: `${0.4 * i}s` })}
            cx={x}
            cy={y}
            r={r}
            fill="#FFF4D6"
          />
        ))}
        <circle cx="33" cy="31" r="3.6" fill="#FF9E6D" />
        <path
          d="M31 28.6C32.6 28 34.6 28.4 35.6 29.4"
          fill="none"
          stroke="#fff"
          strokeWidth="0.7"
          strokeOpacity="0.4"
        />
        <ellipse
          cx="33"
          cy="31"
          rx="6"
          ry="1.5"
          transform="rotate(-20 33 31)"
          fill="none"
          stroke="#FFD9B0"
          strokeWidth="0.9"
        />
        <g className="scene_rocket">
          <g
            className="scene_bob"
            style={styleVars({ d: '2.4s', dy: '-1.6px' })}
            strokeLinejoin="round"
            strokeLinecap="round"
          >
            <path
              className="scene_flame"
              style={styleVars({ d: '0.9s' })}
              d="M18 31.4H24C24.6 34.6 22.8 37.4 21 39.6C19.2 37.4 17.4 34.6 18 31.4Z"
              fill="#FF9A3D"
            />
            <path
              className="scene_flame"
              style={styleVars({ d: '0.7s' })}
              d="M19.4 31.4H22.6C23 33.4 22 35 21 36.4C20 35 19 33.4 19.4 31.4Z"
              fill="#FFE79A"
            />
            <path
              d="M16.4 23.6L12.8 29.4C12.4 30.2 12.8 30.8 13.6 30.6L17.6 29.4ZM25.6 23.6L29.2 29.4C29.6 30.2 29.2 30.8 28.4 30.6L24.4 29.4Z"
              fill="#F0566B"
            />
            <path
              d="M21 8.6C25.2 12.4 26.8 17.4 26.2 23C26 26.2 25.2 29.2 24 31.6H18C16.8 29.2 16 26.2 15.8 23C15.2 17.4 16.8 12.4 21 8.6Z"
              fill="#fff"
            />
            <path
              d="M21 8.6C25.2 12.4 26.8 17.4 26.2 23C26 26.2 25.2 29.2 24 31.6H21.6C23.4 24 23.4 16 21 8.6Z"
              fill="#D5D9EA"
            />
            <path d="M21 8.6C23 10.4 24.4 12.4 25.2 14.8H16.8C17.6 12.4 19 10.4 21 8.6Z" fill="#F0566B" />
            <circle cx="21" cy="20" r="2.9" fill="#64B5F6" stroke="#8E98B8" strokeWidth="1" />
            <path
              d="M19.7 19.4C20 18.7 20.6 18.3 21.3 18.3"
              fill="none"
              stroke="#fff"
              strokeWidth="0.7"
              strokeOpacity="0.8"
            />
          </g>
        </g>
        <path d="M3 39.4C10 35.6 17 38.6 22 40C28 41.4 33 37.4 39 38.6V43H3Z" fill="#2A2560" />
      </g>
      <g opacity="0.78">
        <rect x="-3" y="-1" width="10" height="3.6" fill="#FFD66E" transform="rotate(-24 2 1)" />
        <rect x="35" y="-1" width="10" height="3.6" fill="#9ED3FF" transform="rotate(24 40 1)" />
      </g>
      <text x="21" y="50.6" fontSize="6" fontWeight="900" textAnchor="middle" direction="rtl" fill="#2E3350">
        بخون، بدرخش
      </text>
    </>
  )
}
