import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { stateStorage } from '@/core/storage/stateStorage'
import { applyRewards } from '@/economy/rewards'
import { readTours, requestGuide, sendGuideMarks } from './guideApi'
import { type GuideMark, type GuideMarks, guideMarkSchema, isNewerMark } from './guideRecords'

// Stores which tours the student has seen and which lessons they have learned. A mark takes effect on the device at
// once and stays pending until the server has it. A server response never undoes a pending mark.

const marksSchema = z.record(z.string(), guideMarkSchema)
const storedGuideSchema = z.object({
  owner: z.string().nullable(),
  marks: marksSchema,
  pending: marksSchema,
  /** True once the marks from before the first sign-in have been compared with the server's. */
  seeded: z.boolean(),
  /** The server's tours, or null until they have been fetched. */
  tours: z.array(z.unknown()).transform(readTours).nullable(),
})

interface GuideState extends z.output<typeof storedGuideSchema> {
  /** True once the first fetch since the page loaded has finished, whether or not it succeeded. */
  synced: boolean
  /** Tours that the student asked for while on another screen. */
  queued: string[]
}

const guideKey = 'velmor.guide.v1'

export const useGuideStore = create<GuideState>()(
  persist(
    (): GuideState => ({
      owner: null,
      marks: {},
      pending: {},
      seeded: false,
      tours: null,
      synced: false,
      queued: [],
    }),
    {
      name: guideKey,
      partialize: ({ owner, marks, pending, seeded, tours }) => ({ owner, marks, pending, seeded, tours }),
      storage: stateStorage(storedGuideSchema),
    },
  ),
)

const storedLearnSchema = z.object({
  /** When each lesson was learned. */
  learned: z.record(z.string(), z.number()),
  /** When the student completed the whole learning path. */
  graduatedAt: z.number().nullable(),
  /** When the student dismissed each new lesson's card. */
  dismissed: z.record(z.string(), z.number()),
})

interface LearnState extends z.output<typeof storedLearnSchema> {
  /** The lesson whose hint is showing on the screen where that lesson is done. */
  coach: string | null
}

const nothingLearned = { learned: {}, graduatedAt: null, dismissed: {}, coach: null }

export const useLearnStore = create<LearnState>()(
  persist((): LearnState => nothingLearned, {
    name: 'velmor.learn.v1',
    partialize: ({ learned, graduatedAt, dismissed }) => ({ learned, graduatedAt, dismissed }),
    storage: stateStorage(storedLearnSchema),
  }),
)

const guide = useGuideStore.getState

export function setGuideOwner(studentId: string) {
  const { owner } = guide()
  if (owner === studentId) return
  if (owner === null) {
    // Marks made before the first sign-in belong to this student, so they are kept.
    useGuideStore.setState({ owner: studentId })
    return
  }
  useLearnStore.setState(nothingLearned)
  useGuideStore.setState({ owner: studentId, marks: {}, pending: {}, seeded: true, tours: null, synced: false })
}

/** Records what the student did and sends it to the server, unless a newer mark exists for the key. */
export function setGuideMark(key: string, state: string, more: Partial<Omit<GuideMark, 'state'>> = {}) {
  const mark = { version: 1, state, at: Date.now(), ...more }
  const { marks, pending } = guide()
  if (!isNewerMark(mark, marks[key])) return
  useGuideStore.setState({ marks: { ...marks, [key]: mark }, pending: { ...pending, [key]: mark } })
  notifyLocalChange('guide')
  void pushGuideMarks()
}

/** Records that the student did what a lesson teaches, and hides that lesson's hint. */
export function markLearned(lesson: string) {
  const { learned, coach } = useLearnStore.getState()
  if (learned[lesson] && coach !== lesson) return
  useLearnStore.setState({
    learned: { ...learned, [lesson]: learned[lesson] ?? Date.now() },
    coach: coach === lesson ? null : coach,
  })
}

/** Shows a lesson's hint on the screen where the lesson is done. Null hides the hint. */
export const setCoach = (lesson: string | null) => useLearnStore.setState({ coach: lesson })

/** Records when the student first completed the whole learning path. */
export function graduate() {
  if (useLearnStore.getState().graduatedAt === null) useLearnStore.setState({ graduatedAt: Date.now() })
}

/** Records that the student doesn't want to see a new lesson's card. */
export function dismissLesson(lesson: string) {
  useLearnStore.setState(({ dismissed }) => ({ dismissed: { ...dismissed, [lesson]: Date.now() } }))
}

let fetching: Promise<void> | null = null

/** Fetches the server's tours and marks into the store. Never rejects. */
export function fetchGuide(): Promise<void> {
  fetching ??= takeGuide()
    .catch(() => {})
    .finally(() => {
      fetching = null
      if (!guide().synced) useGuideStore.setState({ synced: true })
    })
  return fetching
}

async function takeGuide() {
  let before: GuideState
  let server: Awaited<ReturnType<typeof requestGuide>>
  do {
    before = guide()
    server = await requestGuide()
    // If another student signed in meanwhile, the response is for the previous one, so fetch again.
  } while (guide().owner !== before.owner)

  const { marks, pending, seeded } = guide()
  const unsent = { ...pending }
  if (!seeded)
    for (const [key, mark] of Object.entries(marks)) if (isNewerMark(mark, server.marks[key])) unsent[key] = mark
  useGuideStore.setState({ tours: server.tours })
  // A mark that was still pending may have reached the server after it wrote this response, which then lacks it.
  const sentBefore = Object.entries(before.marks).filter(([key]) => !before.pending[key])
  mergeGuideMarks(server.marks, unsent, Object.fromEntries(sentBefore))
  if (Object.keys(unsent).length) void pushGuideMarks()
}

/**
 * Stores the server's marks, but keeps newer local ones: those that are pending, and those that changed while the
 * request was in flight. `before` holds the marks as they were when the request started.
 */
function mergeGuideMarks(server: GuideMarks, pending: GuideMarks, before: GuideMarks) {
  const { marks } = guide()
  const merged = { ...server }
  const take = (key: string, mark: GuideMark) => {
    if (isNewerMark(mark, merged[key])) merged[key] = mark
  }
  for (const [key, mark] of Object.entries(pending)) take(key, mark)
  for (const [key, mark] of Object.entries(marks)) if (isNewerMark(mark, before[key])) take(key, mark)
  useGuideStore.setState({ marks: isSameMarks(marks, merged) ? marks : merged, pending, seeded: true })
}

function isSameMarks(a: GuideMarks, b: GuideMarks) {
  const isSame = (one: GuideMark, other: GuideMark | undefined) =>
    one.version === other?.version && one.state === other.state && one.at === other.at
  return (
    Object.keys(a).length === Object.keys(b).length && Object.entries(a).every(([key, mark]) => isSame(mark, b[key]))
  )
}

const pushLimit = 100
let pushing: Promise<void> | null = null

/** Sends the pending marks. If the request fails they stay pending. Never rejects. */
export function pushGuideMarks(): Promise<void> {
  pushing ??= sendPending()
    .catch(() => {})
    .finally(() => {
      pushing = null
    })
  return pushing
}

async function sendPending() {
  let before: GuideState
  do {
    before = guide()
    const sent = Object.entries(before.pending).slice(0, pushLimit)
    if (before.owner === null || !sent.length) return
    const sentAt = Date.now()
    const { marks, rewards } = await sendGuideMarks(sent)
    if (guide().owner !== before.owner) return
    if (rewards.length) {
      applyRewards(rewards, undefined, sentAt)
      // Each tour carries whether its reward has been earned, so the tours are now out of date.
      void fetchGuide()
    }
    const left = Object.entries(guide().pending).filter(([key, mark]) => isNewerMark(mark, marks[key]))
    mergeGuideMarks(marks, Object.fromEntries(left), before.marks)
  } while (Object.keys(guide().pending).length > pushLimit || hasNewPending(before.pending))
}

/** Marks that were already pending don't count: a server that never confirms them would be called without end. */
const hasNewPending = (before: GuideMarks) =>
  Object.entries(guide().pending).some(([key, mark]) => mark !== before[key])

window.addEventListener('online', () => void pushGuideMarks())
