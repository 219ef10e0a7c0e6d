import { holdPageDuring } from '@/core/pageHold'
import { takeRecordingTurn } from '@/media/soundTurn'

const formats = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4', 'audio/ogg;codecs=opus']
const sliceMs = 1000
const tickMs = 200
const limitMs = 600_000

interface RecordingListeners {
  onTick: (elapsedMs: number) => void
  /** Is called about once a second with everything that was recorded so far. */
  onSlice?: (slices: Blob[], elapsedMs: number) => void
  /** Is also called when the time limit is reached or the system takes the microphone away. */
  onStopped: (recording: Blob, elapsedMs: number) => void
}

/** Throws if the device can't record. */
export function startRecording(stream: MediaStream, { onTick, onSlice, onStopped }: RecordingListeners) {
  const recorder = new MediaRecorder(stream, { mimeType: formats.find(type => MediaRecorder.isTypeSupported(type)) })
  const slices: Blob[] = []
  recorder.ondataavailable = ({ data }) => {
    if (data.size === 0) return
    slices.push(data)
    onSlice?.(slices, elapsedMs())
  }
  recorder.start(sliceMs)

  const startedAt = Date.now()
  let stoppedAt: number | undefined
  const elapsedMs = () => (stoppedAt ?? Date.now()) - startedAt
  const timer = setInterval(() => (elapsedMs() >= limitMs ? stop() : onTick(elapsedMs())), tickMs)

  function stop() {
    stoppedAt ??= Date.now()
    clearInterval(timer)
    if (recorder.state !== 'inactive') recorder.stop()
  }

  let end = () => {}
  const ended = new Promise<void>(resolve => {
    end = resolve
  })
  void holdPageDuring(ended).then(takeRecordingTurn())

  recorder.onstop = () => {
    stop()
    // Some browsers clear the recorder's type when it stops.
    onStopped(new Blob(slices, { type: recorder.mimeType || slices[0]?.type }), elapsedMs())
    end()
  }

  return {
    /** Resolves once the sound was handed over or discarded. */
    ended,
    stop,
    /** Stops without handing anything over. */
    discard() {
      recorder.onstop = null
      recorder.ondataavailable = null
      stop()
      end()
    },
  }
}
