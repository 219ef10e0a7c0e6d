import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { createIdleTimer, type TimerState } from '../records/timer'
import { ongoingNoticeText } from './ongoingNotice'

const now = Date.parse('2026-03-25T09:05:00+03:30')
const at = (minutes: number) => new Date(now + minuteMs * minutes).toISOString()
const running = { status: 'running', segmentStartedAt: at(-5), elapsedSeconds: 0 } as const

const cases: [Partial<TimerState>, string | null, string | undefined, string?][] = [
  [{}, null, undefined],
  [{ status: 'paused', elapsedSeconds: 746 }, 'زیست', 'تمرکز — مکث', '۱۲:۳۴ مونده • زیست'],
  [{ ...running, endsAt: at(20) }, null, 'تمرکز • تا ۰۹:۲۵', 'مطالعهٔ آزاد'],
  [
    { ...running, mode: 'stopwatch', durationSeconds: 14400, elapsedSeconds: 3600 },
    'زیست',
    'کرنومتر • از ۰۸:۰۰',
    'زیست',
  ],
  [
    { status: 'paused', mode: 'stopwatch', durationSeconds: 14400, elapsedSeconds: 3845 },
    'زیست',
    'کرنومتر — مکث',
    '۱:۰۴:۰۵ گذشته • زیست',
  ],
]

test.each(cases)('the notice of a timer: %o', (timer, label, title, body) => {
  const text = ongoingNoticeText({ ...createIdleTimer(), ...timer }, label, now)
  expect([text?.title, text?.body]).toEqual([title, body])
})
