/*
 * Tests the podcast cards, the list and the setup form against a fake server and a real query
 * client. Most checks look at what the student sees, at the cached queries and at the requests
 * that were sent. The client and the watch store are reset before each test, since both would
 * carry records over. Form choices are kept outside the component, so several tests unmount the
 * form and render it again to see what remains.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { testPodcast } from '../data/testPodcast'
import { PodcastWatcher } from '../data/usePodcastWatcher'
import { usePodcastWatchStore, watchPodcast } from '../data/watchStore'
import { MyPodcastsSection } from '../hub/MyPodcastsSection'
import { PodcastSetupCard } from '../setup/PodcastSetupCard'
import { podcastSetupSchema } from '../setup/podcastSetup'
import { PodcastCard } from './PodcastCard'
import { activeLineAt } from './ReadyPodcast'

let client: QueryClient
const show = (children: ReactNode) => render(<QueryClientProvider client={client}>{children}</QueryClientProvider>)
const gone = { status: 404, body: { error: { code: 'PODCAST_NOT_FOUND' } } }

beforeEach(() => {
  // Failed queries are still retried, but without the usual growing delay, so an error settles
  // quickly.
  client = new QueryClient({ defaultOptions: { queries: { retryDelay: 0 } } })
  usePodcastWatchStore.setState({ watched: {}, open: null })
  // Elements in the test page can't play.
  vi.spyOn(HTMLMediaElement.prototype, 'load').mockReturnValue()
  vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue()
})
afterEach(() => {
  client.clear()
  // Fake timers left on would hold up the waiting in later tests.
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a podcast that was deleted since is not found, comes back into no list, and is not asked for again', async () => {
  // The fake clock also moves with real time, because findByText has to wait while the timers are
  // faked.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const ordered = testPodcast({ status: 'queued', title: null })
  const { sent } = fakeServer(() => gone)
  const other = testPodcast({ id: 'b' })
  client.setQueryData(['podcasts', 'all'], [ordered, other])
  watchPodcast(ordered)
  show(
    <>
      <PodcastWatcher signedIn />
      <PodcastCard id="a" initial={ordered} />
    </>,
  )
  // The initial record is queued, so progress is shown before the server has answered.
  screen.getByRole('progressbar')
  await screen.findByText('این پادکست پیدا نشد.')
  expect(client.getQueryData(['podcasts', 'all'])).toEqual([other])
  expect(usePodcastWatchStore.getState().watched).toEqual({})
  // Counted after the 404 has settled. A minute of fake time would let any remaining poll add to
  // it.
  const count = sent().length
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  expect(sent()).toHaveLength(count)
})

test('an old record from a conversation turns no ready podcast back into a queued one', async () => {
  const ready = testPodcast()
  client.setQueryData(['podcasts', 'all'], [ready])
  // Answering with undefined makes the request fail, so the card has nothing but its initial
  // record.
  fakeServer(() => undefined)
  show(<PodcastCard id="a" initial={testPodcast({ status: 'queued' })} />)
  await waitFor(() => expect(client.getQueryState(['podcast', 'a'])?.status).toBe('error'))
  // The failure is not a 404, so the queued record stays on screen while the cached list keeps the
  // ready one.
  screen.getByRole('progressbar')
  expect(client.getQueryData(['podcasts', 'all'])).toEqual([ready])
})

test('a tapped line is the one that is marked, and none is at the very beginning', () => {
  // At 0 nothing is marked, and 0.5 seconds is 500 ms, past the first start. The time 8201 / 1000
  // may come back from the multiplication a hair below 8201, which the rounding in activeLineAt
  // mends. At 60 seconds the line without a start is skipped, which leaves index 2.
  const starts = [0, 5000, 8201, null]
  const { lines } = testPodcast({ lines: starts.map(start_ms => ({ speaker: 'host1', name: '', text: '', start_ms })) })
  expect([0, 0.5, 5, 8201 / 1000, 60].map(seconds => activeLineAt(lines, seconds))).toEqual([-1, 0, 1, 2, 2])
})

test('a finger that scrolls the page over the waveform leaves the position alone', () => {
  fakeServer(() => ({ body: testPodcast() }))
  show(<PodcastCard id="a" initial={testPodcast()} />)
  const slider = screen.getByRole<HTMLInputElement>('slider')
  const touch = () => fireEvent.change(slider, { target: { value: '30' } })
  touch()
  // A cancelled pointer means that the browser took the gesture for scrolling. The touchend that
  // follows must not commit the value of 30 either.
  fireEvent.pointerCancel(slider)
  fireEvent.touchEnd(slider)
  expect(slider.value).toBe('0')
  touch()
  fireEvent.pointerUp(slider)
  expect(slider.value).toBe('30')
})

test('a list that could not be loaded is not told as an empty one', async () => {
  fakeServer(() => undefined)
  show(<MyPodcastsSection />)
  await screen.findByText(/الان باز نشد/)
  expect(screen.queryByText('هنوز پادکستی نساختی')).toBeNull()
})

/**
 * The topic has spaces around it and 90 is not among the lengths, so an order shows what becomes
 * of both: it is sent with the bare topic and 30 seconds.
 */
const setup = podcastSetupSchema.parse({
  topic: ' چشم ',
  seconds: 90,
  cost: 40,
  lengths: [
    { seconds: 30, cost: 40 },
    { seconds: 60, cost: 60 },
  ],
})

/**
 * The first argument overrides the setup itself, the second the place of the offer, such as its
 * message, question or book.
 */
function showSetup(more: object = {}, about: object = {}) {
  const onCreated = vi.fn()
  const onVelmorOut = vi.fn()
  const place = { messageId: 'offer', questionId: 'a', bookId: 1101, topics: [], ...about }
  const props = { ...place, live: true, layer: 1, onCreated, onVelmorOut }
  show(<PodcastSetupCard setup={{ ...setup, ...more }} {...props} />)
  const create = async () => {
    // The async act lets the answer and the updates that follow it settle before the next step.
    await act(async () => fireEvent.click(screen.getByRole('button', { name: /^بساز/ })))
  }
  return { onCreated, onVelmorOut, create }
}

test('an order whose answer was lost keeps its name until it is changed or refused', async () => {
  const made = { body: { status: 'created', podcast: testPodcast() } }
  // Used up in order by six clicks: lost, 502, then lost again after the switch was changed, 422,
  // and a created answer without its podcast. The sixth click finds the list empty and gets the
  // complete answer.
  const answers = [undefined, { status: 502 }, undefined, { status: 422 }, { body: { status: 'created' } }]
  const { calls } = fakeServer(({ method }) => (method === 'POST' && answers.length ? answers.shift() : made))
  const { create, onCreated } = showSetup()
  const ids = () => calls.filter(({ method }) => method === 'POST').map(({ body }) => Object(body).request_id)
  await create()
  await create()
  fireEvent.click(screen.getByRole('switch'))
  await create()
  await create()
  await create()
  await create()
  const [lost, again, changed, refused, broken, last] = ids()
  // Neither a lost answer nor a 502 proves that nothing was made, so the same request_id is sent
  // again.
  expect(again).toBe(lost)
  // The 422 answers the same id that was lost before it. Being a refusal, it makes the next order
  // take a new one.
  expect(refused).toBe(changed)
  // A podcast that was made without being sent may have been paid for.
  expect(last).toBe(broken)
  expect(new Set([lost, changed, broken]).size).toBe(3)
  expect(calls[0]?.body).toMatchObject({ book_id: 1101, topic: 'چشم', seconds: 30, chapter_id: null })
  await waitFor(() => expect(onCreated).toHaveBeenCalledOnce())
  expect(usePodcastWatchStore.getState().watched).toHaveProperty('a')
})

test.each([
  ['the same offer, whose book is not known yet,', { bookId: null }, 1],
  ['a new offer about the same', { messageId: 'next' }, 1],
  ['an offer about another book', { messageId: 'next', bookId: 1102 }, 2],
])('after a lost answer, an order from %s is charged once for each podcast', async (_, about, charges) => {
  const answers = [undefined, { body: { status: 'created', podcast: testPodcast() } }]
  const { calls } = fakeServer(({ method }) => (method === 'POST' ? answers.shift() : undefined))
  // Each offer gets a freshly mounted form, so an id that is used again must have been kept
  // outside the component.
  for (const offer of [{}, about]) {
    const { create } = showSetup({}, offer)
    await create()
    cleanup()
  }
  const ids = calls.filter(({ method }) => method === 'POST').map(({ body }) => Object(body).request_id)
  expect(ids).toHaveLength(2)
  // One distinct id stands for one charge. Two orders with the same id count once, and another
  // book's order brings a second id.
  expect(new Set(ids).size).toBe(charges)
})

test('a podcast about nothing is not ordered', async () => {
  const { sent } = fakeServer(() => undefined)
  const { create } = showSetup({ topic: 'چ' })
  await create()
  screen.getByRole('alert')
  // Focus moves to the topic field, where the student can mend the one-letter topic.
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
  expect(sent()).toEqual([])
})

test('choices that were not ordered are kept for their own offer, and not for the next one', () => {
  // Returns the topic found on opening, and types a new one only if the field still holds the
  // default. The second opening therefore finds the first one's text, and the next offer starts
  // from the default again.
  const topicOf = (about: object) => {
    showSetup({}, about)
    const { value } = screen.getByRole<HTMLInputElement>('textbox')
    if (value === setup.topic) fireEvent.change(screen.getByRole('textbox'), { target: { value: 'عدسی' } })
    cleanup()
    return value
  }
  expect([topicOf({}), topicOf({}), topicOf({ messageId: 'next' })]).toEqual([setup.topic, 'عدسی', setup.topic])
})

test.each([
  ['the same question', { messageId: 'next' }, 'عدسی'],
  ['another question', { questionId: 'b' }, setup.topic],
  ['another book', { bookId: 1102 }, setup.topic],
])('after too little velmor, the next offer for %s has the right form', async (_, about, topic) => {
  const wallet = { freeCap: 60, nextRefillAt: null }
  // The answer is a success with the status velmor_out, so it reaches onVelmorOut with the price
  // and the wallet.
  fakeServer(() => ({ body: { status: 'velmor_out', needed: 40, wallet } }))
  const { create, onVelmorOut } = showSetup()
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'عدسی' } })
  await create()
  await waitFor(() => expect(onVelmorOut).toHaveBeenCalledWith(40, wallet))
  cleanup()
  showSetup({}, about)
  // The typed topic carries over to a new message about the same question and book. A change of
  // either brings back the offer's own topic.
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe(topic)
})
