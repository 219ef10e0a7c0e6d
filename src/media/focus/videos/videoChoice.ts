import { z } from 'zod'
import { create } from 'zustand'
import { readStored, writeStored } from '@/core/storage/localStore'

const storageKey = 'velmor.focus-video:v1'

const choiceSchema = z.object({
  /** Null for the aurora. */
  videoId: z.string().nullable().catch(null),
  /** The student has been shown the backdrops, or has chosen one. */
  asked: z.boolean().catch(false),
})
type FocusVideoChoice = z.infer<typeof choiceSchema>

function readChoice(): FocusVideoChoice {
  const { videoId, asked } = readStored(storageKey, choiceSchema) ?? { videoId: null, asked: false }
  return { videoId, asked: asked || videoId !== null }
}

/** The backdrop that the student has chosen on this device. */
export const useFocusVideoChoice = create(readChoice)

function change(choice: Partial<FocusVideoChoice>) {
  useFocusVideoChoice.setState(choice)
  writeStored(storageKey, useFocusVideoChoice.getState())
}

/** Chooses a video, or the aurora with null. */
export const chooseFocusVideo = (videoId: string | null) => change({ videoId, asked: true })

export const markFocusVideoAsked = () => change({ asked: true })
