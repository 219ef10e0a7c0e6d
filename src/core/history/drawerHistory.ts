import { setSheetLayer, settleHistory, settleHistoryLater, whenDrawerHistoryIdle } from './pageHistory'

/** The open sheets, and anything else that the Back button closes, in the order they opened. */
const openDrawers: { close: () => void }[] = []

setSheetLayer({
  count: () => openDrawers.length,
  cutTo: count => {
    while (openDrawers.length > count) openDrawers.pop()!.close()
  },
})

/** Registers an open sheet as the top one, so that Back closes it. Returns a cleanup that unregisters it. */
export function registerDrawerHistory(close: () => void): () => void {
  const drawer = { close }
  openDrawers.push(drawer)
  settleHistory()
  return () => {
    const index = openDrawers.indexOf(drawer)
    if (index >= 0) openDrawers.splice(index, 1)
    settleHistoryLater()
    // Back belongs to a sheet that has opened above this one, unless the two close together.
    const above = openDrawers[index]
    if (above) setTimeout(() => openDrawers.includes(above) && settleHistory())
  }
}

export const openDrawerCount = () => openDrawers.length

/** Asks the top sheet to close. Returns false when no sheet is open. */
export function closeTopDrawer(): boolean {
  const top = openDrawers.pop()
  if (!top) return false
  settleHistoryLater()
  top.close()
  return true
}

/** Runs the callback once the history entry of a sheet that the same tap closes is gone. */
export function afterDrawerBack(run: () => void) {
  // By the next task the sheet has unregistered.
  setTimeout(whenDrawerHistoryIdle, 0, run)
}
