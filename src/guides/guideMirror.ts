import { setGuideMark, useGuideStore, useLearnStore } from './guideStore'
import { learnLessons } from './learnLessons'

// Copies progress between the learn store and the guide marks, which the server stores. That way a lesson learned on
// one device counts on the student's other devices too.

const lessonKey = (lesson: string) => `lesson:${lesson}`
const dismissedKey = (lesson: string) => `new:${lesson}`
const graduatedKey = 'path:graduated'

function markWhatWasLearned() {
  const { learned, dismissed, graduatedAt } = useLearnStore.getState()
  const mark = (key: string, state: string, at: number | null) => {
    if (at && !useGuideStore.getState().marks[key]) setGuideMark(key, state, { at })
  }
  for (const [lesson, at] of Object.entries(learned)) mark(lessonKey(lesson), 'learned', at)
  for (const [lesson, at] of Object.entries(dismissed)) mark(dismissedKey(lesson), 'dismissed', at)
  mark(graduatedKey, 'done', graduatedAt)
}

function learnFromMarks() {
  const { marks } = useGuideStore.getState()
  const { learned, dismissed, graduatedAt } = useLearnStore.getState()
  const missing = (known: Record<string, number>, keyOf: (lesson: string) => string) =>
    learnLessons.flatMap(({ id }) => {
      const mark = marks[keyOf(id)]
      return mark && !known[id] ? [[id, mark.at] as const] : []
    })
  const newlyLearned = missing(learned, lessonKey)
  const newlyDismissed = missing(dismissed, dismissedKey)
  const graduation = graduatedAt ?? marks[graduatedKey]?.at ?? null
  if (!newlyLearned.length && !newlyDismissed.length && graduation === graduatedAt) return
  useLearnStore.setState({
    learned: { ...learned, ...Object.fromEntries(newlyLearned) },
    dismissed: { ...dismissed, ...Object.fromEntries(newlyDismissed) },
    graduatedAt: graduation,
  })
}

let isRunning = false

/** Keeps the learn store and the guide marks in sync. Returns its cleanup. */
export function startGuideMirror(): () => void {
  if (isRunning) return () => {}
  isRunning = true
  markWhatWasLearned()
  learnFromMarks()
  const stops = [
    useLearnStore.subscribe(markWhatWasLearned),
    useGuideStore.subscribe(({ marks }, before) => {
      if (marks !== before.marks) learnFromMarks()
    }),
  ]
  return () => {
    isRunning = false
    for (const stop of stops) stop()
  }
}
