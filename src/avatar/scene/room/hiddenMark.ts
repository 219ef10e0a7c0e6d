import { toHex } from '@/core/hex'
import { localDayNumber } from '@/core/time/localDays'
import { shadeHex, tintHex } from '../artColors'

const places = {
  desk: {
    wallHeight: 164,
    points: [
      [22, 34],
      [128, 24],
      [234, 42],
      [40, 66],
    ],
  },
  room: {
    wallHeight: 122,
    points: [
      [22, 28],
      [108, 42],
      [342, 32],
      [256, 100],
      [62, 90],
    ],
  },
} as const

export type MarkFraming = keyof typeof places

/** Where the mark hides today, by the device's own calendar, and a colour barely off the wall's at that height. */
export function hiddenMark(framing: MarkFraming, wall: readonly [string, string], now: Date) {
  const { wallHeight, points } = places[framing]
  const index = localDayNumber(now.getTime()) % points.length
  const [x, y] = points[index]!
  const channels = wall.map(color => [1, 3, 5].map(at => Number.parseInt(color.slice(at, at + 2), 16)))
  const behind = channels[0]!.map((top, i) => Math.round(top + (channels[1]![i]! - top) * (y / wallHeight)))
  const luminance = (0.299 * behind[0]! + 0.587 * behind[1]! + 0.114 * behind[2]!) / 255
  const hex = `#${toHex(behind)}`
  return { x, y, index, color: luminance > 0.55 ? shadeHex(hex, 0.14) : tintHex(hex, 0.2) }
}
