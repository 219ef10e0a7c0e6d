import { drawerDepthOf, onHistoryMove, setSheetLayer, settleHistory, settleHistorySoon } from './pageHistory'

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
    settleHistorySoon()
  }
}

export const openDrawerCount = () => openDrawers.length

/** Asks the top sheet to close. Returns false when no sheet is open. */
export function closeTopDrawer(): boolean {
  const top = openDrawers.pop()
  top?.close()
  return top !== undefined
}

/** Runs the callback once the history entry of a closing sheet is gone, or after `waitMs` at the latest. */
export function afterDrawerBack(run: () => void, waitMs = 400) {
  const isDown = () => drawerDepthOf(history.state) <= openDrawers.length
  if (openDrawers.length === 0 && isDown()) {
    run()
    return
  }
  const finish = () => {
    clearTimeout(timer)
    stop()
    run()
  }
  const timer = setTimeout(finish, waitMs)
  const stop = onHistoryMove(() => {
    if (isDown()) finish()
  })
}
