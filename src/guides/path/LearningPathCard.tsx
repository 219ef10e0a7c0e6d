import { useEffect, useEffectEvent } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { coachAttr } from '@/ui/activity/coachTarget'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import { dismissLesson, graduate, markLearned, useLearnStore } from '../guideStore'
import { type LearnLesson, learnLessons } from '../learnLessons'
import { NewLessonCard } from './NewLessonCard'
import { StepChecklistCard } from './StepChecklistCard'

/**
 * For each lesson and prerequisite: whether the app's data shows it as done, and a callback that takes the student to
 * it. A lesson without an entry is not shown.
 */
export type LessonWiring = Record<string, { done: boolean; go: () => void }>

interface LearningPathCardProps {
  wiring: LessonWiring
  /** Returns the afarin that a reward rule pays, or null if it pays none. */
  reward: (rule: string) => number | null
}

/** Shows a new student the checklist of lessons. Once that is complete, it shows only lessons added later. */
export function LearningPathCard({ wiring, reward }: LearningPathCardProps) {
  const { learned, dismissed, graduatedAt } = useLearnStore()
  const isDone = (id: string) => Boolean(wiring[id]?.done || learned[id])
  const isPathDone = learnLessons.every(({ id }) => isDone(id))
  const lessons = learnLessons.filter(({ id }) => wiring[id])

  const found = learnLessons.filter(({ id }) => wiring[id]?.done && !learned[id]).map(({ id }) => id)
  const keepFound = useEffectEvent(() => {
    for (const id of found) markLearned(id)
  })
  useEffect(() => keepFound(), [found.join()])
  useEffect(() => {
    if (isPathDone) graduate()
  }, [isPathDone])

  const rewardOf = ({ rewardRule }: LearnLesson) => (rewardRule && reward(rewardRule)) || undefined
  const goTo = (lesson: LearnLesson) => {
    trackEvent(`learn_step_tap_${lesson.id}`)
    const { needs } = lesson
    if (!needs || isDone(needs.id)) return wiring[lesson.id]?.go()
    const icon = learnLessons.find(({ id }) => id === needs.id)?.icon ?? 'book'
    showToast(needs.note, { id: 'learn-needs', icon: <ToastIcon name={icon} /> })
    wiring[needs.id]?.go()
  }

  if (graduatedAt === null) {
    if (lessons.every(({ id }) => isDone(id))) return null
    return (
      <div {...coachAttr('home.learn')}>
        <StepChecklistCard
          title="با ولمور آشنا شو"
          subtitle={`${toPersianDigits(lessons.length)} کار؛ هرکدوم رو انجام بدی، خودش تیک می‌خوره.`}
          steps={lessons.map(lesson => ({
            ...lesson,
            reward: rewardOf(lesson),
            done: isDone(lesson.id),
            onGo: () => goTo(lesson),
          }))}
        />
      </div>
    )
  }
  const added = lessons.find(({ id, since }) => Date.parse(since) > graduatedAt && !isDone(id) && !dismissed[id])
  return (
    added && (
      <div {...coachAttr('home.learn')}>
        <NewLessonCard
          lesson={added}
          reward={rewardOf(added)}
          onGo={() => goTo(added)}
          onClose={() => dismissLesson(added.id)}
        />
      </div>
    )
  )
}
