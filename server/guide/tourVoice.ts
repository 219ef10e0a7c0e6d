import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { GuideTour, TourStepAudio } from '@/guides/guideRecords'

const folder = path.join(import.meta.dirname, 'voice')

/** What scripts/assets/tourVoice.ts has recorded, by the step's id. */
const recordings = new Map<string, Omit<TourStepAudio, 'src'>>(
  Object.entries(JSON.parse(readFileSync(path.join(folder, 'recordings.json'), 'utf8'))),
)

/** The tour that has a voice. The others are read. */
const voicedTour = 'profile'

/** Returns the tour's steps, each with its spoken text and the recording if there is one. */
export function withVoice({ id, steps }: GuideTour): GuideTour['steps'] {
  if (id !== voicedTour) return steps
  return steps.map(step => {
    const recording = recordings.get(step.id)
    return recording
      ? { ...step, voice: step.body, audio: { ...recording, src: `/api/v1/guides/voice/${step.id}` } }
      : step
  })
}

export const readVoice = (stepId: string) =>
  recordings.has(stepId) ? readFileSync(path.join(folder, `${stepId}.ogg`)) : null
