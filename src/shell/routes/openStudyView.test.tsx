import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { useStudyStore } from '@/study/data/store/studyStore'
import { studyViewStore } from '@/study/shared/studyPageState'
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
