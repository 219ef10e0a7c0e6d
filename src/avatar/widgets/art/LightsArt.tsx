/*
 * Works out the wire and its 18 bulbs once, when the module loads, and draws them over a width of
 * 360. Each of the six swags is a quadratic curve 60 units wide that carries three bulbs. The
 * index of a bulb picks its colour, the halo of that colour and its two delays.
 */
import { shadeHex } from '../../scene/artColors'
import { styleVars } from '../../scene/styleVars'
import { Halo, useArtId } from './artPaints'

/**
 * The bulbs cycle through these with a fixed i % 5, so a change in their number needs the same
 * change there.
 */
const colors = ['#FFE8A3', '#FF9EC7', '#9EF0D0', '#9ED3FF', '#FFC46B']
const swags = [0, 1, 2, 3, 4, 5]
/**
 * This is the curve of the wire solved for t: its control point at y 20 gives the factor 2 * 20 =
 * 40. At t 0.5, y is 1.5 + 10 + 1.5 = 13.
 */
const bulbs = swags.flatMap(swag =>
  [0.25, 0.5, 0.75].map(t => ({ x: 60 * (swag + t), y: 6 * (1 - t) ** 2 + 40 * (1 - t) * t + 6 * t ** 2 })),
)
const wire = `M0 5${swags.map(swag => `Q${60 * swag + 30} 20 ${60 * swag + 60} ${swag === 5 ? 5 : 6}`).join('')}`

/** A string of lights from wall to wall, along which a slow wave runs. A tap sends the lights chasing. */
export function LightsArt() {
  const uid = useArtId()
  return (
    <>
      <defs>
        {colors.map((color, i) => (
          <Halo key={color} id={`${uid}-${i}`} color={color} strength={0.85} />
        ))}
      </defs>
      <g fill="none" stroke="#3A3E57" strokeWidth="1">
        <path d={wire} stroke="#000" transform="translate(0 1.2)" strokeOpacity="0.18" />
        <path d={wire} />
      </g>
      {bulbs.map(({ x, y }, i) => (
        <g key={x} transform={`translate(${x} ${y})`}>
          <circle
            className="scene_bulb"
            style={styleVars({ delay: `${0.16 * i}s`, rdelay: `${0.035 * i}s` })}
            cy="4.4"
            r="7"
            fill={`url(#${uid}-${i % 5})`}
          />
          <rect x="-1.2" y="-0.6" width="2.4" height="2.6" rx="0.6" fill="#3A3E57" />
          <path
            d="M-1.2 1.8H1.2C2.4 2.8 2.8 4 2.8 5C2.8 6.8 1.5 8 0 8C-1.5 8 -2.8 6.8 -2.8 5C-2.8 4 -2.4 2.8 -1.2 1.8Z"
            fill={colors[i % 5]}
            // For bright walls, on which a pale bulb has no edge.
            stroke={shadeHex(colors[i % 5]!, 0.3)}
            strokeWidth="0.4"
          />
          <circle cx="-0.9" cy="4.2" r="0.75" fill="#fff" fillOpacity="0.85" />
        </g>
      ))}
    </>
  )
}
