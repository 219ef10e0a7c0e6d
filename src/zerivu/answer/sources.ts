import { z } from 'zod'
import {
  lenientFlag,
  lenientItems,
  lenientNumberOrNull,
  lenientText,
  lenientTextOrNull,
} from '@/core/records/lenientFields'

const sourceSchema = z.object({
  id: z.string(),
  /** "book", "handout", "video", or one that this version doesn't know. */
  kind: lenientText,
  title: lenientText,
  /** The printed page number. */
  page: lenientNumberOrNull,
  /** Where the passage begins in a video. */
  startMs: lenientNumberOrNull,
  resourceId: lenientTextOrNull,
  /** The page of the file. */
  filePage: lenientNumberOrNull,
})

/** A place that an answer was taken from. */
export type SourceItem = z.infer<typeof sourceSchema>

const otherBookSchema = z.object({ title: z.string(), higherGrade: lenientFlag })
export type OtherBook = z.infer<typeof otherBookSchema>

const partSchema = z.object({
  items: lenientItems(sourceSchema),
  otherBook: otherBookSchema.nullable().catch(null),
  grounding: lenientTextOrNull,
  ungrounded: lenientFlag,
})

/** Reads the sources that came with an answer. Entries without an id are dropped. */
export const parseSources = (data: unknown) => partSchema.safeParse(data).data ?? null
