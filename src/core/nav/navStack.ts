import { create } from 'zustand'
import { isFeatureEnabled } from '../flags/featureFlags'
import { screensChanged, setScreenLayer } from '../history/pageHistory'
import { guardReplaceState } from '../history/replaceGuard'
import { handOffOpenHash } from '../links/openHash'
import { isBookLocked } from './bookGate'
import type { BookRecord } from './bookRecord'
import { type BookSection, type NavEntry, type NavKind, type NoteAttachment, stackRoute, type TabId } from './navEntry'

/** On a wide screen the tutor is docked beside the content, and is not an entry of the stack. */
interface ZerivuDock {
  docked: boolean
  open: boolean
  bookId: string | null
}

interface NavStack {
  /** The screens, bottom first; never empty. */
  stack: NavEntry[]
  /** True when `initStack` replaced the whole stack, which is then shown without a transition. */
  instant: boolean
  dock: ZerivuDock
  initStack: (stack: NavEntry[]) => void
  setTab: (tab: TabId) => void
  /** Like `setTab`, but does nothing while a screen is open above the tabs. */
  swipeTab: (tab: TabId) => void
  /** This and the other `open…` actions that return a boolean return false if the screen may not be opened. */
  openBook: (book: BookRecord) => boolean
  openBookSection: (section: BookSection, chapterId?: string | null) => void
  openReader: (book: BookRecord, page?: number | null) => boolean
  openAttachment: (book: BookRecord, attachment: NoteAttachment) => boolean
  replaceReaderBook: (book: BookRecord) => boolean
  /** Shows a position in the reader, reusing the open reader if there is one. */
  openReaderAt: (book: BookRecord, place: { page: number | null; resourceId: string | null }) => boolean
  openAi: (bookId: string | null) => void
  closeAi: () => void
  setZerivuDocked: (docked: boolean) => void
  openFocus: () => void
  openStudyTab: () => void
  openStudyCrowd: () => void
  openOccasion: () => void
  openMemory: () => boolean
  openDuels: () => boolean
  openDuel: (id: string) => boolean
  /** Goes back to the topmost screen of that kind. Returns false if there is none. */
  returnTo: (kind: NavKind) => boolean
  back: () => void
  _truncateTo: (depth: number) => void
}

const closedDock: ZerivuDock = { docked: false, open: false, bookId: null }

/** A docked tutor is no screen, so a stack that ends with the tutor is shown without it, beside the open dock. */
function besideDock(stack: NavEntry[], dock: ZerivuDock): Pick<NavStack, 'stack' | 'dock'> {
  const top = stack.at(-1)
  if (!dock.docked || top?.kind !== 'ai' || stack.length === 1) return { stack, dock }
  return { stack: stack.slice(0, -1), dock: { docked: true, open: true, bookId: top.bookId } }
}

let jumps = 0

export const useNavStack = create<NavStack>()((set, get) => {
  /** Sets the stack and updates the browser history to match. */
  const show = (
    stack: NavEntry[],
    { instant = false, dock = get().dock, slidesAway = false }: Partial<NavStack> & { slidesAway?: boolean } = {},
  ) => {
    set({ ...besideDock(stack, dock), instant })
    screensChanged({ slidesAway })
  }
  const push = (entry: NavEntry) => show([...get().stack, entry])
  const pushUnlessLocked = (entry: NavEntry & { book: BookRecord }) => {
    if (isBookLocked(entry.book)) return false
    push(entry)
    return true
  }
  const isOnTop = (kind: NavKind) => get().stack.at(-1)?.kind === kind

  return {
    stack: [{ kind: 'tab', tab: 'home' }],
    instant: false,
    dock: closedDock,

    initStack: stack => show(stack, { instant: true }),
    setTab: tab => show([{ kind: 'tab', tab }]),
    swipeTab: tab => {
      const [bottom, above] = get().stack
      if (!above && bottom?.kind === 'tab' && bottom.tab !== tab) get().setTab(tab)
    },

    openBook: book => pushUnlessLocked({ kind: 'book', book }),
    openBookSection: (section, chapterId = null) => push({ kind: 'bookSection', section, chapterId }),
    openReader: (book, page = null) => pushUnlessLocked({ kind: 'reader', book, page }),
    openAttachment: (book, attachment) => pushUnlessLocked({ kind: 'reader', book, page: null, attachment }),
    replaceReaderBook: book => {
      if (isBookLocked(book)) return false
      const { stack } = get()
      const reader = stack.findIndex(entry => entry.kind === 'reader')
      if (reader >= 0) show(stack.with(reader, { kind: 'reader', book, page: null }))
      return true
    },
    openReaderAt: (book, { page, resourceId }) => {
      if (isBookLocked(book)) return false
      const { stack, dock } = get()
      const reader = stack.findIndex(entry => entry.kind === 'reader')
      const tutor = dock.docked ? -1 : stack.findIndex(entry => entry.kind === 'ai')
      // Back leads from the page to the answer that named it.
      const below = reader >= 0 ? reader : tutor >= 0 ? tutor + 1 : stack.length
      show([...stack.slice(0, below), { kind: 'reader', book, page, resourceId, jump: ++jumps }])
      return true
    },

    openAi: bookId => {
      const top = get().stack.at(-1)
      if (get().dock.docked) set({ dock: { docked: true, open: true, bookId }, instant: false })
      // While its code is still coming, a student may tap again.
      else if (top?.kind !== 'ai' || top.bookId !== bookId) push({ kind: 'ai', bookId })
    },
    closeAi: () => {
      const { dock, back } = get()
      if (dock.docked) set({ dock: { ...dock, open: false }, instant: false })
      else back()
    },
    setZerivuDocked: docked => {
      const { stack, dock } = get()
      if (docked === dock.docked) return
      const isOpen = dock.docked && dock.open
      show(isOpen ? [...stack, { kind: 'ai', bookId: dock.bookId }] : stack, { dock: { ...closedDock, docked } })
    },

    openFocus: () => push({ kind: 'focus' }),
    openStudyTab: () => show([{ kind: 'tab', tab: 'study' }], { dock: { ...get().dock, open: false } }),
    openStudyCrowd: () => push({ kind: 'studyCrowd' }),
    openOccasion: () => push({ kind: 'occasion' }),
    openMemory: () => {
      if (!isFeatureEnabled('zerivu_memory')) return false
      if (!isOnTop('memory')) push({ kind: 'memory' })
      return true
    },
    openDuels: () => {
      if (!isFeatureEnabled('duels')) return false
      push({ kind: 'duels' })
      return true
    },
    openDuel: id => {
      if (!isFeatureEnabled('duels')) return false
      const top = get().stack.at(-1)
      if (top?.kind !== 'duel' || top.id !== id) push({ kind: 'duel', id })
      return true
    },

    returnTo: kind => {
      const { stack } = get()
      const index = stack.findLastIndex(entry => entry.kind === kind)
      if (index >= 0 && index < stack.length - 1) show(stack.slice(0, index + 1))
      return index >= 0
    },
    back: () => {
      const { stack } = get()
      // The tutor slides away as a sheet does.
      if (stack.length > 1) show(stack.slice(0, -1), { slidesAway: isOnTop('ai') })
    },
    _truncateTo: depth => {
      const { stack, dock } = get()
      set({ ...besideDock(stack.slice(0, Math.max(1, depth)), dock), instant: false })
    },
  }
})

setScreenLayer({
  count: () => useNavStack.getState().stack.length,
  cutTo: depth => useNavStack.getState()._truncateTo(depth),
  routeAt: depth => stackRoute(useNavStack.getState().stack.slice(0, depth)),
  openLink: handOffOpenHash,
})
guardReplaceState()

export const selectCurrentTab = ({ stack: [bottom] }: NavStack): TabId => (bottom?.kind === 'tab' ? bottom.tab : 'home')

/** Selects the book of the topmost book page. There can be two: a collection's, and above it one of its books'. */
export const selectOpenBook = ({ stack }: NavStack) => stack.findLast(entry => entry.kind === 'book')?.book ?? null

const openReader = ({ stack }: NavStack) => stack.find(entry => entry.kind === 'reader')

export const selectReaderBook = (state: NavStack) => openReader(state)?.book ?? null

export const selectReaderResourceId = (state: NavStack) => openReader(state)?.resourceId ?? null

/** A screen that was opened from the tutor covers it until the student goes back. */
export const selectAiOpen = ({ stack, dock }: NavStack) => (dock.docked ? dock.open : stack.at(-1)?.kind === 'ai')

export const selectAiBookId = ({ stack, dock }: NavStack) =>
  dock.docked ? dock.bookId : (stack.findLast(entry => entry.kind === 'ai')?.bookId ?? null)

export const selectAiDockOpen = ({ dock }: NavStack) => dock.docked && dock.open
