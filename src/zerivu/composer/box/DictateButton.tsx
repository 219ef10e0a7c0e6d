/*
 * Turns speech into text for the composer with one button that starts and stops listening. The
 * transcript goes straight from the dictation hook to the caller, and the pulse, label and colour
 * follow the hook's `listening` state.
 */
import type { MouseEvent } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { BoxButton } from './BoxButton'
import { useDictation } from './useDictation'

interface DictateButtonProps {
  onTranscript: (transcript: string) => void
  disabled: boolean
  /** Whether its use is reported. */
  tracked: boolean
}

/** Shown only where the browser can recognise speech. */
export function DictateButton({ onTranscript, disabled, tracked }: DictateButtonProps) {
  const { supported, listening, start, stop } = useDictation(onTranscript)
  const isStrayTap = useStrayTap(listening)
  // This return has to stay below the hooks, which must run in the same order on every render.
  if (!supported) return null
  const press = (event: MouseEvent) => {
    // A stray tap is dropped first, so it neither starts nor stops anything. Use is reported only
    // on a start, not on a stop.
    if (isStrayTap(event)) return
    if (listening) return stop()
    if (tracked) trackEvent('ai_mic')
    start()
  }
  return (
    <span className="relative grid">
      {listening && (
        <span className="absolute inset-0 animate-[haloPulse_1.4s_ease-out_infinite] rounded-full bg-danger/40" />
      )}
      <BoxButton
        icon="mic"
        label={listening ? 'توقف گفتن' : 'بگو، بنویسم'}
        disabled={disabled}
        onClick={press}
        className={listening ? 'relative bg-danger-quiet text-danger hover:bg-danger-quiet' : undefined}
      />
    </span>
  )
}
