/*
 * Asks the student in the app's own words before the system's question appears, in one or two
 * steps. The outer component holds the step and counts the ask, while the inner one runs the
 * requests and reports back through callbacks. A yes at the focus moment may lead on to the exact
 * alarm step; other outcomes end in onDone. Dismissing the sheet also ends in onDone, after an
 * event that is sent only on the first step.
 */
import { memo, useEffect, useRef, useState } from 'react'
import { setTelemetryTag, trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { type NotifyAskMoment, notifyAskArtMoments } from '@/ui/device/notifyAsk'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { requestExactAlarmAccess } from '../../data/timer/nativeTimer'
import { needsExactAlarmAccess, noteNotifyAsk, notifyAskTexts } from '../../shared/notifications'
import { NotifyPreviewCard } from './NotifyPreviewCard'
import { requestNotificationPermission } from './requestNotificationPermission'

interface NotifyAskSheetProps {
  open: boolean
  moment: NotifyAskMoment
  /** The student is through with it, whatever the answer. */
  onDone: () => void
}

/** Says what notices are good for at this moment, then lets the system ask. */
export function NotifyAskSheet({ open, moment, onDone }: NotifyAskSheetProps) {
  // Null stands for a closed sheet, so closing is seen as a change of moment.
  useCountedAsk(open ? moment : null)
  /** Android's leave to ring on time is asked for after the notices. */
  const [isExactStep, setIsExactStep] = useState(false)
  // The last seen value of open is compared while rendering, so a reopened sheet is back at the
  // first step before anything is painted. An effect would show the old step for a moment.
  const [wasOpen, setWasOpen] = useState(open)
  if (wasOpen !== open) {
    setWasOpen(open)
    if (open) setIsExactStep(false)
  }

  function leave() {
    // On the second step the notices are already granted, so leaving there doesn't count as
    // putting them off.
    if (!isExactStep) trackEvent('alert_permission_later')
    onDone()
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => !next && leave()} title="خبرت کنیم؟" layer={140}>
      <Question
        open={open}
        moment={moment}
        isExactStep={isExactStep}
        onExactStep={() => setIsExactStep(true)}
        onDone={onDone}
        onLeave={leave}
      />
    </StudyDrawer>
  )
}

/**
 * Counts an ask once for each opening. Going from focus to null and back to focus counts two,
 * while a rerun of the effect with the same moment counts none.
 */
function useCountedAsk(moment: NotifyAskMoment | null) {
  const counted = useRef<NotifyAskMoment | null>(null)
  useEffect(() => {
    // Effects run again when a covered page comes back; the student was asked once.
    if (counted.current === moment) return
    // Null is stored as well; otherwise reopening at the same moment would look like a rerun and
    // go uncounted.
    counted.current = moment
    if (!moment) return
    setTelemetryTag('notify_ask', moment)
    trackEvent('alert_permission_asked')
    trackEvent(`alert_permission_asked_${moment}`)
    noteNotifyAsk()
  }, [moment])
}

const exactTexts = {
  heading: 'یه قدم دیگه: زنگ سرِ وقت',
  body: 'اندروید برای اینکه زنگ پایان دور دقیق سر وقتش بخوره یه اجازهٔ جدا می‌خواد. توی صفحه‌ای که باز می‌شه «ولمور» رو روشن کن و برگرد. بدونش هم تایمر کار می‌کنه، فقط زنگ ممکنه چند ثانیه دیر بشه.',
}

interface QuestionProps extends NotifyAskSheetProps {
  isExactStep: boolean
  onExactStep: () => void
  onLeave: () => void
}

// While the sheet closes it keeps what it showed.
const Question = memo(
  function Question({ moment, isExactStep, onExactStep, onDone, onLeave }: QuestionProps) {
    const [isBusy, setIsBusy] = useState(false)

    // A failed request is taken as a refusal, so the student still gets out of the sheet. The
    // button stays busy through both awaits, which keeps a second tap from asking again.
    async function askForNotices() {
      setIsBusy(true)
      const permission = await requestNotificationPermission().catch(() => 'denied')
      // The checks run from left to right, so the phone is asked about exact alarms only after a
      // grant at the focus moment.
      const needsExactStep = permission === 'granted' && moment === 'focus' && (await needsExactAlarmAccess())
      setIsBusy(false)
      if (needsExactStep) onExactStep()
      else onDone()
    }

    // The sheet is done once the request resolves; whether access was really given isn't looked at
    // here.
    async function openExactAlarms() {
      await requestExactAlarmAccess()
      onDone()
    }

    // The exact step has one text whatever the moment, so it goes before the lookup by moment.
    const { heading, body } = isExactStep ? exactTexts : notifyAskTexts[moment]
    return (
      <div className="flex min-h-0 flex-col items-center overflow-y-auto px-5 pt-4 pb-5 text-center">
        {!isExactStep && notifyAskArtMoments.includes(moment) ? (
          <NotifyPreviewCard />
        ) : (
          <span className="grid size-14 shrink-0 place-items-center rounded-vm-lg bg-grad-brand text-on-brand shadow-vm-brand">
            <Icon name={isExactStep ? 'clock' : 'bell'} size={26} />
          </span>
        )}
        <h2 className="mt-5 font-black text-[19px] text-ink leading-snug">{heading}</h2>
        <p className="mt-2 mb-5 text-[13.5px] text-mut leading-relaxed">{body}</p>
        <Button size="lg" block loading={isBusy} onClick={isExactStep ? openExactAlarms : askForNotices}>
          {isExactStep ? 'باز کن' : 'آره، خبرم کن'}
        </Button>
        <Button variant="ghost" block onClick={onLeave} className="mt-1.5">
          {isExactStep ? 'لازم نیست' : 'الان نه'}
        </Button>
      </div>
    )
  },
  (_, next) => !next.open,
)
