import { create } from 'zustand'
import type { BookRecord } from '@/core/nav/bookRecord'

/** A grade's number, or "other" for the books that belong to no grade. */
export type GradeKey = number | 'other'

export interface ShelfChange {
  id: string
  title: string
  book: BookRecord
  action: 'add' | 'remove'
  /** The time of the change. */
  key: number
}

interface LibraryViewState {
  tab: 'mine' | 'explore'
  /** What the explore tab lists. */
  kind: 'all' | 'handouts'
  /** The grade picked in the explore tab, or null for the student's own. */
  grade: GradeKey | null
  /** The books that were added from the library since the app was loaded, oldest first. */
  fresh: string[]
  /** The last change made from the library, which its toast can take back. */
  undo: ShelfChange | null
  setTab: (tab: LibraryViewState['tab']) => void
  setKind: (kind: LibraryViewState['kind']) => void
  setGrade: (grade: GradeKey | null) => void
}

export const useLibraryViewStore = create<LibraryViewState>()(set => ({
  tab: 'mine',
  kind: 'all',
  grade: null,
  fresh: [],
  undo: null,
  setTab: tab => set({ tab }),
  setKind: kind => set({ kind }),
  setGrade: grade => set({ grade }),
}))

/** Steers the library to a tab, and to a kind when one is given; the caller opens the library itself. */
export const setLibraryTab = (tab: LibraryViewState['tab'], kind = useLibraryViewStore.getState().kind) =>
  useLibraryViewStore.setState({ tab, kind })
