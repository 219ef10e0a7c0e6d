import { createEmitter } from '../emitter'

/**
 * Keeps the browser history in step with the UI: one entry for each open screen, then one for each open sheet. The
 * navigation stack and the sheets only report how many are open, and `settleHistory` adds or removes entries to match.
 * `history.go` is asynchronous, so only one move runs at a time and nothing is written until it has finished.
 */

interface HistoryLayer {
  count: () => number
  /** Closes everything but the first `count` items, for example after Back has removed their entries. */
  cutTo: (count: number) => void
}

interface ScreenLayer extends HistoryLayer {
  /** Returns the fragment route of the screen at a depth, counted from 1. */
  routeAt: (depth: number) => string
  /** Is called when the student follows a link to a fragment that the stack did not write. */
  openLink: (route: string) => void
}

/** How many screens and sheets are open at a history entry. `screens` is null if the stack did not write it. */
interface Place {
  screens: number | null
  sheets: number
}

/** How long to wait for the popstate event of our own move before giving up on it. */
const landingLimitMs = 600
/** A sheet slides away for most of this time. A Back that comes sooner was still meant for the sheet. */
const closingMs = 600
const noScreens: ScreenLayer = { count: () => 1, cutTo: () => {}, routeAt: () => '', openLink: () => {} }

let sheetLayer: HistoryLayer = { count: () => 0, cutTo: () => {} }
let screenLayer = noScreens
/** Whether the root page is showing the navigation stack. Only then are the screens' entries written. */
let screensShown = false

/**
 * The place of the current entry. The entry of a followed link has no state, so there this keeps the place that the
 * link was followed from.
 */
let shown = placeOf(history.state)
/** The target of our own move while that move is still in progress. */
let awaited: Place | null = null
let landingTimer = 0
let settleTimer = 0
let closingTimer = 0
const waiting: (() => void)[] = []
const moves = createEmitter()

export const isRootPath = () => location.pathname === '/'

export function setSheetLayer(layer: HistoryLayer) {
  sheetLayer = layer
}

export function setScreenLayer(layer: ScreenLayer) {
  screenLayer = layer
}

/** Returns the number of open sheets that a history state records. */
export function drawerDepthOf(state: unknown): number {
  const depth = (state as { studyDrawer?: unknown } | null)?.studyDrawer
  return typeof depth === 'number' ? depth : 0
}

function placeOf(state: unknown): Place {
  const depth = (state as { navDepth?: unknown } | null)?.navDepth
  return { screens: typeof depth === 'number' ? depth : null, sheets: drawerDepthOf(state) }
}

function stateFor({ screens, sheets }: Place) {
  const { navDepth, studyDrawer, ...rest } = history.state ?? {}
  return { ...rest, ...(screens === null ? {} : { navDepth: screens }), ...(sheets > 0 ? { studyDrawer: sheets } : {}) }
}

const isIdle = () => awaited === null && settleTimer === 0

/** Runs the callback now, or as soon as no history move or update is pending. */
export function whenDrawerHistoryIdle(run: () => void) {
  if (closingTimer) settleHistory()
  if (isIdle()) run()
  else waiting.push(run)
}

/**
 * Calls the listener after every history move, whether ours or the student's, and after a change of address. Returns
 * its cleanup.
 */
export const onHistoryMove = moves.subscribe

function tellMoved() {
  if (!isRootPath()) screensShown = false
  moves.emit()
}

function moveBack(steps: number, target: Place) {
  awaited = target
  landingTimer = window.setTimeout(() => {
    // No popstate event came, so there was nothing to go back to. The current entry becomes the target instead.
    awaited = null
    history.replaceState(stateFor(target), '')
    settleHistory()
  }, landingLimitMs)
  history.go(-steps)
}

/**
 * Runs `settleHistory` in the next task. By then, sheets that close together or replace one another have all registered
 * or unregistered, and one update covers them all.
 */
export function settleHistorySoon() {
  settleTimer ||= window.setTimeout(settleHistory)
}

/**
 * Runs `settleHistory` once a closing sheet is gone. Until then its entry stays, and an impatient Back removes that
 * instead of leaving what is below the sheet. Whatever opens in the meantime settles the history at once.
 */
export function settleHistoryLater() {
  clearTimeout(closingTimer)
  closingTimer = window.setTimeout(settleHistory, closingMs)
}

/** Returns whether a sheet has just closed, so that Back is still meant for it. */
export const isSheetClosing = () => closingTimer !== 0

export function settleHistory() {
  clearTimeout(settleTimer)
  clearTimeout(closingTimer)
  settleTimer = closingTimer = 0
  if (awaited) return
  if (screensShown && !settleScreens()) return
  const at = placeOf(history.state)
  const sheets = sheetLayer.count()
  if (at.sheets > sheets) return moveBack(at.sheets - sheets, { ...at, sheets })
  for (let depth = at.sheets + 1; depth <= sheets; depth++) {
    history.pushState(stateFor({ ...at, sheets: depth }), '')
  }
  shown = placeOf(history.state)
  while (isIdle() && waiting.length > 0) waiting.shift()!()
}

/** Updates the screens' entries. Returns false if it had to start a move back, which must finish first. */
function settleScreens(): boolean {
  const at = placeOf(history.state)
  const written = at.screens ?? 0
  const count = screenLayer.count()
  if (written > count) {
    // Closing a screen also closes the sheets over it. Those without an entry have opened since, on what lies below.
    if (at.sheets > 0) sheetLayer.cutTo(0)
    moveBack(written - count + at.sheets, { screens: count, sheets: 0 })
    return false
  }
  if (written < count && at.sheets > 0) {
    // A new screen's entry belongs below those of the open sheets, so theirs are removed now and pushed again later.
    moveBack(at.sheets, { ...at, sheets: 0 })
    return false
  }
  const current = Math.max(written, 1)
  if (at.screens === null || location.hash !== screenLayer.routeAt(current)) {
    history.replaceState(stateFor({ ...at, screens: current }), '', screenLayer.routeAt(current))
  }
  for (let depth = current + 1; depth <= count; depth++) {
    history.pushState(stateFor({ screens: depth, sheets: 0 }), '', screenLayer.routeAt(depth))
  }
  return true
}

/** Updates the history after the navigation stack has changed. */
export function settleScreenHistory() {
  screensShown = isRootPath()
  // A sheet that is closed by the same tap has not unregistered yet, so the update waits for it.
  if (drawerDepthOf(history.state) > 0) settleHistorySoon()
  else settleHistory()
}

/** Opens another page: closes this page's sheets, and calls `write` once their history entries are gone. */
export function leavePage(write: () => void) {
  sheetLayer.cutTo(0)
  settleHistory()
  whenDrawerHistoryIdle(() => {
    write()
    tellMoved()
  })
}

/** Returns how many entries of a flow of steps, such as the sign-in, lie below the current one. */
export const stepDepth = (): number => history.state?.stepDepth ?? 0

/** Like `leavePage`, but first goes back to the entry on which the flow of steps began. */
export function leaveFlow(write: () => void) {
  leavePage(() => {
    if (stepDepth() > 0) moveBack(stepDepth(), { screens: null, sheets: 0 })
    leavePage(write)
  })
}

/** Changes the URL of the current entry and keeps its state. */
export function rewriteAddress(address: URL) {
  whenDrawerHistoryIdle(() => {
    history.replaceState(history.state, '', address)
    tellMoved()
  })
}

/** Closes the sheets and screens that have no entry any more after the student went Back or Forward. */
function followMove(at: Place) {
  sheetLayer.cutTo(at.sheets)
  if (screensShown && at.screens !== null && at.screens < screenLayer.count()) screenLayer.cutTo(at.screens)
}

/**
 * Removes the entry that the browser added for a followed link and passes the route on. The stack then writes its own
 * entries for the screens that the link opens.
 */
function followLink(from: Place) {
  const route = location.hash
  sheetLayer.cutTo(0)
  if (route === screenLayer.routeAt(screenLayer.count())) history.replaceState(stateFor(from), '')
  else moveBack(1 + from.sheets, { ...from, sheets: 0 })
  screenLayer.openLink(route)
}

window.addEventListener('popstate', event => {
  const at = placeOf(event.state)
  const from = shown
  const isOwn = awaited !== null && at.screens === awaited.screens && at.sheets === awaited.sheets
  clearTimeout(landingTimer)
  awaited = null
  if (screensShown && isRootPath() && at.screens === null) followLink(from)
  else {
    shown = at
    if (!isOwn) followMove(at)
  }
  tellMoved()
  settleHistory()
})

// A reload closes the sheets but keeps their history entries, so those have to be removed. The route of the top one is
// taken along, because the reader's page can change while Back would only put a tool away.
if (drawerDepthOf(history.state) > 0) {
  const route = location.hash
  settleHistorySoon()
  whenDrawerHistoryIdle(() => {
    if (!screensShown && isRootPath()) history.replaceState(history.state, '', route)
  })
}
