import { create } from 'zustand'

interface LibraryView {
  tab: 'mine' | 'explore'
  /** What the explore tab lists. */
  kind: 'all' | 'handouts'
}

export const useLibraryViewStore = create<LibraryView>()(() => ({ tab: 'mine', kind: 'all' }))

/** Steers the library to a tab, and to a kind when one is given; the caller opens the library itself. */
export const setLibraryTab = (tab: LibraryView['tab'], kind = useLibraryViewStore.getState().kind) =>
  useLibraryViewStore.setState({ tab, kind })
