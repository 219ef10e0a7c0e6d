/*
 * Draws the lamp as stacked SVG layers, where later elements cover earlier ones. The rows of blobs
 * feed the wax: the shape in a row goes to an ellipse, its timing through styleVars to the group
 * around it. One outline, glass, serves both as the body of the liquid and as the clip that keeps
 * the wax inside.
 */
import { styleVars } from '../../scene/styleVars'
import { Fade, Halo, useArtId } from './artPaints'

/**
 * The rest pattern in the map gathers way, d and delay for styleVars, so a field added here ends
 * up there too unless the callback takes it out. y doubles as the React key and must differ
 * between rows.
 */
const blobs = [
  { y: 29.4, rx: 3, ry: 3.4, way: '-15px', d: '7.5s', delay: '0s', color: '#FFE08A' },
  { y: 22, rx: 2.3, ry: 2.6, way: '-9px', d: '9.5s', delay: '-3s', color: '#FFD26E' },
  { y: 12.4, rx: 1.9, ry: 2.1, way: '10px', d: '6.5s', delay: '-1.5s', color: '#FFE8A6' },
]
/**
 * The cap reaches down to y 7.4 and the base begins at 32.4, so they hide the edges of this
 * outline at 7 and 33.
 */
const glass = 'M6.2 7H11.8L14.8 33H3.2Z'

/** A lamp in which warm wax rises and sinks. A tap heats it up. */
export function LavaArt() {
  const uid = useArtId()
  return (
    <>
      <defs>
        <Fade id={`${uid}-liquid`} colors={['#FF5E9C', '#FFA24E']} />
        <Halo id={`${uid}-halo`} color="#FF7AB6" strength={0.55} />
        <clipPath id={`${uid}-glass`}>
          <path d={glass} />
        </clipPath>
      </defs>
      <ellipse
        className="scene_pulse scene_lavaGlow"
        style={styleVars({ d: '4s', lo: 0.55, hi: 0.95, s: 1.08 })}
        cx="9"
        cy="21"
        rx="17"
        ry="22"
        fill={`url(#${uid}-halo)`}
      />
      <ellipse cx="9" cy="43.4" rx="8" ry="1.2" fillOpacity="0.26" />
      <path d={glass} fill={`url(#${uid}-liquid)`} />
      <g clipPath={`url(#${uid}-glass)`}>
        <ellipse cx="9" cy="33.4" rx="6" ry="2.8" fill="#FFE08A" />
        {blobs.map(({ y, rx, ry, color, ...timing }, i) => (
          <g key={y} className="scene_blobRush" style={styleVars(timing)}>
            <ellipse className="scene_blob" cx={9 + (i - 1) * 0.9} cy={y} rx={rx} ry={ry} fill={color} />
          </g>
        ))}
      </g>
      <path d="M7.2 10.4L5.4 28.6" stroke="#fff" strokeWidth="1.3" strokeLinecap="round" strokeOpacity="0.55" />
      <path d="M6.9 1.6C6.9 0.9 7.4 0.6 8 0.6H10C10.6 0.6 11.1 0.9 11.1 1.6L12.4 7.4H5.6Z" fill="#BAC2D6" />
      <path d="M9.6 0.6H10C10.6 0.6 11.1 0.9 11.1 1.6L12.4 7.4H10.2Z" fill="#98A2BB" />
      <path
        d="M2.6 32.4H15.4L12.2 37.6L15 42.4C15.3 43 15 43.4 14.4 43.4H3.6C3 43.4 2.7 43 3 42.4L5.8 37.6Z"
        fill="#BAC2D6"
      />
      <path d="M10.6 32.4H15.4L12.2 37.6L15 42.4C15.3 43 15 43.4 14.4 43.4H11.4L9.8 37.6Z" fill="#98A2BB" />
      <path d="M4.6 33.8L6.8 37.2" stroke="#fff" strokeWidth="0.9" strokeLinecap="round" strokeOpacity="0.5" />
    </>
  )
}
