import { toPersianDigits, twoDigits } from '@/core/format/persian'
import { clockTimeText } from '@/core/format/times'
import { splitSeconds } from '@/core/time/durations'
import type { TimerMode } from '../records/preferences'
import type { TimerState } from '../records/timer'
import { useStudyStore } from '../store/studyStore'
import { isStopwatchFocus, timerElapsedSeconds, timerRemainingSeconds } from '../timer/timerEngine'

// In a phone's browser, a silent notification shows the timer, so that the student can follow it outside the app.

/** Formats a duration as in ۴:۰۵, or as in ۱:۰۴:۰۵ if it is an hour or more. */
function formatTimerSpan(span: number) {
  const { hours, minutes, seconds } = splitSeconds(span)
  return toPersianDigits(`${hours ? `${hours}:${twoDigits(minutes)}` : minutes}:${twoDigits(seconds)}`)
}

const focusNames: Record<TimerMode, string> = { pomodoro: 'تمرکز', countdown: 'تایمر', stopwatch: 'کرنومتر' }
const breakNames = { short: 'استراحت کوتاه', long: 'استراحت بلند' }

export function ongoingNoticeText(timer: TimerState, label: string | null, now = Date.now()) {
  if (timer.status === 'idle') return null
  const isFocus = timer.phase === 'focus'
  const name = timer.phase === 'focus' ? focusNames[timer.mode] : breakNames[timer.phase]
  const line = isFocus ? label || 'مطالعهٔ آزاد' : 'یه نفس تازه کن؛ تا آخرش از جات بلند شو.'
  const elapsedSeconds = timerElapsedSeconds(timer, now)
  const remainingSeconds = timerRemainingSeconds(timer, now)

  if (timer.status === 'paused') {
    const time = isStopwatchFocus(timer)
      ? `${formatTimerSpan(elapsedSeconds)} گذشته`
      : `${formatTimerSpan(remainingSeconds)} مونده`
    return { title: `${name} — مکث`, body: `${time} • ${line}` }
  }
  if (isStopwatchFocus(timer))
    return { title: `${name} • از ${clockTimeText(now - 1000 * elapsedSeconds)}`, body: line }
  const end = timer.endsAt ? Date.parse(timer.endsAt) : now + 1000 * remainingSeconds
  return { title: `${name} • تا ${clockTimeText(end)}`, body: line }
}

const tag = 'study-timer'
/**
 * Timer alerts use the same tag as the ongoing notification, so each replaces the other. While the page is hidden, an
 * alert that is younger than this is not replaced, so that the student does not miss it.
 */
const alertStaysMs = 600_000

let shownText: string | null = null

/** Shows, updates or closes the notification to match the timer. It never rejects. */
export async function refreshOngoingNotice() {
  try {
    const worker = await navigator.serviceWorker?.getRegistration('/')
    if (worker) await updateNotice(worker)
  } catch {}
}

async function updateNotice(worker: ServiceWorkerRegistration) {
  const { timer, preferences, tasks } = useStudyStore.getState()
  const task = tasks.find(({ id }) => id === timer.taskId)
  const label = timer.topicLabel || timer.bookLabel || task?.title || null
  const listed = await worker.getNotifications({ tag }).catch(() => [])
  const ofType = (type: string) => listed.filter(({ data }) => data?.type === type)
  const close = (notices: Notification[]) => {
    for (const notice of notices) notice.close()
  }

  const isWanted = preferences.alert_ongoing && Notification.permission === 'granted'
  const content = isWanted ? ongoingNoticeText(timer, label) : null
  if (!document.hidden) close(ofType('timer'))
  if (!content) {
    close(ofType('ongoing'))
    shownText = null
    return
  }

  const text = `${content.title}\n${content.body}`
  const hasFreshAlert = ofType('timer').some(({ data }) => Date.now() - data.shownAt < alertStaysMs)
  if ((text === shownText && ofType('ongoing').length) || (document.hidden && hasFreshAlert)) return
  await worker.showNotification(content.title, {
    tag,
    body: content.body,
    silent: true,
    icon: '/logo/icon-192.png',
    badge: '/logo/badge-96.png',
    lang: 'fa',
    dir: 'rtl',
    data: { type: 'ongoing' },
  })
  shownText = text
}
