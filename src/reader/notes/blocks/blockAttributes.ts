import type { ReactNodeViewProps } from '@tiptap/react'
import { z } from 'zod'
import { defaultSketchRatio, type NoteBlockKind } from '../store/studyNote'

const text = z.string().default('')
const amount = z.number().default(0)
const stored = { assetId: text, caption: text }
const scale = z.number().default(1)

const strokeSchema = z.object({
  color: z.string(),
  size: z.number(),
  points: z.array(z.tuple([z.number(), z.number(), z.number()])),
})

/** The attributes of each block, with their defaults. `scale` is the block's share of the text column's width. */
export const blockSchemas = {
  // A picture without a scale has its natural size.
  image: z.object({ ...stored, width: amount, height: amount, scale: z.number().nullable().default(null) }),
  video: z.object({ ...stored, scale }),
  audio: z.object({ ...stored, durationMs: amount, peaks: z.array(z.number()).default([]), scale }),
  file: z.object({ ...stored, name: text, size: amount, mime: text, scale }),
  sketch: z.object({ strokes: z.array(strokeSchema).default([]), ratio: z.number().default(defaultSketchRatio) }),
} satisfies Record<NoteBlockKind, z.ZodType>

export type BlockAttributes<Kind extends NoteBlockKind> = z.output<(typeof blockSchemas)[Kind]>

export type BlockViewProps = Pick<
  ReactNodeViewProps,
  'editor' | 'node' | 'getPos' | 'selected' | 'updateAttributes' | 'deleteNode'
>
