/*
 * Drives the podcast routes through a test client, and calls nearestEpisode and offerPodcast
 * directly. Since a podcast's state follows from the server's clock, the tests move that clock
 * instead of waiting. Each route test starts from signedIn, which sets a known balance, so the
 * sums that are checked later can be worked out by hand. Orders share one request id unless a test
 * passes another, and the tests for repeated orders depend on that.
 */
import { expect, test } from 'vitest'
import { officialListSchema } from '@/media/podcasts/data/officialRecords'
import { podcastSchema } from '@/media/podcasts/data/podcastRecords'
import { podcastSetupSchema } from '@/media/podcasts/setup/podcastSetup'
import { triedMobile } from '../auth/students'
import { costs, podcastBySeconds } from '../economy/rules'
import { findSampleBook } from '../library/sampleBooks'
import { openTestApi } from '../testClient'
import { nearestEpisode } from './episodes'
import { offerPodcast } from './offers'

/**
 * Whole-number keys are enumerated in ascending order, so the first entry is the shortest length
 * however the table is written.
 */
const [shortest] = Object.entries(podcastBySeconds)
const seconds = Number(shortest![0])
const price = shortest![1]

async function signedIn(velmor = 500) {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  // With nothing free and no gifts, the reserve is the whole balance, and `available` starts at
  // exactly `velmor`.
  await control('PATCH', `accounts/${triedMobile}`, { economy: { free: 0, reserve: velmor, gifts: [] } })
  // `more` is spread last, so a test can replace any of the defaults, also with null.
  const order = (more = {}) =>
    call('POST', 'podcasts', { topic: 'گوارش', chapter_id: 'bio-10-c2', seconds, request_id: 'order-0001', ...more })
  const available = async () => (await call('GET', 'velmor/wallet')).body.available
  const advance = (by: number) => control('POST', 'clock', { advance: by })
  return { call, control, order, available, advance }
}

test('an order whose answer was lost is charged once, and is ready with its transcript in time', async () => {
  const { call, order, available, advance } = await signedIn()
  const { body } = await order()
  // The same request id again stands for a client that never got its answer.
  expect((await order()).body.podcast.id).toBe(body.podcast.id)
  expect(await available()).toBe(500 - price)

  const read = async () => podcastSchema.parse((await call('GET', `podcasts/${body.podcast.id}`)).body)
  expect((await read()).status).toBe('queued')
  await advance(10)
  // Either state will do, since which one it is depends on the making time of the shortest length.
  expect(['writing', 'voicing']).toContain((await read()).status)
  await advance(80)
  const ready = await read()
  // The order named no book and only a chapter. The book was found through the chapter, and the
  // lesson is that of the chosen episode.
  expect(ready).toMatchObject({ status: 'ready', book_id: 1002, chapter_id: 'bio-10-c2', goftar_id: 'bio-10-c2-1' })
  expect(ready.lines.at(-1)!.start_ms).toBeLessThan(ready.duration_ms!)
  expect(ready.sources.length).toBeGreaterThan(0)
  expect((await call('GET', 'podcasts?book_id=1002')).body.podcasts).toHaveLength(1)
  expect((await call('GET', 'podcasts?book_id=1101')).body.podcasts).toHaveLength(0)
})

test('a failed podcast is paid back, and made again at its price; a ready one is not made twice', async () => {
  // The balance covers one try exactly, so the retry below can be paid for only out of the refund.
  const { call, control, order, available, advance } = await signedIn(price)
  await control('POST', 'podcasts/failure')
  const { id } = (await order()).body.podcast
  await advance(90)
  const retry = () => call('POST', `podcasts/${id}/retry`, {})
  expect((await call('GET', `podcasts/${id}`)).body).toMatchObject({ status: 'failed', retryable: true })
  // The read above has triggered the refund. Without some request after the failure, the balance
  // would still be 0.
  expect(await available()).toBe(price)
  expect((await retry()).body.podcast.status).toBe('queued')
  await advance(90)
  // This podcast is ready, so retrying returns it unchanged. The balance of 0 below fits one paid
  // retry and no more.
  expect((await retry()).body).toMatchObject({ status: 'created', podcast: { status: 'ready' } })
  expect(await available()).toBe(0)
})

test('what the book does not know fails for good, and too little velmor makes nothing', async () => {
  const { call, order, available, advance } = await signedIn(price)
  // The chapter has to be null here, since the default one would lead to an episode whatever the
  // topic. The order is still accepted and charged, and fails later.
  const { id } = (await order({ topic: 'فوتبال ساحلی', chapter_id: null, book_id: 1002 })).body.podcast
  await advance(90)
  expect((await call('GET', `podcasts/${id}`)).body).toMatchObject({ status: 'failed', retryable: false })
  expect(await available()).toBe(price)

  // This one spends the refunded price, so the next order finds nothing left.
  await order({ request_id: 'order-0002' })
  const { body } = await order({ request_id: 'order-0003' })
  expect(body).toMatchObject({ status: 'velmor_out', needed: price, wallet: { freeCap: 60, refillStep: 10 } })
  // The failed one and the second order. The refused third was never stored.
  expect((await call('GET', 'podcasts')).body.podcasts).toHaveLength(2)
})

test('a deleted podcast is gone, also for an order that is sent again', async () => {
  const { call, order } = await signedIn()
  const { id } = (await order()).body.podcast
  expect((await call('DELETE', `podcasts/${id}`)).status).toBe(204)
  // The order goes out with its old request id and meets the deleted record, so it gets a 404 and
  // no new podcast.
  for (const answer of [await call('GET', `podcasts/${id}`), await order()]) expect(answer.status).toBe(404)
})

test('an official podcast is paid for once, and only then has a link of the whole', async () => {
  // 40 pays for the one at 25 and leaves 15, too little for the one at 30.
  const { call, available } = await signedIn(40)
  const list = async () => officialListSchema.parse((await call('GET', 'study/official-podcasts')).body).podcasts
  const locked = (await list()).find(({ price_velmor, url }) => price_velmor === 25 && !url)!
  const buy = (id: string) => call('POST', `study/official-podcasts/${id}/buy`, {})
  expect((await buy(locked.id)).body).toMatchObject({ status: 'unlocked', spent: 25, podcast: { owned: true } })
  expect((await buy(locked.id)).body).toMatchObject({ status: 'unlocked', spent: 0 })
  expect((await list()).find(({ id }) => id === locked.id)?.url).toContain('/podcasts/files/')
  // Of the seeds above 15, the one at 25 is owned by now, which leaves the one at 30. It is listed
  // only for grades 10 to 12, so the test account has to be in one of them.
  const dear = (await list()).find(({ price_velmor, owned }) => price_velmor > 15 && !owned)!
  expect((await buy(dear.id)).body).toMatchObject({ status: 'velmor_out', wallet: { available: 15 } })
  expect((await buy('nothing')).body.error.code).toBe('OFFICIAL_PODCAST_NOT_FOUND')
  expect(await available()).toBe(15)
})

const bio = findSampleBook('bio-11')!

// A lesson without its own episode gets one from its chapter, a chapter outweighs a topic that
// says nothing, and a topic alone is enough if the book knows it. Otherwise there is no episode.
test.each([
  [{ topic: '', chapterId: null, goftarId: 'bio-11-c4-2' }, 'bio-11-c4-1'],
  [{ topic: 'هر چی', chapterId: 'bio-11-c4', goftarId: null }, 'bio-11-c4-1'],
  [{ topic: 'شبکیه چشم', chapterId: null, goftarId: null }, 'bio-11-c2-1'],
  [{ topic: 'آشپزی ایتالیایی', chapterId: null, goftarId: null }, null],
])('the nearest episode to %o', (wish, id) => {
  expect(nearestEpisode(bio, wish)?.id ?? null).toBe(id)
})

// `prefilled` has to match as a whole, so these cases also check that nothing is marked as filled
// in which the message didn't say. The last one says nothing, and falls back to the usual length
// and its cost.
test.each([
  ['یه پادکست از فصل ۲ بساز', { chapterId: 'bio-11-c2', topic: '', prefilled: ['place'] }],
  ['برام یه پادکست بساز دربارهٔ شبکیه چشم با موسیقی', { topic: 'شبکیه چشم', prefilled: ['topic', 'music'] }],
  ['حال ندارم، یه چیزی درباره شبکیه چشم پخش کن گوش بدم', { topic: 'شبکیه چشم', prefilled: ['topic'] }],
  ['یه پادکست بساز', { topic: '', prefilled: [], cost: costs.podcast }],
])('the offer understands «%s»', (question, understood) => {
  // The context is empty, so a chapter can come only from the message.
  const { after } = offerPodcast({ book: bio, question, context: {} })
  expect(podcastSetupSchema.parse(after![0]!.data)).toMatchObject(understood)
})

test('a podcast that would not speak of the topic is not offered', () => {
  const { after, text } = offerPodcast({
    book: findSampleBook('phys-11')!,
    question: 'یه پادکست دربارهٔ خازن بساز',
    context: {},
  })
  // The answer names the topic and brings suggestions alone, with no setup that could lead to an
  // order.
  expect([text.includes('خازن'), after!.map(({ kind }) => kind)]).toEqual([true, ['suggestions']])
})
