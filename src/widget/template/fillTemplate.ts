import { toPersianDigits } from '@/core/format/persian'
import { cheerBadgeSvg } from '@/study/room/cheers/cheerBadgeSvg'
import { cheerColors } from '@/study/room/data/cheers'

/** The numbers that a template can show. */
export interface WidgetVars {
  streak: number
  streak_lost: number
  today_minutes: number
  freezes_left: number
  frozen_days: number
}

export const noWidgetNumbers: WidgetVars = {
  streak: 0,
  streak_lost: 0,
  today_minutes: 0,
  freezes_left: 0,
  frozen_days: 0,
}

const numberSlot = /\{\{\s*(streak|streak_lost|today_minutes|freezes_left|frozen_days)\s*\}\}/g
const cheerSlot = /\{\{\s*(cheer_mark|cheer_tint|cheer_class)\s*\}\}/g

export const fillWidgetNumbers = (html: string, vars: Partial<WidgetVars>) =>
  html.replace(numberSlot, (_, name: keyof WidgetVars) => toPersianDigits(vars[name] ?? 0))

/** How a template shows a kind of cheer. */
export interface WidgetCheerLook {
  kind: string
  /** The cheer's badge, as a data URL. */
  mark: string
  tint: string
  cls: string
}

/** How far the tint is from the badge's own colour to white. */
const tintShare = 0.62

export function cheerLook(kind: string, special: boolean): WidgetCheerLook {
  const tint = cheerColors(kind).from.replace(/[0-9a-f]{2}/gi, channel => {
    const value = Number.parseInt(channel, 16)
    return toHexByte(value + (255 - value) * tintShare)
  })
  return {
    kind,
    mark: `data:image/svg+xml;base64,${btoa(cheerBadgeSvg(kind))}`,
    tint,
    cls: special ? 'special' : '',
  }
}

/** Without a look, the cheer's slots stay as they are. */
export function applyCheerLook(html: string, look: WidgetCheerLook | null) {
  if (!look) return html
  const values = { cheer_mark: look.mark, cheer_tint: look.tint, cheer_class: look.cls }
  return html.replace(cheerSlot, (_, name: keyof typeof values) => values[name])
}

export const toHexByte = (value: number) => Math.round(value).toString(16).padStart(2, '0').toUpperCase()
