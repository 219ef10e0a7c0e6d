import type { WidgetSlot } from '../template/widgetSlot'

/** A picture that the widget shows under its conditions. Pictures are PNGs in Base64. */
export interface WidgetPlanEntry {
  id: string
  statuses: string[]
  /** Minutes of the day. */
  from: number
  to: number
  awayMin: number
  awayMax: number
  streakMin: number
  streakMax: number
  label: string
  link: string
  png: string
  /** Pictures with other eyes, between which the widget changes. */
  eyes: Record<string, string>
  /** Layers that the widget moves over the picture. */
  snow: Record<string, string>
  slots?: WidgetSlot[]
  /** The kind of cheer that the picture shows. */
  cheer?: string | null
  /** A layer for each kind of cheer, which the widget shows for a moment over the running timer. */
  toast?: Record<string, string>
}

export interface WidgetPlan {
  /** Tells this plan from any other. */
  key: string
  entries: WidgetPlanEntry[]
  live: { enabled: boolean; cheerEnabled: boolean; cheerMinutes: number; toastMinutes: number }
}
