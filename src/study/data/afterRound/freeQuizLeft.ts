import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { tehranDayKey } from '../days/calendar'

const leftKey = 'velmor-focus-free-quiz:v1'
const leftSchema = z.object({ day: z.string(), left: z.number() })

/** Returns how many free quizzes the student has left that day, or null if the server has not reported it yet. */
export function readFreeQuizLeft(day = tehranDayKey()): number | null {
  const stored = readStored(leftKey, leftSchema)
  return stored?.day === day ? stored.left : null
}

export function writeFreeQuizLeft(left: number, day = tehranDayKey()) {
  writeStored(leftKey, { day, left })
}
