import type { ReactNodeViewProps } from '@tiptap/react'
import { z } from 'zod'
import { numberOrNull, numberOrZero, textOrEmpty } from '@/core/records/fields'
import { defaultSketchRatio, type NoteBlockKind } from '../store/studyNote'

const stored = { assetId: textOrEmpty, caption: textOrEmpty }
const scale = z.number().default(1)

const strokeSchema = z.object({
  color: z.string(),
  size: z.number(),
  points: z.array(z.tuple([z.number(), z.number(), z.number()])),
})

/** The attributes of each block, with their defaults. `scale` is the block's share of the text column's width. */
export const blockSchemas = {
  // A picture without a scale has its natural size.
  image: z.object({ ...stored, width: numberOrZero, height: numberOrZero, scale: numberOrNull }),
  video: z.object({ ...stored, scale }),
  audio: z.object({ ...stored, durationMs: numberOrZero, peaks: z.array(z.number()).default([]), scale }),
  file: z.object({ ...stored, name: textOrEmpty, size: numberOrZero, mime: textOrEmpty, scale }),
  sketch: z.object({ strokes: z.array(strokeSchema).default([]), ratio: z.number().default(defaultSketchRatio) }),
} satisfies Record<NoteBlockKind, z.ZodType>

export type BlockAttributes<Kind extends NoteBlockKind> = z.output<(typeof blockSchemas)[Kind]>

export type BlockViewProps = Pick<
  ReactNodeViewProps,
  'editor' | 'node' | 'getPos' | 'selected' | 'updateAttributes' | 'deleteNode'
>
