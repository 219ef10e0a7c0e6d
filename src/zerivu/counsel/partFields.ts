import { z } from 'zod'
import { isDayKey } from '@/study/data/days/calendar'

// The counsellor's cards come from a language model. Most of their fields are lenient ones, so that a missing or wrong
// value costs no more than itself. An entry without one of these is of no use, and is dropped.

export const filledText = z.string().trim().min(1)
export const dayKey = z.string().refine(isDayKey)
