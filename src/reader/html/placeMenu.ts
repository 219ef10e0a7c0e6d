import { clamp } from '@/core/clamp'
import type { FrameRect } from './frame/frameProtocol'

export const menuSize = { width: 264, height: 104 }
const edge = 8
const gap = 10

export interface MenuPosition {
  left: number
  top: number
}

/** Centres the menu above the text, or below it where there is no room, and keeps it inside the frame's area. */
export function placeMenu({ x, y, w, h }: FrameRect, area: { width: number; height: number }): MenuPosition {
  const left = clamp(x + w / 2 - menuSize.width / 2, edge, Math.max(edge, area.width - menuSize.width - edge))
  const above = y - menuSize.height - gap
  // Text that is scrolled out of view, or a forged rectangle, must not take the menu out of the area.
  return { left, top: clamp(above >= edge ? above : y + h + gap, edge, area.height - menuSize.height - edge) }
}
