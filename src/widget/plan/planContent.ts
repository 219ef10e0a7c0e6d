import type { HomeWidgetData } from '../data/widgetRecords'
import { cheerLook, fillWidgetNumbers, type WidgetCheerLook, type WidgetVars } from '../template/fillTemplate'
import {
  type WidgetCandidate,
  type WidgetLiveCandidate,
  widgetCandidates,
  widgetLiveCandidates,
} from './widgetCandidates'
import { type WidgetStreak, widgetVars } from './widgetVars'

/** Everything that decides what the widget's pictures look like. */
export interface PlanContent {
  live: HomeWidgetData['live']
  looks: WidgetCheerLook[]
  /** The numbers of today. */
  current: WidgetVars
  liveCandidates: WidgetLiveCandidate[]
  candidates: WidgetCandidate[]
}

/** Stands for the cheers of a newer server. */
const otherCheer = cheerLook('_', false)

export type PlanSource = Pick<HomeWidgetData, 'designs' | 'live' | 'cheers'>

export function planContent({ designs, live, cheers }: PlanSource, streak: WidgetStreak): PlanContent {
  const looks = [...cheers.map(({ kind, special }) => cheerLook(kind, special)), otherCheer]
  return {
    live,
    looks,
    current: widgetVars(streak.status, streak),
    liveCandidates: widgetLiveCandidates(designs, live, looks),
    candidates: widgetCandidates(designs, streak),
  }
}

/** Raise it with any change to how pictures are drawn, so that widgets get new ones. */
const drawingVersion = 7

/**
 * Returns a short key that changes with what the pictures show. Numbers that no design shows don't count, or each minute
 * of study would draw everything anew.
 */
export function widgetPlanKey({ live, looks, current, liveCandidates, candidates }: PlanContent) {
  const { enabled, cheer_enabled, cheer_minutes, toast_minutes } = live
  const text = [
    drawingVersion,
    JSON.stringify({ enabled, cheer_enabled, cheer_minutes, toast_minutes }),
    looks.map(({ kind, tint, cls }) => kind + tint + cls).join(),
    ...liveCandidates.map(
      ({ id, design, toasts }) =>
        `${id}@${design.revision}:${fillWidgetNumbers(design.html, current)}:${toasts.length}`,
    ),
    ...candidates.map(
      ({ id, design, vars }) =>
        `${id}@${design.revision}:${fillWidgetNumbers(design.html, vars)}:${JSON.stringify(design.eyes)}`,
    ),
  ].join('|')
  return `${candidates.length}-${hashText(text).toString(36)}`
}

/** 32-bit FNV-1a over the text's UTF-16 units. */
function hashText(text: string) {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  }
  return hash >>> 0
}
