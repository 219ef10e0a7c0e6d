import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { useStudyStore } from '@/study/data/store/studyStore'
import { setStudyView, studyViewStore } from '@/study/shared/studyPageState'
import { openStudyView } from './openStudyView'

test.each([
  ['a round from before the link leaves the plan open', -minuteMs, 'plan'],
  ['a round that begins after it shows its timer', minuteMs, 'timer'],
])('%s', (_, fromLinkMs, view) => {
  const idle = useStudyStore.getInitialState().timer
  useStudyStore.setState({ timer: idle })
  openStudyView('plan')
  const startedAt = new Date(Date.now() + fromLinkMs).toISOString()
  useStudyStore.setState({ timer: { ...idle, status: 'running', phase: 'focus', startedAt } })
  expect(studyViewStore.getState().view).toBe(view)
})

test.each([
  ['before it is heard of', 'idle', 'running'],
  ['while it runs', 'running', 'paused'],
] as const)('the student may leave the linked view for the timer of an earlier round, %s', (_, before, after) => {
  const idle = useStudyStore.getInitialState().timer
  const round = { ...idle, phase: 'focus', startedAt: new Date(Date.now() - minuteMs).toISOString() } as const
  useStudyStore.setState({ timer: { ...round, status: before } })
  openStudyView('plan')
  setStudyView('timer')
  useStudyStore.setState({ timer: { ...round, status: after } })
  expect(studyViewStore.getState().view).toBe('timer')
})
