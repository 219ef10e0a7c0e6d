import { z } from 'zod'
import { readText } from '@/core/storage/localStore'
import { playSound, preloadSounds } from '@/ui/device/sounds'
import { vibrate } from '@/ui/device/vibrate'
import type { IconName } from '@/ui/icons/iconArt'
import { everyDayMask, metricUnitLabels } from '../data/days/calendar'

// This file holds the options that the planner's screens offer, and the styles and feedback of a task.

/** Bit 0 is Saturday. */
export const weekdayMaskPresets = [
  { mask: everyDayMask, label: 'هر روز' },
  { mask: 31, label: 'شنبه تا چهارشنبه' },
  { mask: 21, label: 'زوج' },
  { mask: 42, label: 'فرد' },
] as const

/** Kinds of a task's counter, with the target that the editor proposes. */
export const metricKinds = [
  { kind: 'tests', label: metricUnitLabels.tests, target: 20 },
  { kind: 'pages', label: metricUnitLabels.pages, target: 10 },
  { kind: 'count', label: 'شمارش دلخواه', target: 10 },
] as const

/** How many minutes before a timed task its reminder can be set. */
export const reminderLeadOptions = [
  { minutes: null, label: 'بدون یادآور' },
  { minutes: 0, label: 'سر وقت' },
  { minutes: 10, label: '۱۰ دقیقه قبل' },
  { minutes: 30, label: '۳۰ دقیقه قبل' },
  { minutes: 60, label: 'یه ساعت قبل' },
] as const

export const taskTitleSchema = z.string().trim().min(2, 'چند کلمه بنویس که چه کاری است').max(255)

export type TaskStatus = 'done' | 'late' | 'started' | 'todo' | 'archived'

export const taskStatusStyles: Record<TaskStatus, { icon: IconName; className: string }> = {
  done: { icon: 'check', className: 'bg-brand-quiet text-brand-text' },
  late: { icon: 'clock', className: 'bg-ember-quiet text-ember-text' },
  started: { icon: 'timer', className: 'bg-info-quiet text-info' },
  todo: { icon: 'target', className: 'border border-line-strong text-mut' },
  archived: { icon: 'archive', className: 'text-faint' },
}

export const timelineChips = { active: 'الان', missed: 'گذشت' } as const

/** Vibrates when a task is ticked or unticked. Ticking also plays a sound, unless sounds are turned off. */
export function taskDoneFeedback(done: boolean) {
  vibrate(done ? [14, 40, 22] : 8)
  if (!done || readText('velmor.quiz-sound.off') === '1') return
  preloadSounds(['quiz-correct'])
  void playSound('quiz-correct', 0.45)
}
