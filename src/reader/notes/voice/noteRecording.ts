import { claimRecording, createSliceKeeper, dropSlices, type VoiceRecording } from '../store/recordingSlices'
import { newAssetId } from '../store/studyNote'
import { startRecording } from './recording'

interface NoteRecordingListeners {
  onTick: (elapsedMs: number) => void
  onStopped: (recording: VoiceRecording) => void
}

export type NoteRecording = ReturnType<typeof startNoteRecording>

/** Records for a note, and meanwhile keeps on the device what there is of it. Throws if the device can't record. */
export function startNoteRecording(stream: MediaStream, noteId: string, { onTick, onStopped }: NoteRecordingListeners) {
  const key = { noteId, id: newAssetId() }
  const recording = startRecording(stream, {
    onTick,
    onSlice: createSliceKeeper(key),
    onStopped: (sound, elapsedMs) => onStopped({ ...key, sound, elapsedMs }),
  })
  void claimRecording(key)
  return {
    ...recording,
    discard() {
      recording.discard()
      void dropSlices(key)
    },
  }
}
