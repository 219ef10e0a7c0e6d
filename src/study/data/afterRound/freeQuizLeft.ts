import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { tehranDayKey } from '../days/calendar'

const leftKey = 'velmor-focus-free-quiz:v1'
const leftSchema = z.object({ day: z.string(), left: z.number() })

/** Free quizzes that the student still has on the day; null when the server has not said. */
export function readFreeQuizLeft(day = tehranDayKey()): number | null {
  const stored = readStored(leftKey, leftSchema)
  return stored?.day === day ? stored.left : null
}

export function writeFreeQuizLeft(left: number, day = tehranDayKey()) {
  writeStored(leftKey, { day, left })
}
