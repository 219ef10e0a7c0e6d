import { drawerDepthOf, onHistoryMove, setSheetLayer, settleHistory, settleHistorySoon } from './pageHistory'

/** The open sheets, and what else closes with Back, in the order they opened. */
const openDrawers: { close: () => void }[] = []

setSheetLayer({
  count: () => openDrawers.length,
  cutTo: count => {
    while (openDrawers.length > count) openDrawers.pop()!.close()
  },
})

/** Puts an open sheet on top, so that Back closes it. The returned function takes it off again. */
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

/** Asks the top sheet to close; false when there is none. */
export function closeTopDrawer(): boolean {
  const top = openDrawers.pop()
  top?.close()
  return top !== undefined
}

/** Runs the function once the history entry of a closing sheet is gone, or after the wait. */
export function afterDrawerBack(run: () => void, wait = 400) {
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
  const timer = setTimeout(finish, wait)
  const stop = onHistoryMove(() => {
    if (isDown()) finish()
  })
}
