import {
  type LiveStatusName,
  liveStatuses,
  type StreakStatusName,
  type WidgetDesign,
  type WidgetLive,
} from '../data/widgetRecords'
import type { WidgetCheerLook, WidgetVars } from '../template/fillTemplate'
import { type WidgetStreak, widgetVars } from './widgetVars'

/** A picture for a status of the streak. Its id is also that of its plan entry, and of a tap on it. */
export interface WidgetCandidate {
  id: string
  design: WidgetDesign
  status: StreakStatusName
  vars: WidgetVars
  /** For a frozen streak: how many days the last study day is ago. */
  away?: number
}

/** A picture for the running timer, or for a cheer that has come. */
export interface WidgetLiveCandidate {
  id: string
  design: WidgetDesign
  status: LiveStatusName
  look: WidgetCheerLook | null
  toasts: WidgetCheerLook[]
}

/** Returns the statuses that the streak can have before the app is opened again. */
function comingStatuses({ status, ahead }: WidgetStreak): StreakStatusName[] {
  const onIce: StreakStatusName[] = ahead.length ? ['frozen', 'saved'] : []
  switch (status) {
    case 'new':
      return ['new', 'done']
    case 'done':
    case 'back':
    case 'saved':
      // A streak that was saved today can be saved again, which needs no second picture.
      return [...new Set([status, 'at_risk' as const, ...onIce, 'lost' as const])]
    case 'at_risk':
      return ['at_risk', 'done', ...onIce, 'lost']
    case 'frozen':
      return ['frozen', 'saved', 'lost']
    case 'lost':
      return ['lost', 'back']
  }
}

export function widgetCandidates(designs: readonly WidgetDesign[], streak: WidgetStreak): WidgetCandidate[] {
  const coming = comingStatuses(streak)
  return designs.flatMap(design => {
    const { statuses, away_min, away_max, streak_min, streak_max } = design.when
    const isAwayFitting = (away: number) => isWithin(away, away_min, away_max)

    return coming
      .filter(status => !statuses.length || statuses.includes(status))
      .flatMap((status): WidgetCandidate[] => {
        if (status !== 'frozen') {
          return [{ id: `${design.id}:${status}`, design, status, vars: widgetVars(status, streak) }]
        }
        return streak.ahead
          .filter(day => isAwayFitting(day.away))
          .map(({ away }) => ({
            id: `${design.id}:${status}:${away}`,
            design,
            status,
            vars: widgetVars(status, streak, away),
            away,
          }))
      })
      .filter(({ status, vars }) =>
        isWithin(status === 'lost' ? vars.streak_lost : vars.streak, streak_min, streak_max),
      )
  })
}

/** A negative bound is open. */
const isWithin = (value: number, min: number, max: number) => (min < 0 || value >= min) && (max < 0 || value <= max)

export function widgetLiveCandidates(
  designs: readonly WidgetDesign[],
  live: WidgetLive,
  looks: WidgetCheerLook[],
): WidgetLiveCandidate[] {
  const toastLooks = live.cheer_enabled && live.toast_minutes > 0 ? looks : []
  return designs.flatMap(design =>
    liveStatuses
      .filter(status => design.when.statuses.includes(status))
      .flatMap((status): WidgetLiveCandidate[] => {
        const id = `${design.id}:live:${status}`
        if (status === 'cheer') {
          return live.cheer_enabled
            ? looks.map(look => ({ id: `${id}:${look.kind}`, design, status, look, toasts: [] }))
            : []
        }
        const toasts = design.html.includes('data-layer="toast"') ? toastLooks : []
        return live.enabled ? [{ id, design, status, look: null, toasts }] : []
      }),
  )
}
