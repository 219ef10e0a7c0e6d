/**
 * Wraps `history.replaceState`, because other code may call it to tidy the URL without knowing about the open screens.
 * Such a call keeps the entry's screen and sheet depths and its fragment route, so that Back still works.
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
