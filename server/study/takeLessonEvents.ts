import { z } from 'zod'
import type { RewardItem } from '@/core/session/records'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { historyTime, type StudyEvent } from './studyEvent'

const lessonSchema = z.object({ book_ref: z.string(), goftar_key: z.string() })

/** Lessons read to their end; each is rewarded once. */
export function takeLessonEvents(
  server: ApiServer,
  student: Account,
  events: StudyEvent[],
  tellReward: (reward: RewardItem | null) => void,
) {
  for (const event of events) {
    const lesson = lessonSchema.safeParse(event.payload).data
    if (!lesson) continue
    const key = `${lesson.book_ref}:${lesson.goftar_key}`
    student.study.lessons[key] ??= historyTime(event, student, server.clock.now())
    tellReward(server.ledger.grant(student, 'read_goftar', key))
  }
  server.pulse.raise(student, 'study')
}
