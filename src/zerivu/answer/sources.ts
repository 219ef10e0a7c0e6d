import { z } from 'zod'

const text = z.string().catch('')
const number = z.number().nullable().catch(null)

const sourceSchema = z.object({
  id: z.string(),
  /** "book", "handout", "video", or one that this version doesn't know. */
  kind: text,
  title: text,
  /** The printed page number. */
  page: number,
  /** Where the passage begins in a video. */
  startMs: number,
  resourceId: z.string().nullable().catch(null),
  /** The page of the file. */
  filePage: number,
})

/** A place that an answer was taken from. */
export type SourceItem = z.infer<typeof sourceSchema>

const otherBookSchema = z.object({ title: z.string(), higherGrade: z.boolean().catch(false) })
export type OtherBook = z.infer<typeof otherBookSchema>

const partSchema = z.object({
  items: z
    .array(z.unknown())
    .catch([])
    .transform(items => items.flatMap(item => sourceSchema.safeParse(item).data ?? [])),
  otherBook: otherBookSchema.nullable().catch(null),
  grounding: z.string().nullable().catch(null),
  ungrounded: z.boolean().catch(false),
})

/** Reads the sources that came with an answer. Entries without an id are dropped. */
export const parseSources = (data: unknown) => partSchema.safeParse(data).data ?? null
