import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { useStudyStore } from '../data/store/studyStore'
import { setStudyView, studyViewStore } from './studyPageState'

test.each([
  ['a break from before the page was loaded', 'short', -minuteMs, 'timer'],
  ['a break that begins later', 'short', minuteMs, 'plan'],
  ['a round that begins later', 'focus', minuteMs, 'timer'],
] as const)('%s shows the right view, though only the server tells of it', (_, phase, fromNowMs, view) => {
  const idle = useStudyStore.getInitialState().timer
  useStudyStore.setState({ hydrated: true, timer: idle })
  setStudyView('plan')
  const startedAt = new Date(Date.now() + fromNowMs).toISOString()
  useStudyStore.setState({ timer: { ...idle, status: 'running', phase, startedAt } })
  expect(studyViewStore.getState().view).toBe(view)
})
