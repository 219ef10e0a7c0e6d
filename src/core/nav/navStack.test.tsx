import { beforeEach, expect, test, vi } from 'vitest'
import { fakeHistory, loadPage } from '../history/fakeHistory'
import type { BookRecord } from './bookRecord'
import { type NavEntry, stackRoute } from './navEntry'

const book = { id: 'b1' } as BookRecord
const other = { id: 'b2' } as BookRecord
const home: NavEntry = { kind: 'tab', tab: 'home' }
const library: NavEntry = { kind: 'tab', tab: 'library' }

const flags = vi.hoisted(() => ({ off: '' }))
vi.mock('../flags/featureFlags', () => ({ isFeatureEnabled: (flag: string) => flag !== flags.off }))

beforeEach(() => void vi.useFakeTimers())

/** Imports a fresh navigation stack, as a page load would in a tab with the given history. */
async function openRoot(tab = fakeHistory()) {
  loadPage()
  const { useNavStack } = await import('./navStack')
  const drawers = await import('../history/drawerHistory')
  const { registerBookGate } = await import('./bookGate')
  const nav = useNavStack.getState
  return {
    tab,
    nav,
    registerBookGate,
    ...drawers,
    kinds: () =>
      nav()
        .stack.map(entry => entry.kind)
        .join(' '),
    settle: () => vi.advanceTimersByTime(100),
  }
}

test('every screen has its fragment route', () => {
  const place = { kind: 'reader', book, page: 12.7, resourceId: 'r 1' } as const
  const routes: [NavEntry[], string][] = [
    [[], '#/home'],
    [
      [library, { kind: 'book', book }, { kind: 'bookSection', section: 'chapter', chapterId: 'c3' }],
      '#/book/b1/chapter/c3',
    ],
    [[{ kind: 'bookSection', section: 'notes', chapterId: null }], '#/book//notes'],
    [[place], '#/book/b1/read?r=r+1&p=12'],
    [[{ kind: 'reader', book, page: 0 }], '#/book/b1/read'],
    [[{ kind: 'ai', bookId: 'b1' }], '#/book/b1/ai'],
    [[{ kind: 'duel', id: 'a/b' }], '#/study/duel/a%2Fb'],
  ]
  for (const [stack, route] of routes) expect(stackRoute(stack)).toBe(route)
})

test('a stack set whole writes an entry for each screen; Back walks down, Forward brings none back', async () => {
  const { tab, nav, kinds, settle } = await openRoot()
  nav().initStack([library, { kind: 'book', book }, { kind: 'reader', book, page: 3 }])
  expect(tab.trail()).toBe('#/library #/book/b1 #/book/b1/read?p=3')
  expect(nav().instant).toBe(true)
  history.back()
  settle()
  expect([kinds(), nav().instant]).toEqual(['tab book', false])
  history.forward()
  settle()
  expect([kinds(), tab.trail()]).toEqual(['tab book', '#/library #/book/b1'])
})

test('the root page shown again takes over the entries that stand there', async () => {
  const first = await openRoot()
  first.nav().initStack([home, { kind: 'focus' }, { kind: 'ai', bookId: null }])
  const { tab, nav, kinds, settle } = await openRoot(first.tab)
  nav().initStack([home, { kind: 'ai', bookId: null }])
  settle()
  expect(tab.trail()).toBe('#/home #/ai')
  history.back()
  settle()
  expect([kinds(), tab.trail()]).toEqual(['tab', '#/home'])
})

test('a place of a book opens in the reader that is open, or above the answer that named it', async () => {
  const { tab, nav, kinds, settle } = await openRoot()
  const { selectAiOpen } = await import('./navStack')
  nav().initStack([library, { kind: 'book', book }])
  nav().openAi('b1')
  nav().openFocus()
  nav().openReaderAt(book, { page: 5, resourceId: null })
  settle()
  expect([kinds(), tab.trail()]).toEqual(['tab book ai reader', '#/library #/book/b1 #/book/b1/ai #/book/b1/read?p=5'])
  expect(selectAiOpen(nav())).toBe(false)
  nav().openAi('b1')
  nav().openStudyCrowd()
  nav().openReaderAt(other, { page: 6, resourceId: 'v2' })
  nav().openFocus()
  settle()
  expect(tab.trail()).toBe('#/library #/book/b1 #/book/b1/ai #/book/b2/read?r=v2&p=6 #/focus')
  expect(nav().stack.at(-2)).toMatchObject({ jump: 2 })
  history.go(-2)
  settle()
  expect([kinds(), selectAiOpen(nav())]).toEqual(['tab book ai', true])
})

test('Back while the tutor still slides away does not leave the screen below', async () => {
  const { tab, nav, kinds, settle } = await openRoot()
  nav().initStack([home, { kind: 'focus' }])
  nav().openAi('b1')
  nav().closeAi()
  settle()
  history.back()
  settle()
  expect([kinds(), tab.trail()]).toEqual(['tab focus', '#/home #/focus'])
})

test('what opens while the tutor still slides away stays open, also if a sheet over the tutor has just closed', async () => {
  const { tab, nav, settle, registerDrawerHistory } = await openRoot()
  for (const hasPanel of [false, true]) {
    nav().openAi('b1')
    if (hasPanel) registerDrawerHistory(vi.fn())()
    nav().closeAi()
    const close = vi.fn()
    const leave = registerDrawerHistory(close)
    settle()
    expect([close.mock.calls, tab.trail()]).toEqual([[], '#/home #/home*'])
    leave()
    settle()
  }
})

test('a docked tutor is no screen', async () => {
  const { nav, kinds } = await openRoot()
  nav().openAi('b1')
  nav().setZerivuDocked(true)
  expect([kinds(), nav().dock]).toEqual(['tab', { docked: true, open: true, bookId: 'b1' }])
  nav().setZerivuDocked(false)
  expect([kinds(), nav().dock.docked]).toEqual(['tab ai', false])
})

test('a tablet that is turned while a cited page is open keeps the page, and Back leads to the answer', async () => {
  const { nav, kinds, settle } = await openRoot()
  nav().openAi('b1')
  nav().openReaderAt(book, { page: 5, resourceId: null })
  settle()
  nav().setZerivuDocked(true)
  expect([kinds(), nav().dock.open]).toEqual(['tab ai reader', false])
  nav().setZerivuDocked(false)
  expect(kinds()).toBe('tab ai reader')
  nav().setZerivuDocked(true)
  history.back()
  settle()
  expect([kinds(), nav().dock, location.hash]).toEqual(['tab', { docked: true, open: true, bookId: 'b1' }, '#/home'])
})

test('a book that is not ready opens nowhere', async () => {
  const { nav, registerBookGate, kinds } = await openRoot()
  registerBookGate(asked => asked.id === 'b1')
  expect(nav().openBook(book)).toBe(false)
  expect(nav().openReaderAt(book, { page: 1, resourceId: null })).toBe(false)
  expect(nav().openBook(other)).toBe(true)
  expect(kinds()).toBe('tab book')
})

test("a book opened from its collection's page is the open book until the student goes back", async () => {
  const { nav } = await openRoot()
  const { selectOpenBook } = await import('./navStack')
  const collection = { id: 'c1' } as BookRecord
  nav().initStack([library, { kind: 'book', book: collection }])
  nav().openBook(book)
  expect(selectOpenBook(nav())).toBe(book)
  nav().back()
  expect(selectOpenBook(nav())).toBe(collection)
})

test('a duel opens once, and not at all while duels are switched off', async () => {
  const { nav, kinds } = await openRoot()
  expect([nav().openDuels(), nav().openDuel('7'), nav().openDuel('7')]).toEqual([true, true, true])
  expect(kinds()).toBe('tab duels duel')
  flags.off = 'duels'
  expect([nav().openDuels(), nav().openDuel('8')]).toEqual([false, false])
  expect(kinds()).toBe('tab duels duel')
})

test('a followed fragment link is handed to the root page and leaves no entry of its own', async () => {
  const { tab, nav, kinds, settle, registerDrawerHistory } = await openRoot()
  const { takeOpenHash } = await import('../links/openHash')
  nav().initStack([home, { kind: 'focus' }, { kind: 'studyCrowd' }])
  // The sheet that holds the link closes with the same press.
  registerDrawerHistory(() => {})()
  tab.follow('#/study/duels')
  expect([kinds(), takeOpenHash()]).toEqual(['tab focus studyCrowd', '#/study/duels'])
  nav().initStack([{ kind: 'tab', tab: 'study' }, { kind: 'duels' }])
  settle()
  expect(tab.trail()).toBe('#/home #/study/duels')
  history.back()
  settle()
  expect(tab.trail()).toBe('#/study')
})

test('a sheet stands above the screen that is opened below it', async () => {
  const { tab, nav, registerDrawerHistory, settle } = await openRoot()
  nav().initStack([home])
  const close = vi.fn()
  registerDrawerHistory(close)
  nav().openFocus()
  settle()
  expect(tab.trail()).toBe('#/home #/focus #/focus*')
  history.back()
  settle()
  expect([close.mock.calls.length, tab.trail()]).toEqual([1, '#/home #/focus'])
})

test('code that tidies the address changes neither screen nor depth', async () => {
  const { nav, kinds, settle } = await openRoot(fakeHistory('/?code=1'))
  nav().initStack([home, { kind: 'focus' }])
  history.replaceState({ own: true }, '', '/?')
  expect([history.state, location.hash]).toEqual([{ own: true, navDepth: 2 }, '#/focus'])
  history.back()
  settle()
  expect(kinds()).toBe('tab')
})
