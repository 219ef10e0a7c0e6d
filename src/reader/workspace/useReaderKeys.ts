import { type RefObject, useEffect, useEffectEvent } from 'react'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { useScreenActive } from '@/ui/env/screenActive'
import { useBackOut } from '../useBackOut'
import type { WorkspaceProps } from './workspaceProps'

/**
 * The reader's keyboard shortcuts and the Back button. A sheet or another screen that lies over the reader keeps the keys
 * to itself.
 */
export function useReaderKeys(root: RefObject<HTMLElement | null>, props: WorkspaceProps) {
  const { state, dispatch } = props
  const isActive = useScreenActive()
  const modes = [
    useBackOut(state.tool !== 'read', () => dispatch({ type: 'resetTool' })),
    useBackOut(state.immersive, () => dispatch({ type: 'toggleImmersive' })),
  ]
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const target = event.target as HTMLElement
    // The reader's own modes count as drawers too, and take nothing from the keys.
    const isCovered = openDrawerCount() > modes.filter(takesBack => takesBack).length
    if (isCovered || (target !== document.body && !root.current?.contains(target))) return
    if (event.key === 'Escape') return backOut(props)
    if (target.isContentEditable || target.closest('input, textarea, select')) return
    const run = event.ctrlKey || event.metaKey ? commandFor(event, props) : pageMoveFor(event, props)
    if (!run) return
    event.preventDefault()
    run()
  })
  useEffect(() => {
    if (!isActive) return
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isActive])
}

function backOut({ state, dispatch }: WorkspaceProps) {
  if (state.tool === 'snapshot') dispatch({ type: 'resetTool' })
  else dispatch({ type: state.immersive ? 'toggleImmersive' : 'closeOverlays' })
}

function commandFor({ key, code, shiftKey }: KeyboardEvent, { state, dispatch, pages }: WorkspaceProps) {
  // On a Persian keyboard the same keys give other letters and digits, so these are known by their place.
  switch (/^[ -~]$/.test(key) ? key.toLowerCase() : code.replace(/^(Key|Digit)/, '').toLowerCase()) {
    case 'z':
      return shiftKey ? pages.redo : pages.undo
    case 'f':
      return () => !state.searchOpen && dispatch({ type: 'toggleSearch' })
    case '=':
    case '+':
      return pages.zoomIn
    case '-':
      return pages.zoomOut
    case '0':
      return pages.fitWidth
  }
}

function pageMoveFor({ key, altKey, shiftKey, target }: KeyboardEvent, { state, pages }: WorkspaceProps) {
  if (altKey || state.tool === 'snapshot') return
  switch (key) {
    // The pages of a Persian book run to the left.
    case 'ArrowLeft':
    case 'PageDown':
      return () => pages.turn(1)
    case 'ArrowRight':
    case 'PageUp':
      return () => pages.turn(-1)
    case ' ':
      return (target as Element).closest('button, a, [role="button"]') ? undefined : () => pages.turn(shiftKey ? -1 : 1)
    case 'Home':
      return () => pages.goToPage(1)
    case 'End':
      return () => pages.goToPage(pages.totalPages)
  }
}
