import { hourMs } from '@/core/time/durations'
import { type Podcast, podcastSchema } from './podcastRecords'

/** A podcast for tests, which is ready unless they say otherwise. */
export const testPodcast = (fields: Partial<Podcast> = {}): Podcast =>
  podcastSchema.parse({
    id: 'a',
    book_id: 1101,
    topic: 'چشم',
    title: 'چرا شب خاکستریه؟',
    status: 'ready',
    duration_ms: 60_000,
    audio_url: 'http://server/a?signed=1',
    audio_expires_at: new Date(Date.now() + hourMs).toISOString(),
    lines: [0, 5000].map(start_ms => ({ speaker: 'host1', name: 'ترانه', text: `از ${start_ms}`, start_ms })),
    created_at: new Date().toISOString(),
    ...fields,
  })
