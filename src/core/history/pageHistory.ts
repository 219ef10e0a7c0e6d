import { createEmitter } from '../emitter'

/**
 * Keeps the browser history in step with the UI: one entry for each open screen, then one for each open sheet. The
 * navigation stack and the sheets only say what has changed. `settle` then compares the current entry with what is open,
 * and decides what to add or remove, and when:
 *
 * - What has opened gets its entry at once, or takes over the entry of a sheet that has just closed.
 * - What has closed loses its entry at once. If there are sheets, it does so in the next task, because one tap may close
 *   and open several things.
 * - A sheet, or the tutor, keeps its entry while it slides away. An impatient Back removes that entry, instead of leaving
 *   what is below.
 *
 * `history.go` is asynchronous, so only one move runs at a time and nothing is written until it has finished.
 */

interface HistoryLayer {
  count: () => number
  /** Closes everything but the first `count` items, for example after Back has removed their entries. */
  cutTo: (count: number) => void
}

interface SheetLayer extends HistoryLayer {
  /** Closes the sheets whose screen has closed. They no longer count. */
  closeOrphans: () => void
}

interface ScreenLayer extends HistoryLayer {
  /** Returns the fragment route of the screen at a depth, counted from 1. */
  routeAt: (depth: number) => string
  /** Is called when the student follows a link to a fragment that the stack did not write. */
  openLink: (route: string) => void
}

/** How many screens and sheets are open at a history entry. `screens` is 0 if the stack did not write it. */
interface Place {
  screens: number
  sheets: number
}

/** How long to wait for the popstate event of our own move before giving up on it. */
const landingLimitMs = 600
/** A sheet slides away for most of this time. */
const slidingMs = 600
const noScreens: ScreenLayer = { count: () => 1, cutTo: () => {}, routeAt: () => '', openLink: () => {} }

let sheetLayer: SheetLayer = { count: () => 0, cutTo: () => {}, closeOrphans: () => {} }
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
/** Starts the next move back, or gives up on the one in progress. */
let timer = 0
/** When the last thing that closed will have slid away, in the time of `performance.now`. */
let slidesUntil = 0
const waiting: (() => void)[] = []
const moves = createEmitter()
const studentMoves = createEmitter()

export const isRootPath = () => location.pathname === '/'

export function setSheetLayer(layer: SheetLayer) {
  sheetLayer = layer
}

export function setScreenLayer(layer: ScreenLayer) {
  screenLayer = layer
}

export const openScreenCount = () => screenLayer.count()

/** Returns the number of open sheets that a history state records. */
export function drawerDepthOf(state: unknown): number {
  const depth = (state as { studyDrawer?: unknown } | null)?.studyDrawer
  return typeof depth === 'number' ? depth : 0
}

function placeOf(state: unknown): Place {
  const depth = (state as { navDepth?: unknown } | null)?.navDepth
  return { screens: typeof depth === 'number' ? depth : 0, sheets: drawerDepthOf(state) }
}

function stateFor({ screens, sheets }: Place) {
  const { navDepth, studyDrawer, ...rest } = history.state ?? {}
  return { ...rest, ...(screens > 0 ? { navDepth: screens } : {}), ...(sheets > 0 ? { studyDrawer: sheets } : {}) }
}

/** Says that a sheet has opened or closed, and whether it slides away now, so that Back is still meant for it. */
export function sheetsChanged({ slidesAway = false } = {}) {
  slidesUntil = slidesAway ? performance.now() + slidingMs : 0
  settle()
}

/** Says the same of the screens. */
export function screensChanged(change?: { slidesAway: boolean }) {
  screensShown = isRootPath()
  sheetsChanged(change)
  // By the next task, the sheets that the same tap closes have unregistered, and aren't asked a second time.
  setTimeout(() => sheetLayer.closeOrphans())
}

/** Says that an open screen has another route now. */
export const routeChanged = () => settle()

/** Returns whether something still slides away, so that Back is meant for it. */
export const isSheetClosing = () => performance.now() < slidesUntil

/** Runs the callback once the history is in step with what is open, which may be now. */
export function whenDrawerHistoryIdle(run: () => void) {
  waiting.push(run)
  settle()
}

function settle() {
  if (awaited) return
  clearTimeout(timer)
  const at = placeOf(history.state)
  const open = { screens: screensShown ? screenLayer.count() : at.screens, sheets: sheetLayer.count() }
  // The entries of the sheets lie above those of all screens, so none can stay when a screen is added or removed.
  const kept = {
    screens: Math.min(at.screens, open.screens),
    sheets: at.screens === open.screens ? Math.min(at.sheets, open.sheets) : 0,
  }
  const surplus = at.screens - kept.screens + at.sheets - kept.sheets
  if (surplus > 0) {
    // Whatever needs the history now doesn't wait for what slides away.
    const isNeeded = kept.screens < open.screens || kept.sheets < open.sheets || waiting.length > 0
    const waitMs = isNeeded ? 0 : slidesUntil - performance.now()
    if (at.sheets === 0 && waitMs <= 0) moveBack(surplus, kept)
    else timer = window.setTimeout(moveBack, waitMs, surplus, kept)
    return
  }
  if (screensShown) writeScreens(at, open.screens)
  for (let sheets = at.sheets + 1; sheets <= open.sheets; sheets++) {
    history.pushState(stateFor({ ...open, sheets }), '')
  }
  shown = placeOf(history.state)
  const run = waiting.shift()
  if (!run) return
  run()
  // It may have opened or closed something, which comes before the next callback.
  settle()
}

/** Corrects the route of the current entry, and adds those of the screens above it. */
function writeScreens(at: Place, count: number) {
  const current = Math.max(at.screens, 1)
  if (at.screens === 0 || location.hash !== screenLayer.routeAt(current)) {
    history.replaceState(stateFor({ ...at, screens: current }), '', screenLayer.routeAt(current))
  }
  for (let screens = current + 1; screens <= count; screens++) {
    history.pushState(stateFor({ screens, sheets: 0 }), '', screenLayer.routeAt(screens))
  }
}

function moveBack(steps: number, target: Place) {
  awaited = target
  clearTimeout(timer)
  timer = window.setTimeout(() => {
    // No popstate event came, so there was nothing to go back to. The current entry becomes the target instead.
    awaited = null
    history.replaceState(stateFor(target), '')
    settle()
  }, landingLimitMs)
  history.go(-steps)
}

/**
 * Calls the listener after every history move, whether ours or the student's, and after a change of address. Returns
 * its cleanup.
 */
export const onHistoryMove = moves.subscribe

/** Calls the listener when the student has gone Back or Forward herself. Returns its cleanup. */
export const onStudentMove = studentMoves.subscribe

function tellMoved() {
  if (!isRootPath()) screensShown = false
  moves.emit()
}

/** Opens another page: closes this page's sheets, and calls `write` once their history entries are gone. */
export function leavePage(write: () => void) {
  sheetLayer.cutTo(0)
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
    if (stepDepth() > 0) moveBack(stepDepth(), { screens: 0, sheets: 0 })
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
  // The next Back is meant for what is seen now.
  slidesUntil = 0
  studentMoves.emit()
  sheetLayer.cutTo(at.sheets)
  if (screensShown && at.screens < screenLayer.count()) screenLayer.cutTo(at.screens)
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
  awaited = null
  if (screensShown && isRootPath() && at.screens === 0) followLink(from)
  else {
    shown = at
    if (!isOwn) followMove(at)
  }
  tellMoved()
  settle()
})

// A reload closes the sheets but keeps their history entries, so those have to be removed. The route of the top one is
// taken along, because the reader's page can change while Back would only put a tool away.
if (drawerDepthOf(history.state) > 0) {
  const route = location.hash
  whenDrawerHistoryIdle(() => {
    if (!screensShown && isRootPath()) history.replaceState(history.state, '', route)
  })
}
