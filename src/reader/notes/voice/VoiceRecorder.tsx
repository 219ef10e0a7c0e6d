/*
 * Shows the dock that records a voice note, from waiting for the microphone to handing over the
 * sound. `LiveWaveform` opens the microphone when it mounts, and its stream starts the recording
 * in `begin`. The finish button, the time limit and unmounting all end it the same way, through
 * `onStopped`. Cancelling discards the recording instead, so nothing is handed over. An error
 * replaces the whole dock with a message and a close button.
 */
import { useEffect, useRef, useState } from 'react'
import { minutesSecondsText } from '@/core/format/durations'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { VoiceRecording } from '../store/recordingSlices'
import { LiveWaveform } from './LiveWaveform'
import { type NoteRecording, startNoteRecording } from './noteRecording'

interface VoiceRecorderProps {
  noteId: string
  /** The promise resolves when the recording is over, after `onDone`. */
  onStarted: (ended: Promise<void>) => void
  /** Is also called when the recorder is unmounted while it records. */
  onDone: (recording: VoiceRecording) => void
  onCancel: () => void
}

const dockClasses =
  'shrink-0 border-line border-t bg-field px-4.5 py-3 motion-safe:animate-[fadeUp_240ms_var(--ease-out)]'

export function VoiceRecorder({ noteId, onStarted, onDone, onCancel }: VoiceRecorderProps) {
  // Kept in a ref so that the unmount cleanup, whose effect runs with no dependencies, still
  // reaches the current recording.
  const recording = useRef<NoteRecording>(null)
  const [isRecording, setIsRecording] = useState(false)
  const [elapsedMs, setElapsedMs] = useState(0)
  const [error, setError] = useState('')

  // The recorder reports its end some time after `stop` was called, which can be after the
  // unmount.
  const onStopped = useLatestCallback((recorded: VoiceRecording) => {
    // An empty sound is never passed on as a recording. The student sees a message instead.
    if (recorded.sound.size > 0) onDone(recorded)
    else setError('چیزی ضبط نشد. میکروفونو چک کن و دوباره بزن.')
  })

  function begin(stream: MediaStream) {
    // One recorder records at most once at a time, so a further stream is ignored.
    if (recording.current) return
    // A track may already have ended when the stream arrives, and there would be nothing to record
    // from it.
    if (!stream.getAudioTracks().some(track => track.readyState === 'live')) {
      return setError('میکروفون در دسترس نیست. دوباره امتحان کن.')
    }
    try {
      // This throws if the device can't record. The ref then stays null, and the catch below shows
      // the message.
      recording.current = startNoteRecording(stream, noteId, { onTick: setElapsedMs, onStopped })
      setIsRecording(true)
      onStarted(recording.current.ended)
    } catch {
      setError('ضبط صدا روی این گوشی کار نمی‌کنه.')
    }
  }

  useEffect(
    () => () => {
      // Stops rather than discards, so what was recorded still reaches `onDone`. After a cancel it
      // has no effect, because the recorder is already inactive.
      recording.current?.stop()
      recording.current = null
    },
    [],
  )

  function cancel() {
    // Comes before `onCancel`, which may unmount the recorder. Discarding removes the handlers, so
    // the stop in the cleanup has nothing left to hand over.
    recording.current?.discard()
    onCancel()
  }

  // Leaving out the waveform here unmounts it, which also closes the microphone.
  if (error) {
    return (
      <div className={mergeClassNames(dockClasses, 'flex items-center gap-3')}>
        <p role="alert" className="flex-1 text-[13px] text-danger">
          {error}
        </p>
        <Button size="sm" variant="secondary" onClick={onCancel}>
          بستن
        </Button>
      </div>
    )
  }
  return (
    <div data-base-ui-swipe-ignore className={dockClasses}>
      <div className="flex items-center gap-2 font-bold text-[13.5px]">
        <span
          className={mergeClassNames(
            'grid size-8 place-items-center rounded-full',
            isRecording
              ? 'bg-danger-quiet text-danger motion-safe:animate-[pulse_1.6s_ease-in-out_infinite]'
              : 'bg-hover text-faint',
          )}
        >
          <Icon name="mic" size={17} />
        </span>
        <span role="status" className="flex-1">
          {isRecording ? 'در حال ضبط' : 'آمادهٔ ضبط'}
        </span>
        <span role="timer" className="text-[15px] tabular-nums">
          {minutesSecondsText(Math.round(elapsedMs / 1000))}
        </span>
      </div>
      <LiveWaveform
        className="my-1 text-brand-mark"
        onStreamReady={begin}
        onError={() => setError('به میکروفون دسترسی نداریم. اجازهٔ ضبط رو بده.')}
      />
      <div className="flex gap-2">
        <Button variant="secondary" isFinal onClick={cancel}>
          انصراف
        </Button>
        <Button
          className="flex-1"
          disabled={!isRecording}
          icon={isRecording && <span className="size-3 rounded-[3px] bg-current" />}
          onClick={() => recording.current?.stop()}
        >
          {isRecording ? 'پایان و افزودن' : 'منتظر میکروفونیم…'}
        </Button>
      </div>
    </div>
  )
}
