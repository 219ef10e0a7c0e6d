import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { onAppPause, onAppResume } from '@/core/android/appLifecycle'
import { trackEvent } from '@/core/telemetry/telemetry'
import { readWidgetStatus, requestWidgetPin, type WidgetStatus } from '../homeWidget'

/**
 * pin: the launcher can add the widget. waiting: its dialog was asked for. retry: no widget came. manual: the student has
 * to add it by hand. added: it is there.
 */
export type WidgetOfferStep = 'pin' | 'waiting' | 'retry' | 'manual' | 'added'

const pollMs = 1500
/** The launcher's dialog normally covers the app before this, which stops the wait. */
const dialogPatienceMs = 4000
/** The launcher reports the new widget a moment after the app has come back. */
const resumeSettleMs = 900

/** Leads the student from the invitation to the widget on the phone's home screen. */
export function useWidgetPinFlow(source: 'offer' | 'profile', onAdded: () => void) {
  const [open, setOpen] = useState(false)
  const [step, setStep] = useState<WidgetOfferStep>('pin')
  const patience = useRef<ReturnType<typeof setTimeout>>(undefined)
  const track = (what: string) => trackEvent(`widget_${source}_${what}`)

  const receive = useEffectEvent((status: WidgetStatus | null, isAfterResume: boolean) => {
    if (step === 'added') return
    if (status?.installed) {
      setStep('added')
      track('added')
      onAdded()
    } else if (isAfterResume && step === 'waiting') setStep('retry')
  })

  useEffect(() => {
    if (!open) return
    let isOver = false
    const check = async (isAfterResume: boolean) => {
      const status = await readWidgetStatus()
      if (isOver) return
      // Two checks may be under way at once, and only one may report the widget.
      isOver = status?.installed ?? false
      receive(status, isAfterResume)
    }
    const poll = setInterval(() => void check(false), pollMs)
    let settling: ReturnType<typeof setTimeout>
    const stopResume = onAppResume(() => {
      clearTimeout(settling)
      settling = setTimeout(() => void check(true), resumeSettleMs)
    })
    const stopPause = onAppPause(() => clearTimeout(patience.current))
    return () => {
      isOver = true
      clearInterval(poll)
      clearTimeout(settling)
      clearTimeout(patience.current)
      stopResume()
      stopPause()
    }
  }, [open])

  return {
    open,
    step,
    show({ installed, canPin }: WidgetStatus) {
      const first = installed ? 'added' : canPin ? 'pin' : 'manual'
      setStep(first)
      setOpen(true)
      track(`shown_${first}`)
    },
    async add() {
      track('add')
      setStep('waiting')
      clearTimeout(patience.current)
      // The wait starts before the request, because the dialog may cover the app before the request is answered.
      patience.current = setTimeout(() => setStep(now => (now === 'waiting' ? 'retry' : now)), dialogPatienceMs)
      if (await requestWidgetPin()) return
      clearTimeout(patience.current)
      track('pin_refused')
      setStep(now => (now === 'added' ? now : 'manual'))
    },
    /** Returns true if the student closed the sheet without having added the widget. */
    close() {
      setOpen(false)
      if (step === 'added') return false
      track('close')
      return true
    },
  }
}
