/*
 * Checks that a timer the student has just stopped appears as stopped on the home tile while the
 * server is still silent.
 */
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useStudyStore } from '@/study/data/store/studyStore'
import { pausedTimer } from '@/study/data/timer/timerEngine'
import { HomeFocusTile } from './HomeFocusTile'

test('the timer stands on home from the tap on stop, before the server has answered', () => {
  // This promise never settles, so no answer can arrive and correct the store during the test.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const { timer: idle } = useStudyStore.getState()
  const timer = { ...idle, status: 'running', startedAt: new Date().toISOString() } as const
  // The store's own timer still runs; only `stoppedTimer` is paused, so the tile must prefer it to
  // pass.
  useStudyStore.setState({ timer, stoppedTimer: pausedTimer(timer, 600, Date.now()) })
  const { container } = render(<HomeFocusTile onOpen={() => {}} />)
  expect(container.textContent).toContain('متوقف')
})
