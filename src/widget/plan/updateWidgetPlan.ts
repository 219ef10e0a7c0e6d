import { getWidgetPlanKey, setWidgetPlan } from '../homeWidget'
import { drawPlan } from './drawPlan'
import { type PlanSource, planContent, widgetPlanKey } from './planContent'
import type { WidgetStreak } from './widgetVars'

/** Ends the key of an incomplete plan, so that it never equals that of the next run, which draws it again. */
const retryMark = '~retry'

/** Hands the widget new pictures, but only if those that it has are out of date. */
export async function updateWidgetPlan(source: PlanSource, streak: WidgetStreak, isStopped: () => boolean) {
  const content = planContent(source, streak)
  const key = widgetPlanKey(content)
  const held = await getWidgetPlanKey()
  if (held === key || isStopped()) return

  const drawn = await drawPlan(content, isStopped)
  if (!drawn) return
  const { entries, failed, lacksNetwork } = drawn
  // The widget's older pictures are better than an incomplete plan that a later run can complete.
  if (failed && held !== null && (lacksNetwork || document.hidden)) return

  const { enabled, cheer_enabled, cheer_minutes, toast_minutes } = content.live
  await setWidgetPlan({
    key: failed ? key + retryMark : key,
    entries,
    live: { enabled, cheerEnabled: cheer_enabled, cheerMinutes: cheer_minutes, toastMinutes: toast_minutes },
  })
}
