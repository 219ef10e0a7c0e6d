/*
 * Runs the sheet registry against a fake history and fake timers. The tests open and release
 * sheets, go Back, let the asynchronous move land, and then compare the closed names with the
 * entries left. The registry keeps its state in its modules, so each test imports them anew.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeHistory, loadPage } from './fakeHistory'

let tab: ReturnType<typeof fakeHistory>
let drawers: typeof import('./drawerHistory')
let closed: string[]
const settle = () => vi.advanceTimersByTime(100)

/** Opens a fake sheet. When it is asked to close, it adds its name to `closed` and unregisters itself. */
function open(name: string) {
  const release = drawers.registerDrawerHistory(() => {
    closed.push(name)
    // After Back, the registry has already dropped the sheet, so this finds nothing to remove.
    release()
  })
  return release
}

beforeEach(async () => {
  vi.useFakeTimers()
  loadPage()
  // The fake has to be in place before the import, because `pageHistory` reads `history.state` as
  // it loads.
  tab = fakeHistory('/legal/terms')
  drawers = await import('./drawerHistory')
  closed = []
})

test('Back closes the upper sheet, then the lower one', () => {
  open('lower')
  open('upper')
  history.back()
  settle()
  expect(closed).toEqual(['upper'])
  history.back()
  settle()
  expect([closed, tab.trail()]).toEqual([['upper', 'lower'], '/legal/terms'])
})

test('sheets that close together leave no entry, and one that opens right after has its own', () => {
  const lower = open('lower')
  const upper = open('upper')
  upper()
  lower()
  vi.advanceTimersByTime(1)
  // Both old entries are still there, so this sheet takes over the first and only the second is
  // removed.
  open('next')
  settle()
  expect(tab.trail()).toBe('/legal/terms /legal/terms*')
  history.back()
  settle()
  expect(closed).toEqual(['next'])
})

test('Back right after a sheet has closed does not leave the page, and later it does', () => {
  history.pushState(null, '', '/legal/privacy')
  // A closed sheet keeps its entry for 600 ms. After 500 ms Back uses that up; after 700 ms it is
  // gone, so Back leaves the page.
  for (const [waitMs, left] of [
    [500, '/legal/terms /legal/privacy'],
    [700, '/legal/terms'],
  ] as const) {
    open('sheet')()
    vi.advanceTimersByTime(waitMs)
    history.back()
    settle()
    expect(tab.trail()).toBe(left)
  }
})

test('the lower of two sheets may close first', () => {
  const lower = open('lower')
  open('upper')
  lower()
  settle()
  history.back()
  settle()
  expect([closed, tab.trail()]).toEqual([['upper'], '/legal/terms'])
})

test('a move that never lands holds nothing up for long', () => {
  const release = open('sheet')
  vi.spyOn(history, 'go').mockImplementationOnce(() => {})
  release()
  // The slide ends here and the move starts, but no popstate follows. The next 600 ms run out the
  // landing limit, and only then does `next` get its entry.
  vi.advanceTimersByTime(600)
  expect(history.go).toHaveBeenCalledOnce()
  open('next')
  vi.advanceTimersByTime(600)
  history.back()
  settle()
  expect(closed).toEqual(['next'])
})

test('closeTopDrawer asks the top sheet; what follows waits for its entry to go', () => {
  expect(drawers.closeTopDrawer()).toBe(false)
  open('sheet')
  expect(drawers.closeTopDrawer()).toBe(true)
  const next = vi.fn(() => expect(tab.trail()).toBe('/legal/terms'))
  drawers.afterDrawerBack(next)
  expect(next).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(next).toHaveBeenCalledOnce()
})
