import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { Podcast } from '@/media/podcasts/data/podcastRecords'
import { blocksOf } from '../library/pageTexts'
import type { SampleBook } from '../library/sampleBooks'
import { searchTerms } from '../library/searchTerms'
import { subjectOf } from '../library/subject'
import { weightOf } from '../library/vocabulary'
import { findPassages } from '../zerivu/answers/places'

/** A podcast as scripts/assets/podcasts.ts has voiced it. */
export interface Episode extends Pick<Podcast, 'lines' | 'waveform'> {
  /** That of the lesson which it explains; an official one has a name of its own. */
  id: string
  title: string
  duration_ms: number
  notes: NonNullable<Podcast['notes']>
}

export const episodesFolder = path.join(import.meta.dirname, 'files')

const episodes: Episode[] = JSON.parse(readFileSync(path.join(episodesFolder, 'episodes.json'), 'utf8'))

export const findEpisode = (id: string) => episodes.find(episode => episode.id === id)

export const episodesOf = (book: SampleBook) =>
  episodes.filter(({ id }) => book.volumes.some(({ text }) => id.startsWith(`${text}-c`)))

interface Wish {
  topic: string
  chapterId: string | null
  goftarId: string | null
}

/**
 * Finds the episode nearest to what was asked: that of the chosen chapter, else one that speaks of the topic, from a chapter in
 * which the book does. Null if the book has none.
 */
export function nearestEpisode(book: SampleBook, { topic, chapterId, goftarId }: Wish): Episode | null {
  const own = episodesOf(book)
  const inChapter = (chapter: string | null) => own.find(({ id }) => chapter !== null && id.startsWith(`${chapter}-`))
  const chosen = own.find(({ id }) => id === goftarId) ?? inChapter(chapterId ?? goftarId?.replace(/-\d+$/, '') ?? null)
  if (chosen || !searchTerms(topic).length) return chosen ?? null
  const known = findPassages(book, topic, {}).filter(({ score }) => score >= 0.5)
  const [rarest = ''] = subjectOf(topic).toSorted((a, b) => weightOf(b) - weightOf(a))
  const speaksOfIt = ({ title, lines }: Episode) =>
    searchTerms([title, ...lines.map(({ text }) => text)].join(' ')).includes(rarest)
  return known.flatMap(({ place }) => inChapter(place.chapterId) ?? []).find(speaksOfIt) ?? null
}

/** The pages that an episode was written from. */
export function sourcesOf(book: SampleBook, episode: Episode): Podcast['sources'] {
  const places = blocksOf(book)
    .filter(({ kind, place }) => kind === 'text' && place.lessonId === episode.id)
    .map(({ place }) => ({ page_printed: place.page, resource_id: place.resourceId }))
  return [...new Map(places.map(place => [place.page_printed, place])).values()]
}
