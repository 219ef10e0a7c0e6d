import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { focusMoods } from '../tracks/trackRecords'

const settingsKey = 'velmor.focus-music:v1'

const settingsSchema = z.object({
  volume: z.number().min(0).max(1).catch(0.7),
  shuffle: z.boolean().catch(true),
  /** The music follows the study timer. */
  onlyWhileFocusing: z.boolean().catch(false),
  /** Decides what starts with the timer. */
  mood: z.enum(['all', ...focusMoods]).catch('all'),
  repeatOne: z.boolean().catch(false),
})

export type FocusMusicSettings = z.infer<typeof settingsSchema>

export const defaultMusicSettings: FocusMusicSettings = settingsSchema.parse({})

export const readMusicSettings = () => readStored(settingsKey, settingsSchema) ?? defaultMusicSettings

/** Stores the settings alone, whatever else the object holds. */
export const writeMusicSettings = (settings: FocusMusicSettings) =>
  writeStored(settingsKey, settingsSchema.parse(settings))
