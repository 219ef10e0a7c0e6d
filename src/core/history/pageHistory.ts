import { createEmitter } from '../emitter'

/**
 * The page's history as a row of open screens with the open sheets above them. Stack and sheets only say how many
 * they are; settleHistory brings the entries in line with them. A move of the history lands late, so there is one
 * at a time, and nothing is written before it has landed.
 */

export interface HistoryLayer {
  count: () => number
  /** Back has gone below the layer's newest entries: only so many stay open. */
  cutTo: (count: number) => void
}

export interface ScreenLayer extends HistoryLayer {
  /** The fragment route of the screen at a depth, counted from 1. */
  routeAt: (depth: number) => string
  /** A fragment that the stack did not write: somebody followed a link. */
  openLink: (route: string) => void
}

/** What a history entry stands for; `screens` is null on an entry that the stack did not write. */
interface Place {
  screens: number | null
  sheets: number
}

const landingLimit = 600
const noScreens: ScreenLayer = { count: () => 1, cutTo: () => {}, routeAt: () => '', openLink: () => {} }

let sheetLayer: HistoryLayer = { count: () => 0, cutTo: () => {} }
let screenLayer = noScreens
/** The stack writes the history only while the root page shows it. */
let screensShown = false

/** What the entry shown stands for. After a followed link, which has no state: the one it was followed from. */
let shown = placeOf(history.state)
let awaited: Place | null = null
let landingTimer = 0
let settleTimer = 0
const waiting: (() => void)[] = []
const moves = createEmitter()

export const isRootPath = () => location.pathname === '/'

export function setSheetLayer(layer: HistoryLayer) {
  sheetLayer = layer
}

export function setScreenLayer(layer: ScreenLayer) {
  screenLayer = layer
}

/** The sheet depth that a history state carries. */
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

/** Runs the function now, or once the history stands still. */
export function whenDrawerHistoryIdle(run: () => void) {
  if (isIdle()) run()
  else waiting.push(run)
}

/** Called after every move of the history, its own and the student's, and after a change of the path. */
export const onHistoryMove = moves.subscribe

function tellMoved() {
  if (!isRootPath()) screensShown = false
  moves.emit()
}

function moveBack(steps: number, target: Place) {
  awaited = target
  landingTimer = window.setTimeout(() => {
    // There was nothing to go back to: the entry shown now stands for the place instead.
    awaited = null
    history.replaceState(stateFor(target), '')
    settleHistory()
  }, landingLimit)
  history.go(-steps)
}

/** Settles on the next turn, when sheets that close together, or one that takes another's place, have all said so. */
export function settleHistorySoon() {
  settleTimer ||= window.setTimeout(settleHistory)
}

export function settleHistory() {
  clearTimeout(settleTimer)
  settleTimer = 0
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

/** False while the history has to move first. */
function settleScreens(): boolean {
  const at = placeOf(history.state)
  const written = at.screens ?? 0
  const count = screenLayer.count()
  if (written > count) {
    // Leaving a screen leaves the sheets over it.
    sheetLayer.cutTo(0)
    moveBack(written - count + at.sheets, { screens: count, sheets: 0 })
    return false
  }
  if (written < count && at.sheets > 0) {
    // A screen opened from a sheet goes below the sheets that stay open.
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

/** The stack has changed. */
export function settleScreenHistory() {
  screensShown = isRootPath()
  // A sheet that closes with the same press has not said so yet.
  if (drawerDepthOf(history.state) > 0) settleHistorySoon()
  else settleHistory()
}

/** Opens another page: writes its entry when the sheets of this one are gone. */
export function leavePage(write: () => void) {
  sheetLayer.cutTo(0)
  settleHistory()
  whenDrawerHistoryIdle(() => {
    write()
    tellMoved()
  })
}

/** Changes the address of the page shown; what its entry stands for stays. */
export function rewriteAddress(address: URL) {
  whenDrawerHistoryIdle(() => {
    history.replaceState(history.state, '', address)
    tellMoved()
  })
}

/** The student went Back or Forward: what no longer has an entry closes. */
function followMove(at: Place) {
  sheetLayer.cutTo(at.sheets)
  if (screensShown && at.screens !== null && at.screens < screenLayer.count()) screenLayer.cutTo(at.screens)
}

/** The entry of a link goes again; the stack writes those of the screens that the link opens. */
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

// After a reload the entries of sheets that are gone are still there.
if (drawerDepthOf(history.state) > 0) settleHistorySoon()
