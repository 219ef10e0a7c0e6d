import { setGuideMark, useGuideStore, useLearnStore } from './guideStore'
import { learnLessons } from './learnLessons'

// What was learned here becomes marks, which the server keeps; marks from the student's other devices count here.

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

/** Keeps both in line until the returned function is called. */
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
