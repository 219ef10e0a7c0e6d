/*
 * Lets the student hide another person at once, or report them after choosing a reason.
 * `HideOrReport` owns both mutations and switches between a row of two buttons and `ReportForm`,
 * which only passes the chosen reason back up. Both calls go through `tell`, which turns the
 * outcome into a toast, while closing the card is left to the success callback of the mutation. A
 * failure leaves the card as it was, so the same button can be pressed again.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { useReducedMotion } from '@/ui/env/signals'
import { Card } from '@/ui/surfaces/Card'
import { showToast } from '@/ui/toast/toast'
import {
  hideRoomPerson,
  type RoomReportReason,
  reportRoomPerson,
  roomReportReasons,
  useRoomMutation,
} from '../data/roomQueries'

interface HideOrReportProps {
  presenceId: string
  name: string
  /** Closes the card. */
  onDone: () => void
}

/** The foot of another person's card. Whoever is hidden or reported disappears from the student's room. */
export function HideOrReport({ presenceId, name, onDone }: HideOrReportProps) {
  const [isReporting, setIsReporting] = useState(false)
  const hide = useRoomMutation(hideRoomPerson, 'crowd_card_hide')
  const report = useRoomMutation(reportRoomPerson, 'crowd_card_report')
  // Either request in flight disables the buttons of both views, cancelling included, so hiding
  // and reporting can't overlap from this card.
  const isBusy = hide.isPending || report.isPending
  // The student is told even if the card was closed before the answer came. `onDone` isn't called then, since another
  // card may be open.
  const tell = (call: Promise<unknown>, text: string) =>
    call.then(
      () => showToast.success(text),
      () => showToast.error('ذخیره نشد؛ دوباره امتحان کن.'),
    )
  // Success is handled in two places on purpose. A callback passed with the call is dropped once
  // the component has unmounted, so `onDone` can't close a card opened later; the promise settles
  // regardless, so `tell` still shows its toast.
  const sendHide = () => tell(hide.mutateAsync(presenceId, { onSuccess: onDone }), `${name} دیگه تو اتاقت نیست`)
  const sendReport = (reason: RoomReportReason) =>
    tell(report.mutateAsync({ presence_id: presenceId, reason }, { onSuccess: onDone }), 'گزارشت رسید؛ ممنون که گفتی.')

  if (!isReporting) {
    return (
      <div className="flex items-center justify-center gap-1 text-faint">
        <Button isFinal variant="ghost" size="sm" disabled={isBusy} onClick={sendHide}>
          پنهانش کن
        </Button>
        <span aria-hidden>•</span>
        <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setIsReporting(true)}>
          گزارش
        </Button>
      </div>
    )
  }
  // Cancelling unmounts the form, so opening it again moves the focus and scrolls once more.
  return <ReportForm name={name} isBusy={isBusy} onReport={sendReport} onCancel={() => setIsReporting(false)} />
}

interface ReportFormProps {
  name: string
  isBusy: boolean
  onReport: (reason: RoomReportReason) => void
  onCancel: () => void
}

function ReportForm({ name, isBusy, onReport, onCancel }: ReportFormProps) {
  const form = useRef<HTMLDivElement>(null)
  const still = useReducedMotion()
  // It opens below the edge of the screen, and the button that had the focus is gone.
  const show = useEffectEvent(() => {
    // Focusing would by itself scroll the form into view abruptly. That is suppressed so that the
    // next line alone decides how the page moves. The card's `tabIndex` of -1 is what lets a
    // script focus it.
    form.current?.focus({ preventScroll: true })
    // `nearest` scrolls no further than needed, and not at all if the form already fits on the
    // screen.
    form.current?.scrollIntoView({ block: 'nearest', behavior: still ? 'instant' : 'smooth' })
  })
  // Runs once, on mounting. As an effect event, `show` reads the current motion preference without
  // being a dependency, so a change of that preference doesn't pull the focus back to the form.
  useEffect(() => show(), [])
  return (
    <Card ref={form} tabIndex={-1} tone="raised" role="group" aria-label="گزارش" className="flex flex-col gap-2">
      <h3 className="font-black text-[15px] text-ink">چرا گزارشش می‌کنی؟</h3>
      <p className="mb-1 text-pretty text-[12px] text-mut leading-relaxed">
        به تیم ولمور می‌رسه و از همین الان {name} رو تو اتاقت نمی‌بینی.
      </p>
      {(Object.keys(roomReportReasons) as RoomReportReason[]).map(reason => (
        <Button key={reason} isFinal variant="secondary" block disabled={isBusy} onClick={() => onReport(reason)}>
          {roomReportReasons[reason]}
        </Button>
      ))}
      <Button variant="ghost" size="sm" className="self-center" disabled={isBusy} onClick={onCancel}>
        بی‌خیال
      </Button>
    </Card>
  )
}
