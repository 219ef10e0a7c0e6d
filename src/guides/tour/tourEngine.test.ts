import { beforeEach, expect, test } from 'vitest'
import { builtInTours } from '../builtInTours'
import type { TourStep } from '../guideRecords'
import * as engine from './tourEngine'

const [home, tutor] = builtInTours
const step = (id: string, more: Partial<TourStep> = {}): TourStep => ({ id, title: id, body: id, ...more })
const steps = [step('a'), step('b', { advance: { signal: 'drawn' } }), step('c')]

const seen: string[] = []
engine.onTourEvent(event => {
  const { type, tour } = event
  if (type === 'step') seen.push(`${tour.id} ${event.step.id}`)
  if (type === 'end') seen.push(`${tour.id} ${event.reason} ${event.shown} ${event.reached}/${event.total}`)
})

beforeEach(() => {
  engine.endTour('skipped')
  seen.length = 0
})

test('runs from the first step to the last, and one tour at a time', () => {
  expect(engine.startTour(home!, { steps: [] })).toBe(false)
  expect(engine.startTour(home!, { steps })).toBe(true)
  expect(engine.startTour(tutor!)).toBe(false)
  engine.previousTourStep()
  engine.signalTour('drawn')
  engine.nextTourStep()
  engine.signalTour('other')
  engine.signalTour('drawn')
  expect(engine.getActiveTour()).toMatchObject({ index: 2, via: 'do' })
  engine.nextTourStep()
  expect(seen).toEqual(['home a', 'home b', 'home c', 'home done 0 3/3'])
})

test('says how far the student came, before another tour takes its place', () => {
  engine.startTour(home!, { steps })
  engine.markTourStepShown(0)
  engine.markTourStepShown(2)
  engine.startTour(tutor!, { force: true })
  engine.endTour('skipped')
  engine.endTour('skipped')
  expect(seen).toEqual(['home a', 'home skipped 2 3/3', 'zerivu mode', 'zerivu skipped 0 0/4'])
})

test('a step passed over on the way back from the first one turns the tour round', () => {
  engine.startTour(home!, { steps })
  engine.skipTourStep(-1)
  expect(engine.getActiveTour()?.index).toBe(1)
  engine.skipTourStep(-1)
  expect(engine.getActiveTour()?.index).toBe(0)
})
