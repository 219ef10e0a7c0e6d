/**
 * Other code may tidy the page's address without knowing the open screens. Then the entry goes on standing for what
 * it stood for, and the fragment keeps its route.
 */
export function guardReplaceState() {
  const replaceState = history.replaceState.bind(history)
  history.replaceState = (state, title, address) => {
    const { navDepth, studyDrawer } = history.state ?? {}
    const target = new URL(address ?? location.href, location.href)
    if (typeof navDepth !== 'number' || state?.navDepth !== undefined || target.pathname !== location.pathname) {
      return replaceState(state, title, address)
    }
    target.hash = location.hash
    replaceState({ ...state, navDepth, ...(studyDrawer === undefined ? {} : { studyDrawer }) }, title, target)
  }
}
