import {
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { usePrintedPages } from '../state/printedPages'
import { spreadSetting } from '../state/spread'
import type { WorkspaceProps } from './workspaceProps'

/** Decides from the workspace's size whether panels dock beside the pages, and whether pages are paired. */
export function useWorkspaceLayout(
  root: RefObject<HTMLElement | null>,
  { state, dispatch, pages, ownFile }: WorkspaceProps,
) {
  /** How many panels fit beside the pages. */
  const [dock, setDock] = useState(0)
  const [spreadFits, setSpreadFits] = useState(false)
  useLayoutEffect(() => {
    const element = root.current!
    const observer = new ResizeObserver(() => {
      const { offsetWidth: width, offsetHeight: height } = element
      setDock(width >= 1280 ? 2 : width >= 960 ? 1 : 0)
      setSpreadFits(width >= 900 && width / height >= 1.2)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [root])

  const { sidebarOpen, notesOpen } = state
  const wasSidebarOpen = useRef(sidebarOpen)
  useLayoutEffect(() => {
    // Where only one panel fits, the one that was open first makes way.
    if (dock === 1 && sidebarOpen && notesOpen)
      dispatch({ type: wasSidebarOpen.current ? 'toggleSidebar' : 'toggleNotes' })
    wasSidebarOpen.current = sidebarOpen
  }, [dock, sidebarOpen, notesOpen, dispatch])

  const wantsPairs = useSyncExternalStore(spreadSetting.subscribe, spreadSetting.read) === 'auto'
  const canPair = spreadFits && !ownFile && pages.setSpreadGrouping !== null
  const hasDockedPanel = dock > 0 && (sidebarOpen || notesOpen) && !state.immersive
  // As in the printed book, page 2 begins a pair.
  const bookGrouping = usePrintedPages().pdf(2) % 2 === 0 ? 'even' : 'odd'
  const grouping = canPair && wantsPairs && !hasDockedPanel ? bookGrouping : 'none'
  const applyGrouping = useEffectEvent(() => {
    if (grouping !== pages.spreadGrouping) pages.setSpreadGrouping?.(grouping)
  })
  useEffect(() => applyGrouping(), [grouping])

  const spread = { on: wantsPairs, onToggle: () => spreadSetting.write(wantsPairs ? 'single' : 'auto') }
  return { docked: dock > 0, spread: canPair ? spread : undefined }
}
