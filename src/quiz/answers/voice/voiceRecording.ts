import { startRecording } from '@/reader/notes/voice/recording'

export const longestAnswerSeconds = 15

/** Whether this device can record an answer at all. */
export const canRecordVoice = () => 'MediaRecorder' in window && Boolean(navigator.mediaDevices?.getUserMedia)

interface VoiceRecordingOptions {
  onSeconds: (seconds: number) => void
  /** Is also called when the longest answer is reached. */
  onStopped: (recording: Blob) => void
  /** Ends the recording without handing it over, also while the student is still being asked for the microphone. */
  signal: AbortSignal
}

/** Opens the microphone and records. Throws without permission. Returns the function that stops. */
export async function startVoiceRecording({ onSeconds, onStopped, signal }: VoiceRecordingOptions) {
  const microphone = await navigator.mediaDevices.getUserMedia({
    audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true },
  })
  const release = () => {
    for (const track of microphone.getTracks()) track.stop()
  }
  try {
    signal.throwIfAborted()
    const recording = startRecording(microphone, {
      onTick(elapsedMs) {
        onSeconds(Math.floor(elapsedMs / 1000))
        if (elapsedMs >= 1000 * longestAnswerSeconds) recording.stop()
      },
      onStopped(sound) {
        release()
        onStopped(sound)
      },
    })
    signal.addEventListener('abort', () => {
      recording.discard()
      release()
    })
    return recording.stop
  } catch (error) {
    release()
    throw error
  }
}
