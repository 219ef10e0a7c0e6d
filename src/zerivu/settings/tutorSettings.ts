import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { stateStorage } from '@/core/storage/stateStorage'
import type { IconName } from '@/ui/icons/iconArt'
import type { AnswerSpeed, TutorMode } from '../chat/tutorTables'

// What the device remembers of how the student uses the tutor: the answer's speed, the mode and the counsel goal.

interface Choice<Id extends string> {
  id: Id
  label: string
  icon: IconName
  description: string
}

export const answerSpeeds: readonly Choice<AnswerSpeed>[] = [
  { id: 'fast', label: 'فوری', icon: 'bolt', description: 'جواب کوتاه و سرراست، همون لحظه' },
  {
    id: 'deep',
    label: 'عمیق',
    icon: 'layers',
    description: 'dazo بیشتر فکر می‌کنه: توضیح کامل با شکل‌های کتاب و نکته‌های کنکوری',
  },
]

export const tutorModes: readonly Choice<TutorMode>[] = [
  { id: 'lesson', label: 'درس', icon: 'book', description: 'جواب از روی کتاب خودت، با شمارهٔ صفحه' },
  { id: 'counsel', label: 'مشاور', icon: 'cal', description: 'برنامه، تحلیل آزمون و حال‌وهوا؛ کتاب لازم نیست' },
]

/** What the counsellor can plan for, besides a mock exam. */
export const counselGoals = [
  { id: 'finals', label: 'امتحان نهایی', hint: 'تشریحی، با بارم‌بندی' },
  { id: 'konkur', label: 'کنکور', hint: 'تست، زمان و بودجه‌بندی' },
  { id: 'exam', label: 'امتحان همین هفته', hint: 'کم‌وقت، فقط مهم‌ها' },
  { id: 'catchup', label: 'جبران عقب‌افتادگی', hint: 'آروم و قدم‌به‌قدم' },
] as const

const goals = ['finals', 'konkur', 'exam', 'catchup', 'mock'] as const
/** "mock" is a programme of mock exams, which `goalExam` names. */
export type CounselGoal = (typeof goals)[number]

export function goalLabel(goal: string | null) {
  if (goal === 'mock') return 'آزمون آزمایشی'
  return counselGoals.find(({ id }) => id === goal)?.label ?? 'هدفت چیه؟'
}

/** Questions to begin with. Their two pieces go before and after what the composer holds. */
export const composerStarters = [
  { id: 'explain', label: 'توضیح بده', icon: 'simplify', before: '', after: ' رو توضیح بده' },
  { id: 'podcast', label: 'پادکست بساز', icon: 'headphones', before: 'یه پادکست دربارهٔ ', after: ' بساز' },
  { id: 'quiz', label: 'آزمونک بگیر', icon: 'quiz', before: 'ازم دربارهٔ ', after: ' آزمونک بگیر' },
] as const

const speedSchema = z.object({ speed: z.enum(['fast', 'deep']).catch('fast') })

export const useSpeedStore = create<z.infer<typeof speedSchema>>()(
  persist(() => ({ speed: 'fast' }) as z.infer<typeof speedSchema>, {
    name: 'velmor.zerivu.speed.v1',
    storage: stateStorage(speedSchema),
  }),
)

export const setSpeed = (speed: AnswerSpeed) => useSpeedStore.setState({ speed })

const modeSchema = z.object({
  mode: z.enum(['lesson', 'counsel']).catch('lesson'),
  goal: z.enum(goals).nullable().catch(null),
  /** The programme of the mock exams that are the goal. */
  goalExam: z.string().nullable().catch(null),
})

export const useModeStore = create<z.infer<typeof modeSchema>>()(
  persist(() => ({ mode: 'lesson', goal: null, goalExam: null }) as z.infer<typeof modeSchema>, {
    name: 'velmor.zerivu.mode.v1',
    storage: stateStorage(modeSchema),
  }),
)

export const setMode = (mode: TutorMode) => useModeStore.setState({ mode })

export const setGoal = (goal: CounselGoal, examId: string | null = null) =>
  useModeStore.setState({ goal, goalExam: goal === 'mock' ? examId : null })

/** Reads the mode of a saved conversation. Old ones have none. */
export const normaliseMode = (mode: unknown): TutorMode => (mode === 'counsel' ? 'counsel' : 'lesson')
