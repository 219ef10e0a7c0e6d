/*
 * Takes orders for podcasts, charges for them and reports how far they are. No job runs: the state
 * is worked out from the age of the current try at each request, so a failure is noticed only when
 * somebody asks. That is why the routes that list, read, retry and delete call refundFailed before
 * they do anything with a record. The records stay in `student.podcasts.made`, newest first, and
 * deleting one only marks it.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from 'hono'
import { z } from 'zod'
import type { Podcast } from '@/media/podcasts/data/podcastRecords'
import type { Routes } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { linksEnd } from '../core/signedLinks'
import type { Account } from '../core/state'
import { walletOf } from '../economy/wallet'
import { findBook } from '../library/catalog'
import { findSampleBook, type SampleBook, sampleBooks } from '../library/sampleBooks'
import { episodeLinks } from './episodeFiles'
import { findEpisode, nearestEpisode, sourcesOf } from './episodes'
import { makingSeconds, progressAt } from './making'
import { podcastPrice, styleLabels } from './offers'

/** An order for a podcast, as the server keeps it. */
export interface KeptPodcast {
  id: string
  /**
   * Chosen by the client. An order sent again with the same one gets the record that is already
   * there.
   */
  request_id: string
  book_id: number
  topic: string
  style: string
  music: boolean
  seconds: number
  /** The episode that it will be; null for one that can't be made. */
  episode: string | null
  /** It fails this time, and can be made again. */
  unlucky: boolean
  /** Counts the tries. Each is charged by itself. */
  attempt: number
  /**
   * What the latest try cost, and so what a refund gives back.
   */
  charged: number
  /**
   * Keeps a try from being paid back twice. A retry sets it to false again.
   */
  refunded: boolean
  /**
   * The start of the current try. A retry moves it, and `created_at` in the answer moves with it.
   */
  started_at: number
  /**
   * The record stays, so that its order, sent again, is refused and not charged as a new one.
   */
  deleted: boolean
}

/**
 * The topic is trimmed before its length is checked, and may be empty if a chapter or a lesson is
 * given. Without `seconds` the order becomes one of 30.
 */
const orderSchema = z.object({
  book_id: z.int().nullable().default(null),
  topic: z.string().trim().max(300),
  style: z.string().default('explain'),
  chapter_id: z.string().nullable().default(null),
  goftar_id: z.string().nullable().default(null),
  music: z.boolean().default(false),
  seconds: z.number().positive().nullable().default(null),
  request_id: z.string().min(8),
})
type Order = z.infer<typeof orderSchema>

const hasTopic = (book: SampleBook, id: string | null) =>
  id !== null && (findBook(book.slug)?.topics.some(topic => topic.id === id) ?? false)

/** The chapter decides, since the student may have gone on to another book. Then the book that was named or last asked. */
function bookOf(order: Order, student: Account): SampleBook {
  const named = findSampleBook(order.book_id ?? student.zerivu.book_id ?? '')
  // The named book comes first, so it wins whenever it has the chapter itself.
  const candidates = named ? [named, ...sampleBooks] : sampleBooks
  // Without a chapter or a lesson no candidate matches, and the named book is taken. The refusal
  // below is left for orders where neither leads to a book.
  const book = candidates.find(one => hasTopic(one, order.goftar_id ?? order.chapter_id)) ?? named
  if (!book) throw new Refusal(422, 'BOOK_REQUIRED')
  return book
}

/**
 * An order without an episode fails just as an unlucky one does, but only at the half of its time.
 * Until then it looks queued and then written.
 */
const stateOf = ({ clock }: ApiServer, { started_at, seconds, episode, unlucky }: KeptPodcast) =>
  progressAt(clock.now() - started_at, seconds, !episode || unlucky)

/** A podcast that has failed since somebody last asked is paid back. */
function refundFailed(server: ApiServer, student: Account) {
  // Deleted podcasts are not passed over, so one that was deleted while it was being made is still
  // paid back once it fails.
  for (const kept of student.podcasts.made) {
    if (kept.refunded || stateOf(server, kept).status !== 'failed') continue
    kept.refunded = true
    server.ledger.add(
      student,
      { source: 'podcast_refund', label: 'برگشت پادکست', amount: kept.charged },
      `${kept.id}:${kept.attempt}`,
    )
    server.changed()
  }
}

function podcastOf(server: ApiServer, c: Context, kept: KeptPodcast): Partial<Podcast> {
  const { id, book_id, topic, style, music, seconds, charged, started_at } = kept
  const state = stateOf(server, kept)
  const book = findSampleBook(book_id)!
  const episode = kept.episode === null ? undefined : findEpisode(kept.episode)
  const topics = findBook(book.slug)?.topics ?? []
  // An episode has the id of its lesson. The labels therefore name what the podcast speaks of,
  // which may be narrower than the order: one for a chapter shows the lesson whose episode was
  // chosen.
  const goftar = topics.find(one => one.id === episode?.id)
  const chapter = topics.find(one => one.id === goftar?.parent_id)
  const { clock } = server
  const record: Partial<Podcast> = {
    ...{ id, book_id, topic, music, charged, ...state, target_seconds: seconds, created_at: clock.iso(started_at) },
    style: style as Podcast['style'],
    style_label: styleLabels.find(one => one.id === style)?.label ?? '',
    chapter_id: chapter?.id ?? null,
    chapter_label: chapter?.label ?? null,
    goftar_id: goftar?.id ?? null,
    goftar_label: goftar?.label ?? null,
  }
  if (state.status === 'failed') {
    return {
      ...record,
      retryable: kept.episode !== null,
      error: kept.episode
        ? 'ضبط صدا نصفه موند. ولموری کم نشد؛ دوباره امتحان کن.'
        : `دربارهٔ این، چیزی توی «${book.label}» پیدا نکردم که پادکستش کنم.`,
    }
  }
  // Title, transcript and audio link are held back until the podcast is ready. The finishing time
  // is then calculated from the start and the length, not recorded.
  if (state.status !== 'ready' || !episode) return record
  const { title, lines, notes, waveform, duration_ms } = episode
  return {
    ...{ ...record, title, lines, notes, waveform, duration_ms },
    sources: sourcesOf(book, episode),
    hosts: Object.fromEntries(lines.map(({ speaker, name }) => [speaker, name])),
    audio_url: episodeLinks(server, c)(`${episode.id}${music ? '-music' : ''}.ogg`),
    audio_expires_at: linksEnd(server),
    finished_at: clock.iso(started_at + 1000 * makingSeconds(seconds)),
  }
}

/** Charges for a try. Returns the answer to a student who can't pay for it, or null. */
function chargeFor(server: ApiServer, student: Account, kept: KeptPodcast) {
  const price = podcastPrice(kept.seconds)
  // The attempt is part of the key, so a retry is told apart from the first try of the same order.
  const charge = server.ledger.charge(student, { action: 'podcast', price }, `${kept.request_id}:${kept.attempt}`)
  if (charge) {
    // Written to the record that was passed in. A retry passes a copy, so a refusal leaves the
    // kept one as it was.
    kept.charged = charge.amount
    return null
  }
  const { available, next_refill_at, free_cap, refill_step } = walletOf(server, student)
  const wallet = { available, nextRefillAt: next_refill_at, freeCap: free_cap, refillStep: refill_step }
  return { status: 'velmor_out', needed: price, wallet }
}

export function ownPodcastRoutes(routes: Routes, server: ApiServer) {
  const { clock, state } = server

  /** An order fails if a test has asked for it. */
  const isUnlucky = () => {
    // `failures` holds the count from before the subtraction: with 1 this returns true and leaves
    // 0.
    const { failures } = state.podcasts
    if (failures > 0) state.podcasts.failures--
    return failures > 0
  }
  const find = (c: Context, student: Account) => {
    const kept = student.podcasts.made.find(({ id, deleted }) => id === c.req.param('id') && !deleted)
    if (!kept) throw new Refusal(404, 'PODCAST_NOT_FOUND')
    return kept
  }
  const created = (c: Context, kept: KeptPodcast) => c.json({ status: 'created', podcast: podcastOf(server, c, kept) })

  routes.post('/podcasts', async c => {
    const student = server.signedIn(c)
    const order = await readBody(c, orderSchema)
    const { made } = student.podcasts
    // Nothing is awaited from here until the record is stored, so two copies of one order that
    // arrive together can't both find nothing and be charged. Deleted records are searched too.
    const earlier = made.find(({ request_id }) => request_id === order.request_id)
    if (earlier?.deleted) throw new Refusal(404, 'PODCAST_NOT_FOUND')
    if (earlier) return created(c, earlier)
    const { topic, style, chapter_id, goftar_id, music, request_id } = order
    if (topic.length < 2 && !chapter_id && !goftar_id) throw new Refusal(422, 'SUBJECT_REQUIRED')
    const book = bookOf(order, student)
    const episode = nearestEpisode(book, { topic, chapterId: chapter_id, goftarId: goftar_id })
    const kept: KeptPodcast = {
      ...{ id: randomUUID(), request_id, book_id: book.id, style, music, episode: episode?.id ?? null },
      topic: topic || (findBook(book.slug)?.topics.find(one => one.id === (goftar_id ?? chapter_id))?.label ?? ''),
      seconds: order.seconds ?? 30,
      unlucky: false,
      attempt: 1,
      charged: 0,
      refunded: false,
      started_at: clock.now(),
      deleted: false,
    }
    // Charging comes before storing and before isUnlucky, so a refused order leaves no record and
    // doesn't use up a failure that a test has asked for.
    const refusal = chargeFor(server, student, kept)
    if (refusal) return c.json(refusal)
    kept.unlucky = isUnlucky()
    made.unshift(kept)
    return created(c, kept)
  })

  routes.get('/podcasts', c => {
    const student = server.signedIn(c)
    refundFailed(server, student)
    const book = c.req.query('book_id')
    // The query holds text, so the number is compared as text. Without `book_id` all books are
    // listed.
    const wanted = student.podcasts.made.filter(
      ({ deleted, book_id }) => !deleted && (book === undefined || String(book_id) === book),
    )
    return c.json({ podcasts: wanted.map(kept => podcastOf(server, c, kept)) })
  })

  routes.get('/podcasts/:id', c => {
    const student = server.signedIn(c)
    refundFailed(server, student)
    return c.json(podcastOf(server, c, find(c, student)))
  })

  routes.post('/podcasts/:id/retry', c => {
    const student = server.signedIn(c)
    refundFailed(server, student)
    const kept = find(c, student)
    // A podcast that is still being made, is ready or has no episode is returned as it stands,
    // without a charge.
    if (stateOf(server, kept).status !== 'failed' || !kept.episode) return created(c, kept)
    // The new try is prepared on a copy and written back only when it is paid for. The record then
    // keeps its id and its place in the list.
    const next = { ...kept, attempt: kept.attempt + 1, refunded: false, started_at: clock.now() }
    const refusal = chargeFor(server, student, next)
    if (refusal) return c.json(refusal)
    Object.assign(kept, next, { unlucky: isUnlucky() })
    return created(c, kept)
  })

  routes.delete('/podcasts/:id', c => {
    const student = server.signedIn(c)
    refundFailed(server, student)
    find(c, student).deleted = true
    return c.body(null, 204)
  })
}
