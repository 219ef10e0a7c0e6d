import type { RoomPalette } from '../roomPalette'
import type { Point } from './RoomWall'

type RoomFloorProps = {
  theme: RoomPalette
  top: number
  width: number
  bottom: number
  rug: { cx: number; cy: number; rx: number; ry: number }
  /** Where the light from the window falls. */
  pool: Point
}

export function RoomFloor({ theme, top, width, bottom, rug, pool }: RoomFloorProps) {
  const floor = top + 6
  const middle = floor + (bottom - floor) * 0.42
  const boards = Array.from({ length: Math.ceil(width / 70) + 1 }, (_, k) => 70 * k)
  return (
    <>
      <rect y={top} width={width} height="6" fill={theme.baseboard} />
      <rect y={top} width={width} height="1" fill="#fff" fillOpacity="0.08" />
      <rect y={floor} width={width} height={bottom - floor} fill={theme.floor} />
      <path d={`M0 ${middle}H${width}`} stroke={theme.floorLine} strokeWidth="0.9" />
      <path
        d={boards.map(x => `M${x + 40} ${floor}V${middle}M${x + 75} ${middle}V${bottom}`).join('')}
        stroke={theme.floorLine}
        strokeWidth="0.8"
        strokeOpacity="0.7"
      />
      <ellipse cx={pool[0]} cy={pool[1]} rx="62" ry="4.6" fill={theme.glow} fillOpacity="0.14" />
      <ellipse {...rug} fill={theme.rug} />
      <ellipse
        cx={rug.cx}
        cy={rug.cy}
        rx={rug.rx - 8}
        ry={rug.ry - 2.6}
        fill="none"
        stroke={theme.rugLine}
        strokeWidth="1.3"
        strokeDasharray="3 2.4"
        strokeOpacity="0.8"
      />
      <ellipse cx={rug.cx} cy={rug.cy - 1.3} rx={0.7 * rug.rx} ry={0.45 * rug.ry} fill="#fff" fillOpacity="0.06" />
    </>
  )
}
