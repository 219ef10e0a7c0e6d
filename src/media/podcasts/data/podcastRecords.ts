import { z } from 'zod'
import { numberOrNull, numberOrZero, off, on, text, textOrEmpty, textOrNull, texts } from '@/core/records/fields'

export const podcastStyleSchema = z.enum(['explain', 'summary', 'review', 'qa']).catch('explain')

const lineSchema = z.object({
  speaker: z.enum(['host1', 'host2']),
  name: text,
  text,
  /** Where the line begins in the sound. */
  start_ms: numberOrNull,
})
export type PodcastLine = z.infer<typeof lineSchema>
export type PodcastHost = PodcastLine['speaker']

/** A podcast that the server makes for one student from a part of a book. */
export const podcastSchema = z.object({
  id: text,
  /** The book's id in the catalogue. */
  book_id: z.number(),
  /** What the student asked for. It stands in for the title until there is one. */
  topic: text,
  style: podcastStyleSchema,
  style_label: textOrEmpty,
  status: z.enum(['queued', 'writing', 'voicing', 'ready', 'failed']),
  /** How far the current status is, from 0 to 1. */
  progress: numberOrZero,
  title: textOrNull,
  chapter_id: textOrNull,
  chapter_label: textOrNull,
  goftar_id: textOrNull,
  goftar_label: textOrNull,
  /** The length that was asked for. */
  target_seconds: z.number().default(30),
  music: off,
  duration_ms: numberOrNull,
  /** The heights of the bars, in percent. */
  waveform: z.array(z.number()).default([]),
  /** A link that ends at `audio_expires_at`. */
  audio_url: textOrNull,
  audio_expires_at: textOrNull,
  lines: z.array(lineSchema).default([]),
  notes: z
    .object({
      points: texts,
      question: textOrEmpty,
      answer: textOrEmpty,
    })
    .nullable()
    .default(null),
  sources: z.array(z.object({ page_printed: z.number(), resource_id: textOrNull })).default([]),
  hosts: z.record(z.string(), z.string()).default({}),
  error: textOrNull,
  retryable: on,
  /** What it cost, in velmor. */
  charged: numberOrZero,
  created_at: text,
  finished_at: textOrNull,
})
export type Podcast = z.infer<typeof podcastSchema>

export const podcastTitle = ({ title, topic }: Pick<Podcast, 'title' | 'topic'>) => title || topic

const createReplySchema = z.object({
  status: z.enum(['created', 'velmor_out']),
  podcast: podcastSchema.nullish(),
  needed: z.number().nullish(),
  wallet: z.looseObject({}).nullish(),
})

type PodcastCreateResult =
  | { status: 'created'; podcast: Podcast }
  /** The wallet is passed on as it came, to the card that asks for velmor. */
  | { status: 'velmor_out'; needed: number; wallet: object }

/** Throws for a reply that says "created" without the podcast: nobody could tell what became of the charge. */
export function readCreateResult(reply: unknown): PodcastCreateResult {
  const { status, podcast, needed, wallet } = createReplySchema.parse(reply)
  if (status === 'velmor_out') return { status, needed: needed ?? 0, wallet: wallet ?? {} }
  if (!podcast) throw new Error('The server made a podcast and did not send it')
  return { status, podcast }
}
