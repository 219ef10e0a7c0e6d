/*
 * Draws a fishbowl in three layers: the pale glass, the contents clipped to a circle, and the rim
 * with its reflections on top. Inside the clip, the fish and the bubbles share a bobbing group,
 * and the fish alone has two more groups within it, one for swimming and one for tumbling. Keeping
 * each motion on its own element lets them add up instead of replacing each other.
 */
import { styleVars } from '../../scene/styleVars'
import { useArtId } from './artPaints'

/**
 * Each pebble is 1.2 times as wide as it is high, and neighbours overlap: the first reaches 11.4
 * and the second begins at about 10.1. Their lower parts pass the edge of the bowl and are cut off
 * by the clip. The x is also the key, so it must be unique.
 */
const pebbles = [
  { x: 9, r: 2, color: '#F3D9A6' },
  { x: 13, r: 2.4, color: '#B9C6DE' },
  { x: 17.4, r: 2.1, color: '#F0A6A0' },
  { x: 21.4, r: 2.4, color: '#E8E4F2' },
  { x: 25.2, r: 1.9, color: '#C9B48F' },
]
/**
 * Radii, which also serve as keys. The index spreads the bubbles out: they start at x = 18, 20 and
 * 22, drift by -1, 0 and 1px, and are delayed by 0s, 0.9s and 1.8s. Those are thirds of the 2.7s
 * cycle, so they rise at even intervals.
 */
const bubbles = [0.8, 0.95, 1.1]

/** A goldfish that swims round its bowl. A tap makes it tumble. */
export function FishArt() {
  // Only the clip needs the prefix. Its radius of 12.2 is a little less than the glass's 12.6, so
  // water and plants stop short of the outer edge. The water is a plain rectangle that gets its
  // round shape from the clip.
  const uid = useArtId()
  return (
    <>
      <clipPath id={`${uid}-bowl`}>
        <circle cx="17" cy="16.6" r="12.2" />
      </clipPath>
      <ellipse cx="17" cy="29.2" rx="10" ry="1.1" fillOpacity="0.24" />
      <circle cx="17" cy="16.6" r="12.6" fill="#E8F8FF" fillOpacity="0.28" />
      <g clipPath={`url(#${uid}-bowl)`} strokeLinecap="round">
        <rect y="8.6" width="34" height="22" fill="#5BB8EA" fillOpacity="0.5" />
        <ellipse cx="17" cy="8.8" rx="11" ry="1.3" fill="#BDE9FF" fillOpacity="0.8" />
        <g fill="none" strokeWidth="1.8">
          <path
            className="scene_sway"
            style={styleVars({ a: '7deg', d: '3.4s' })}
            d="M8.6 27C6.8 23.6 10.2 21 8.4 17M8.4 23L6.4 20.8"
            stroke="#4DB88A"
          />
          <path
            className="scene_sway"
            style={styleVars({ a: '6deg', d: '4.1s', delay: '-1s' })}
            d="M26 27C28 24.4 24.6 22.4 26.4 19.2M26.2 24L28 22"
            stroke="#6FCFA0"
          />
        </g>
        {pebbles.map(({ x, r, color }) => (
          <ellipse key={x} cx={x} cy={27.6} rx={r * 1.2} ry={r} fill={color} />
        ))}
        <g className="scene_bob" style={styleVars({ d: '2.3s', dy: '-1.4px' })}>
          {/* They come up from behind the fish, not over its face. */}
          {bubbles.map((r, i) => (
            <circle
              key={r}
              className="scene_rise scene_fishBubble"
              style={styleVars({ d: '2.7s', rise: '-10px', hi: 0.9, dx: `${i - 1}px`, delay: `${0.9 * i}s` })}
              cx={18 + 2 * i}
              cy="16"
              r={r}
              fill="none"
              stroke="#fff"
              strokeWidth="0.6"
            />
          ))}
          <g className="scene_swim">
            <g className="scene_fishFlip">
              <path
                d="M12.8 16.8C9.8 13.4 8.4 13.2 7.8 13.6C7.2 14.2 8.4 16 8.4 17C8.4 18 7.2 19.8 7.8 20.4C8.4 20.8 9.8 20.4 12.8 17Z"
                fill="#FFB067"
              />
              <path d="M14.4 13.4C15.4 10.8 18.4 10.4 19.8 11.2L19.6 13.6Z" fill="#FFB067" />
              <path
                d="M11.6 17C13 13.6 16 12.2 19.2 12.4C22.8 12.6 24.8 14.8 24.8 17C24.8 19.2 22.6 21.4 19.2 21.6C16 21.8 13 20.4 11.6 17Z"
                fill="#FF8A45"
              />
              <path
                d="M14.6 19.2C17 20.8 20.6 20.9 23 19.2C21.8 20.8 20.4 21.5 19.2 21.6C17.4 21.7 15.8 20.8 14.6 19.2Z"
                fill="#FFD9B0"
              />
              <path d="M16.4 17.2C17.2 18.8 16.6 20.4 15.2 21.2C14.8 19.6 15 18.2 16.4 17.2Z" fill="#FFB067" />
              <path
                d="M15.6 14.6C16.8 13.7 18.2 13.4 19.4 13.5"
                fill="none"
                stroke="#fff"
                strokeWidth="0.9"
                strokeOpacity="0.5"
              />
              <ellipse cx="21.2" cy="15.8" rx="1.35" ry="1.55" fill="#2A2027" />
              <circle cx="21.7" cy="15.2" r="0.5" fill="#fff" />
              <path d="M23.2 18C22.8 18.5 22.2 18.6 21.7 18.4" fill="none" stroke="#B4511F" strokeWidth="0.7" />
            </g>
          </g>
        </g>
      </g>
      <g fill="none" strokeLinecap="round">
        <path d="M10 6.3A12.6 12.6 0 1 0 24 6.3" stroke="#CDEFFF" strokeWidth="1.5" />
        <ellipse cx="17" cy="5.9" rx="7.6" ry="1.7" stroke="#CDEFFF" strokeWidth="1.4" />
        <path d="M7.4 13.2C6.6 16.2 7 19.2 8.4 21.6" stroke="#fff" strokeWidth="1.7" strokeOpacity="0.7" />
      </g>
    </>
  )
}
