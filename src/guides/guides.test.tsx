import { beforeEach, expect, test } from 'vitest'
import { builtInTours } from './builtInTours'
import { startGuideMirror } from './guideMirror'
import { tourNeed } from './guideRecords'
import { markLearned, useGuideStore, useLearnStore } from './guideStore'

const [home] = builtInTours
const at = (day: string) => Date.parse(day)

beforeEach(() => {
  useGuideStore.setState(useGuideStore.getInitialState(), true)
  useLearnStore.setState(useLearnStore.getInitialState(), true)
})

test('a tour is shown whole until it was seen, then only what is new', () => {
  const tour = { ...home!, version: 2, steps: [home!.steps[0]!, { ...home!.steps[1]!, since: '2026-12-01' }] }
  const need = (version: number, day: string) => {
    const found = tourNeed(tour, { version, state: 'skipped', at: at(day) })
    return found && [found.mode, found.steps.length]
  }
  expect(tourNeed(tour, undefined)?.mode).toBe('full')
  expect(need(1, '2027-01-01')).toEqual(['full', 2])
  expect(need(2, '2026-11-01')).toEqual(['new', 1])
  expect(need(2, '2026-12-01')).toBeNull()
})

test('lessons learned here become marks, and marks from elsewhere count as learned', () => {
  markLearned('ask')
  const stop = startGuideMirror()
  markLearned('focus')
  expect(Object.keys(useGuideStore.getState().marks)).toEqual(['lesson:ask', 'lesson:focus'])

  const { marks } = useGuideStore.getState()
  const mark = { version: 1, state: 'learned', at: 7 }
  useGuideStore.setState({ marks: { ...marks, 'lesson:quiz': mark, 'new:guide': mark, 'path:graduated': mark } })
  expect(useLearnStore.getState()).toMatchObject({ learned: { quiz: 7 }, dismissed: { guide: 7 }, graduatedAt: 7 })
  stop()
})
