import { z } from 'zod'
import { isQuizSoundOn } from '@/quiz/quizSounds'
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

export const maxTitleLength = 255

export const taskTitleSchema = z
  .string()
  .trim()
  .min(2, 'چند کلمه بنویس که چه کاری است')
  .max(maxTitleLength, 'عنوان خیلی بلنده؛ کوتاه‌ترش کن')

/** The most that a task's counter can hold or aim at. */
export const maxMetricCount = 100_000

export type TaskStatus = 'done' | 'late' | 'started' | 'todo' | 'archived'

export const taskStatusStyles: Record<TaskStatus, { icon: IconName; card: string; mark: string }> = {
  done: { icon: 'check', card: 'bg-brand/12 inset-ring-brand/40', mark: 'bg-brand text-on-brand inset-ring-brand' },
  late: { icon: 'clock', card: 'bg-ember/10 inset-ring-ember/35', mark: 'text-ember-text' },
  started: { icon: 'timer', card: 'bg-info/10 inset-ring-info/35', mark: 'text-info' },
  todo: { icon: 'target', card: 'bg-ink/4 inset-ring-line', mark: 'text-mut inset-ring-line-strong' },
  archived: { icon: 'archive', card: 'inset-ring-line', mark: 'text-faint' },
}

export const timelineChips = { active: 'الان', missed: 'گذشت' } as const

/** Opening the audio output is slow. If this is called ahead of time, the first tick doesn't have to wait for it. */
export function prepareDoneSound() {
  if (isQuizSoundOn()) preloadSounds(['quiz-correct'])
}

/** Vibrates when a task is ticked or unticked. Ticking also plays a sound, unless sounds are turned off. */
export function taskDoneFeedback(done: boolean) {
  vibrate(done ? [14, 40, 22] : 8)
  if (!done || !isQuizSoundOn()) return
  // A browser lets the output wake up only during a tap.
  prepareDoneSound()
  void playSound('quiz-correct', 0.45)
}
