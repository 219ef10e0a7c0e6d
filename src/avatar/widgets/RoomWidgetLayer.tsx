import { useEffect, useState } from 'react'
import type { WidgetId } from '../data/roomWidgets'
import { styleVars } from '../scene/styleVars'
import { widgetArtTable } from './widgetArtTable'
import { reactionMs } from './widgetReaction'

export interface RoomWidgetLayerProps {
  framing: 'room' | 'desk'
  /** Which of the desk's two layers this is. */
  layer?: 'back' | 'front'
  /** How much more of the room is seen at each side of the desk. */
  margin?: number
  widgets: readonly WidgetId[]
  /** Is being tried on, and has a frame. */
  trying?: WidgetId | null
  /** Was just bought, and bursts into the room. */
  celebrate?: WidgetId | null
  /** The widgets react to taps. */
  interactive?: boolean
  /** How often the scene has come back into view. */
  wakes?: number
}

/** The widgets of one layer of a scene, each at its place. */
export function RoomWidgetLayer({
  framing,
  layer,
  margin = 0,
  widgets,
  trying,
  celebrate,
  interactive = false,
  wakes = 0,
}: RoomWidgetLayerProps) {
  const [reacting, setReacting] = useState<WidgetId | null>(null)
  useEffect(() => {
    if (!reacting) return
    const timer = setTimeout(() => setReacting(null), reactionMs)
    return () => clearTimeout(timer)
  }, [reacting])

  const isAtDesk = framing === 'desk'
  return widgets
    .map(id => ({ id, ...widgetArtTable[id] }))
    .filter(({ desk }) => !isAtDesk || desk.layer === layer)
    .sort((one, other) => one[framing].z - other[framing].z)
    .map(({ id, Art, box: [width, height], room, desk }) => {
      const { at, scale } = isAtDesk ? (id === 'lights' ? fromWallToWall(margin) : desk) : { ...room, scale: 1 }
      return (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the scene is decoration, which is hidden from assistive technology
        <svg
          // The clock reads the time when it is mounted, and its hands stood still while nobody saw them.
          key={id === 'clock' ? `clock ${wakes}` : id}
          x={at[0]}
          y={at[1]}
          width={width * scale}
          height={height * scale}
          viewBox={`0 0 ${width} ${height}`}
          overflow="visible"
          className={interactive ? 'scene_tap' : undefined}
          onClick={interactive ? () => setReacting(id) : undefined}
          data-widget={id}
        >
          <g className={celebrate === id ? 'scene_popIn' : undefined} data-react={reacting === id ? '' : undefined}>
            <Art />
          </g>
          {trying === id && (
            <rect
              className="scene_tryFrame"
              x="-3"
              y="-3"
              width={width + 6}
              height={height + 6}
              rx="6"
              fill="none"
              stroke="#fff"
              strokeWidth={1.2 / scale}
              strokeDasharray="4 3"
            />
          )}
          {celebrate === id && <Sparks x={width / 2} y={height / 2} />}
        </svg>
      )
    })
}

/** The string of lights hangs across the whole picture, however much of the room is in it. */
const fromWallToWall = (margin: number) => ({
  at: [-margin, 0],
  scale: (240 + 2 * margin) / widgetArtTable.lights.box[0],
})

const sparks = Array.from({ length: 10 }, (_, i) => {
  const angle = (i / 10) * 2 * Math.PI
  return {
    sx: `${(28 * Math.cos(angle)).toFixed(1)}px`,
    sy: `${(22 * Math.sin(angle) - 8).toFixed(1)}px`,
    delay: `${(i % 3) * 0.06}s`,
  }
})

function Sparks({ x, y }: { x: number; y: number }) {
  return (
    // The darker edge is for bright walls.
    <g transform={`translate(${x} ${y})`} fill="#FFC24D" stroke="#DE8420" strokeWidth="0.5" pointerEvents="none">
      {sparks.map(spark => (
        <path
          key={spark.sx + spark.sy}
          className="scene_spark"
          style={styleVars(spark)}
          d="M0 -3.4Q0.7 -0.7 3.4 0Q0.7 0.7 0 3.4Q-0.7 0.7 -3.4 0Q-0.7 -0.7 0 -3.4Z"
        />
      ))}
    </g>
  )
}
