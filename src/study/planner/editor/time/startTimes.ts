import { minutesOfDay, parseClockMinutes } from '../../plannerTime'

export const minuteStep = 5

export const timePresets = [
  { hour: 7, label: 'صبح ۷' },
  { hour: 14, label: 'ظهر ۲' },
  { hour: 17, label: 'عصر ۵' },
  { hour: 20, label: 'شب ۸' },
  { hour: 22, label: 'شب ۱۰' },
]

export function partOfDay(hour: number) {
  if (hour < 5) return 'بامداد'
  if (hour < 12) return 'صبح'
  if (hour < 15) return 'ظهر'
  return hour < 19 ? 'عصر' : 'شب'
}

/** Returns the step that is nearest to `time` on the same day. Without a time it is the device's next full hour. */
export function openingTime(time: string | null, now = new Date()) {
  const minutes = parseClockMinutes(time ?? '')
  if (minutes === null) return { hour: (now.getHours() + 1) % 24, minute: 0 }
  const rounded = Math.min(minutesOfDay - minuteStep, minuteStep * Math.round(minutes / minuteStep))
  return { hour: Math.floor(rounded / 60), minute: rounded % 60 }
}
