import { type RefObject, useLayoutEffect, useRef } from 'react'

const quietly = { preventScroll: true }

/** Keeps the focus out of the page while the sheet lies over it, and gives it back when the sheet closes. */
export function useSheetFocus(sheet: RefObject<HTMLElement | null>, open: boolean, docked: boolean) {
  const opener = useRef<Element>(null)
  useLayoutEffect(() => {
    if (open) {
      opener.current = document.activeElement
      return
    }
    // This is no cleanup, because React undoes what a layout effect's cleanup does to the focus.
    const focused = document.activeElement
    if (!(focused instanceof HTMLElement && sheet.current?.contains(focused))) return
    focused.blur()
    // A field would bring the phone's keyboard back up.
    if (opener.current instanceof HTMLButtonElement) opener.current.focus(quietly)
  }, [sheet, open])

  const wasDocked = useRef(false)
  useLayoutEffect(() => {
    const element = sheet.current
    const isNarrowed = wasDocked.current
    wasDocked.current = open && docked
    if (!open || docked || !element) return
    const focused = document.activeElement
    // A sheet that lay over the docked column stays above it in a narrower window, and keeps the focus.
    const isUnderSheet = isNarrowed && focused?.closest('[data-slot="drawer-popup"]')
    if (!isUnderSheet && !element.contains(focused)) element.focus(quietly)
    const bringBack = ({ target }: FocusEvent) => {
      if (target instanceof Element && target.closest('[data-page-covered]')) element.focus(quietly)
    }
    document.addEventListener('focusin', bringBack)
    return () => document.removeEventListener('focusin', bringBack)
  }, [sheet, open, docked])
}
