import { type MouseEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { postVoiceAnswer } from '../../quizApi'
import { encodeWavBase64 } from './encodeWav'
import { canRecordVoice, longestAnswerSeconds, startVoiceRecording } from './voiceRecording'

interface VoiceAnswerButtonProps {
  /** Tells the server what kind of answer to listen for. */
  kind: string
  question: string
  disabled: boolean
  onText: (text: string) => void
  /** Gets a message for the student, or null to take it away. */
  onProblem: (problem: string | null) => void
  /** Gets true while she speaks, and until what she has said is written down. */
  onBusy: (isBusy: boolean) => void
}

type Phase = 'idle' | 'opening' | 'recording' | 'reading'

/** Writes down what the student says. It isn't there on a device that can't record. */
export function VoiceAnswerButton({ kind, question, disabled, onText, onProblem, onBusy }: VoiceAnswerButtonProps) {
  const [phase, setPhase] = useState<Phase>('idle')
  const [seconds, setSeconds] = useState(0)
  const stop = useRef<() => void>(null)
  const visit = useRef<AbortController>(null)
  const isRecording = phase === 'recording'
  const isBusy = isRecording || phase === 'reading'
  const isStrayTap = useStrayTap(isRecording)
  useEffect(() => {
    const current = new AbortController()
    visit.current = current
    return () => {
      current.abort()
      // A covered page stops its effects too, and is shown again later.
      setPhase('idle')
    }
  }, [])
  useLayoutEffect(() => onBusy(isBusy), [isBusy, onBusy])
  if (!canRecordVoice()) return null

  async function record(signal: AbortSignal) {
    onProblem(null)
    setSeconds(0)
    setPhase('opening')
    const read = (recording: Blob) => void listen(recording, signal)
    try {
      stop.current = await startVoiceRecording({ onSeconds: setSeconds, onStopped: read, signal })
      setPhase('recording')
    } catch {
      if (signal.aborted) return
      setPhase('idle')
      onProblem('اجازهٔ میکروفون رو بده تا بتونی جواب رو بگی.')
    }
  }

  async function listen(recording: Blob, signal: AbortSignal) {
    setPhase('reading')
    const problem = await write(recording, signal).catch(() => 'صدات خونده نشد؛ دوباره امتحان کن یا بنویسش.')
    if (signal.aborted) return
    if (problem) onProblem(problem)
    setPhase('idle')
  }

  /** Returns what went wrong, or null. */
  async function write(recording: Blob, signal: AbortSignal) {
    const audio = recording.size ? await encodeWavBase64(recording) : null
    if (!audio) return 'صدایی نشنیدم؛ دوباره بگو.'
    const text = await postVoiceAnswer(audio, kind, question)
    if (!text) return 'جوابی نشنیدم؛ دوباره و واضح‌تر بگو.'
    if (!signal.aborted) {
      trackEvent('ai_answer_voice')
      onText(text)
    }
    return null
  }

  function press(event: MouseEvent) {
    if (!isRecording) visit.current && void record(visit.current.signal)
    else if (!isStrayTap(event, 'final')) stop.current?.()
  }

  return (
    <button
      type="button"
      data-phase={phase === 'opening' ? 'idle' : phase}
      aria-label={isRecording ? 'تموم شد' : 'جواب رو بگو'}
      title={isRecording ? `تا ${toPersianDigits(longestAnswerSeconds)} ثانیه` : 'جواب رو بگو'}
      aria-busy={phase === 'reading' || undefined}
      disabled={disabled || phase === 'reading' || phase === 'opening'}
      // The text field keeps the focus, and with it the keyboard.
      onPointerDown={event => event.preventDefault()}
      onClick={press}
      className={mergeClassNames(
        'press-92 relative grid size-9 shrink-0 place-items-center rounded-full after:absolute after:-inset-1 disabled:opacity-50',
        isRecording ? 'bg-danger text-bg' : 'bg-raised text-ink inset-ring inset-ring-line-strong hover:bg-hover',
      )}
    >
      {phase === 'reading' ? (
        <Spinner size={14} />
      ) : isRecording ? (
        <span className="label-middle font-extrabold text-[13px] leading-none">{toPersianDigits(seconds)}</span>
      ) : (
        <Icon name="mic" size={17} />
      )}
    </button>
  )
}
