import { beforeEach, expect, test, vi } from 'vitest'
import { playSound } from '@/ui/device/sounds'
import { vibrate } from '@/ui/device/vibrate'
import { defaultStudyPreferences } from '../records/preferences'
import { createIdleTimer } from '../records/timer'
import { fireTimerAlert, timerAlertKey } from './timerAlerts'

vi.mock('@/ui/device/sounds', () => ({ playSound: vi.fn(), preloadSounds: vi.fn() }))
vi.mock('@/ui/device/vibrate', () => ({ vibrate: vi.fn() }))

const texts = { title: 'دور تمرکز تموم شد', body: 'آفرین! یه استراحت کوتاه.' }
const timer = { ...createIdleTimer(), sessionId: 'round', startedAt: '2026-03-25T08:00:00.000Z' }

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
})

test('an alert is heard once, in one window, and shakes the phone before it pauses', async () => {
  const key = timerAlertKey(timer)
  for (let second = 0; second < 3; second++) fireTimerAlert('focus', key, defaultStudyPreferences, texts)
  vi.resetModules()
  const other = await import('./timerAlerts')
  other.fireTimerAlert('focus', key, defaultStudyPreferences, texts)

  expect(vi.mocked(playSound).mock.calls).toEqual([['chime']])
  expect(vi.mocked(vibrate).mock.calls).toEqual([[[400, 200, 400, 200, 600]]])
})

test('a silent alert on a hidden page still shows a notification', async () => {
  const shown = vi.fn()
  class Notification {
    static permission = 'granted'
    constructor(title: string, options: object) {
      shown(title, options)
    }
  }
  vi.stubGlobal('Notification', Notification)
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  const silent = { ...defaultStudyPreferences, alert_break_sound: 'none' as const }
  fireTimerAlert('break', timerAlertKey(timer, 'break'), silent, texts)
  await vi.waitFor(() => expect(shown).toHaveBeenCalled())
  hidden.mockRestore()
  vi.unstubAllGlobals()

  expect(playSound).not.toHaveBeenCalled()
  expect(shown).toHaveBeenCalledWith(
    texts.title,
    expect.objectContaining({ tag: 'study-timer', requireInteraction: false, vibrate: [250, 150, 250] }),
  )
})
