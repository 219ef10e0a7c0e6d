import { streakStatuses, type WidgetDesign } from '../data/widgetRecords'
import { type WidgetStreak, widgetVars } from '../plan/widgetVars'
import type { WidgetVars } from '../template/fillTemplate'

/** A picture of the widget that is shown for a moment, large and with the numbers of now. */
export interface WidgetTapMoment {
  design: WidgetDesign
  vars: WidgetVars
}

interface WidgetTapTarget {
  /** A design's link, to follow at once. */
  go: string | null
  moment: WidgetTapMoment | null
}

const nowhere: WidgetTapTarget = { go: null, moment: null }

/** Returns where a tap leads. Until the designs and the streak are known, only a tap on a live picture leads anywhere. */
export function readWidgetTap(
  id: string | null,
  designs: readonly WidgetDesign[] | undefined,
  streak: WidgetStreak | null,
): WidgetTapTarget {
  if (id === null) return nowhere
  const findDesign = (designId: string) => designs?.find(design => design.id === designId)

  const live = id.indexOf(':live:')
  if (live >= 0) return { go: findDesign(id.slice(0, live))?.link ?? 'focus', moment: null }

  const parts = id.split(':')
  const away = /^\d+$/.test(parts.at(-1)!) ? Number(parts.pop()) : undefined
  const status = streakStatuses.find(name => name === parts.at(-1))
  const design = findDesign(parts.slice(0, -1).join(':'))
  if (!design || !status || !streak) return nowhere
  return { go: null, moment: { design, vars: widgetVars(status, streak, away) } }
}
