/*
 * Checks in which order `fetchAhead` lets files onto the network. The stubbed `fetch` notes each
 * path and stays open until `answer` or an abort; `later` gives a part its patience and hands back
 * the two signals that cut the waiting short; `fetchedNow` moves the fake clock and empties the
 * list. The queues belong to the module and outlast a test, so the tests finish the files they
 * began.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitedParts, inForeground, tappedParts } from '../api/foreground'
import { createSignal } from '../signal'
import { ChunkLoadError } from './chunkLoadError'
import { fetchAhead } from './fetchAhead'
import { importForLater } from './importForLater'

let fetched: string[] = []
let answer: (file: string) => void

/** Lets everything happen that waits for nothing, and then returns what has been fetched since the last time. */
async function fetchedNow(ms = 0) {
  await vi.advanceTimersByTimeAsync(ms)
  return fetched.splice(0)
}

beforeEach(() => {
  vi.useFakeTimers()
  fetched = []
  const answers = new Map<string, () => void>()
  answer = file => answers.get(file)!()
  vi.stubGlobal('fetch', (file: string, { signal }: { signal?: AbortSignal } = {}) => {
    fetched.push(file)
    return new Promise((resolve, reject) => {
      // A `Response` made from a string is `text/plain`, so `isHtml` doesn't take it for a page
      // and no second fetch follows.
      answers.set(file, () => resolve(new Response('code')))
      signal?.addEventListener('abort', () => reject(signal.reason))
    })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function later(importPart: () => Promise<unknown>, isUrgent = false) {
  const expected = createSignal()
  const needed = createSignal()
  // The patience is set only while `importPart` runs synchronously, so the first `fetchAhead` must
  // be called without an `await` before it.
  void importForLater(importPart, { whenExpected: expected.given, whenNeeded: needed.given, isUrgent })
  return { expect: expected.give, need: needed.give }
}

test('what is fetched for later lets a call end first, unless the student needs it', async () => {
  let end = () => {}
  void inForeground(
    new Promise<void>(resolve => {
      end = resolve
    }),
  )
  const tapped = later(() =>
    fetchAhead(['list'], async () => 'list').then(() => fetchAhead(['page'], async () => 'page')),
  )
  later(() => fetchAhead(['idle'], async () => 'idle'))
  void fetchAhead(['action'], async () => 'action')
  expect(await fetchedNow(5000)).toEqual(['/action'])

  // `/page` is asked for in a later callback, yet gets the same patience from `passPatienceOn`.
  // Its `whenNeeded` has resolved by then, so it too begins during the call.
  tapped.need()
  expect(await fetchedNow()).toEqual(['/list'])
  answer('/list')
  expect(await fetchedNow()).toEqual(['/page'])
  end()
  expect(await fetchedNow(1000)).toEqual(['/idle'])
  for (const file of ['/action', '/page', '/idle']) answer(file)
  await fetchedNow()
})

test('a part that leads on to another file still waits with that one', async () => {
  later(() => fetchAhead(['list'], async () => 'list').then(() => fetchAhead(['page'], async () => 'page')))
  expect(await fetchedNow()).toEqual(['/list'])
  void inForeground(new Promise(resolve => setTimeout(resolve, 3000)))
  answer('/list')
  expect(await fetchedNow(2000)).toEqual([])
  expect(await fetchedNow(2000)).toEqual(['/page'])
  answer('/page')
  await fetchedNow()
})

test('while a screen is awaited, only what the first tap may need is fetched beside it, and a few files at a time', async () => {
  void awaitedParts.add(new Promise(resolve => setTimeout(resolve, 3000)))
  const files = ['1', '2', '3', '4', '5', '6']
  later(() => fetchAhead(files, async () => 'sheets'), true)
  later(() => fetchAhead(['idle'], async () => 'idle'))
  expect(await fetchedNow()).toEqual(['/1', '/2', '/3', '/4', '/5'])
  // Five places come free. `/6` takes one as it is urgent; `idle` could have another but waits for
  // `awaitedParts`.
  for (const file of files.slice(0, 5)) answer(`/${file}`)
  expect(await fetchedNow()).toEqual(['/6'])
  expect(await fetchedNow(4000)).toEqual(['/idle'])
  answer('/6')
  answer('/idle')
  await fetchedNow()
})

test('while something that was tapped comes, no other file is begun, however soon it is wanted', async () => {
  const opened = createSignal()
  void tappedParts.add(opened.given)
  later(() => fetchAhead(['idle'], async () => 'idle'))
  later(() => fetchAhead(['toast'], async () => 'toast'), true)
  later(() => fetchAhead(['card', 'shared'], async () => 'card'), true).expect()
  // Both parts share one entry in `underWay` for `shared`, so this need begins it once for the
  // two, while `card` waits for `tappedParts`.
  later(() => fetchAhead(['shared', 'wallet'], async () => 'wallet')).need()
  expect(await fetchedNow(5000)).toEqual(['/shared', '/wallet'])
  opened.give()
  expect((await fetchedNow(1000)).sort()).toEqual(['/card', '/idle', '/toast'])
  for (const file of ['/shared', '/wallet', '/card', '/idle', '/toast']) answer(file)
  await fetchedNow()
})

test('the cards of a screen leave the line free enough for a tap, and all of them come', async () => {
  const cards = Array.from({ length: 30 }, (_, index) => `card${index}`)
  later(() => fetchAhead(cards, async () => 'cards')).expect()
  const all = await fetchedNow()
  // At most 8 expected files and 5 for later can be under way at once, so 13 is the ceiling here.
  expect(all.length).toBeLessThan(15)
  // The loop also visits what is pushed into `all` meanwhile. A file fetched twice would make the
  // list longer than `cards`.
  for (const file of all) {
    answer(file)
    all.push(...(await fetchedNow()))
  }
  expect(all.sort()).toEqual(cards.map(card => `/${card}`).sort())
})

test('a file of which nothing comes is given up, so that it can be asked for again', async () => {
  const gaveUp = vi.fn()
  fetchAhead(['page'], async () => 'page').catch(gaveUp)
  await fetchedNow(60_000)
  expect(gaveUp).toHaveBeenCalledWith(expect.any(ChunkLoadError))
})

test('a file that waits for a connection while others come is not given up', async () => {
  const opened = vi.fn()
  fetchAhead(['first', 'second'], async () => 'page').then(opened, () => {})
  await fetchedNow(20_000)
  // `/second` gets nothing for 40 seconds, but `/first` comes after 20. `fetchFile` puts both into
  // the group `downloads`.
  answer('/first')
  await fetchedNow(20_000)
  answer('/second')
  await fetchedNow()
  expect(opened).toHaveBeenCalledWith('page')
})
