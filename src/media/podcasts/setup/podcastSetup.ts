import { z } from 'zod'
import { joinParts } from '@/core/format/lines'
import type { BookVolume } from '@/core/nav/bookRecord'
import { lenientFlag, lenientText, lenientTextOrNull } from '@/core/records/lenientFields'
import { podcastStyleSchema } from '../data/podcastRecords'

const lengthSchema = z.object({ seconds: z.number(), cost: z.number() })

/** The tutor's offer to make a podcast, with what it understood from the student's message. */
export const podcastSetupSchema = z.object({
  topic: lenientText,
  style: podcastStyleSchema,
  chapterId: lenientTextOrNull,
  goftarId: lenientTextOrNull,
  /** The labels of the place, for a book whose topics are not at hand. */
  chapter: lenientTextOrNull,
  goftar: lenientTextOrNull,
  music: lenientFlag,
  seconds: z.number(),
  /** In velmor. */
  cost: z.number(),
  lengths: z.array(lengthSchema).catch([]),
  styles: z.array(z.object({ id: z.string(), label: z.string() })).catch([]),
  /** The choices that come from the student's message. */
  prefilled: z.array(z.string()).catch([]),
  /** The message itself. */
  question: lenientText,
})
export type PodcastSetup = z.infer<typeof podcastSetupSchema>

/** What the student can change of the offer. */
export const podcastChoicesSchema = z.object({
  topic: z.string(),
  place: z.object({ chapterId: z.string().nullable(), goftarId: z.string().nullable() }),
  style: z.string(),
  seconds: z.number(),
  music: z.boolean(),
})

export function choicesOf(setup: PodcastSetup): z.infer<typeof podcastChoicesSchema> {
  const { topic, chapterId, goftarId, style, seconds, music } = setup
  return { topic, place: { chapterId, goftarId }, style, seconds, music }
}

/** A chapter or a goftar of the tutor's current book. */
export interface SetupTopic {
  id: string
  label: string
  /** Null for a chapter. */
  parentId: string | null
  resourceId: string | null
  volume: string | null
}

export interface SetupPlace {
  chapterId: string | null
  goftarId: string | null
}

export const wholeBook: SetupPlace = { chapterId: null, goftarId: null }

/** The chapter picker needs no more of a volume than its name. */
const unknownFile = { pages: 0, printedPageStart: null, byteSize: null, versionId: null, memberBookId: null }

/** The book's volumes, if it has several. */
export function topicVolumes(topics: readonly SetupTopic[]): BookVolume[] {
  const volumes = new Map<string, BookVolume>()
  for (const { parentId, resourceId, volume } of topics) {
    if (parentId === null && resourceId && volume && !volumes.has(resourceId)) {
      volumes.set(resourceId, { resourceId, label: volume, title: volume, ...unknownFile })
    }
  }
  return volumes.size > 1 ? [...volumes.values()] : []
}

export function placeOfTopic(topics: readonly SetupTopic[], id: string | null): SetupPlace {
  const topic = topics.find(one => one.id === id)
  if (!topic) return wholeBook
  return topic.parentId ? { chapterId: topic.parentId, goftarId: topic.id } : { chapterId: topic.id, goftarId: null }
}

/** Returns the two lines that name the chosen place, or null if none is chosen. */
export function placeLines(setup: PodcastSetup, topics: readonly SetupTopic[], { chapterId, goftarId }: SetupPlace) {
  if (chapterId === null && goftarId === null) return null
  const goftar = topics.find(({ id }) => id === goftarId)
  const chapter = topics.find(({ id }) => id === chapterId)
  if (goftar || chapter) {
    const volume = topicVolumes(topics).length > 0 && chapter?.volume
    return {
      title: goftar?.label ?? chapter?.label ?? '',
      line: joinParts([volume, goftar && chapter?.label], ' › '),
    }
  }
  return { title: setup.goftar ?? setup.chapter ?? '', line: (setup.goftar && setup.chapter) || '' }
}
