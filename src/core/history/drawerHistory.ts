import { openScreenCount, setSheetLayer, sheetsChanged, whenDrawerHistoryIdle } from './pageHistory'

interface OpenDrawer {
  close: () => void
  /** How many screens were open when it opened. It closes with the last of them. */
  screens: number
}

/** The open sheets, and anything else that the Back button closes, in the order they opened. */
const openDrawers: OpenDrawer[] = []

const isOrphan = ({ screens }: OpenDrawer) => screens > openScreenCount()

setSheetLayer({
  count: () => openDrawers.filter(drawer => !isOrphan(drawer)).length,
  cutTo: count => {
    while (openDrawers.length > count) openDrawers.pop()!.close()
  },
  closeOrphans: () => {
    for (const { close } of openDrawers.filter(isOrphan)) close()
  },
})

/** Registers an open sheet as the top one, so that Back closes it. Returns a cleanup that unregisters it. */
export function registerDrawerHistory(close: () => void): () => void {
  const drawer = { close, screens: openScreenCount() }
  openDrawers.push(drawer)
  sheetsChanged()
  return () => {
    const index = openDrawers.indexOf(drawer)
    if (index < 0) return
    openDrawers.splice(index, 1)
    // While a sheet is open above this one, Back is meant for that.
    sheetsChanged({ slidesAway: index === openDrawers.length })
  }
}

export const openDrawerCount = () => openDrawers.length

/** Asks the top sheet to close. Returns false when no sheet is open. */
export function closeTopDrawer(): boolean {
  const top = openDrawers.pop()
  if (!top) return false
  sheetsChanged({ slidesAway: true })
  top.close()
  return true
}

/** Runs the callback once the history entry of a sheet that the same tap closes is gone. */
export function afterDrawerBack(run: () => void) {
  // By the next task the sheet has unregistered.
  setTimeout(whenDrawerHistoryIdle, 0, run)
}
