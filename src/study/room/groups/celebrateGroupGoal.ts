import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { toPersianDigits } from '@/core/format/persian'
import { readText, writeText } from '@/core/storage/localStore'
import { trackEvent } from '@/core/telemetry/telemetry'
import { showToast } from '@/ui/toast/toast'
import type { StudyGroup } from '../data/groups'

/** Tells the student once that the group's goal has paid. Without a working store it would be told again and again. */
export function celebrateGroupGoal({ id, emoji, goal }: StudyGroup) {
  if (!goal.reached || goal.paid_me <= 0) return
  const key = `velmor-group-goal:${id}:${goal.week_start}`
  if (readText(key) !== null || !writeText(key, '1')) return
  trackEvent('group_goal_reached')
  notifyLocalChange('afarin')
  showToast.success(`${emoji} گروه به هدف هفته رسید! ${toPersianDigits(goal.paid_me)} آفرین گرفتی.`)
}
