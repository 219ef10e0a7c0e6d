/*
 * Renders the floating bar that turns pages, jumps to a typed page, zooms, and opens the sidebar,
 * the search and the menu of view commands. The page, the zoom and the panels belong to the
 * parent: the bar reads them from props and reports presses through callbacks. It keeps just two
 * pieces of state, whether the menu is open and the digits being typed in `PageField`. Opening the
 * menu also registers it with the drawer history, and `closeMenu` returns the focus to the button
 * that opened it.
 */
import { type Ref, useEffect, useRef, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { coachAttr } from '@/ui/activity/coachTarget'
import { IconButton } from '@/ui/controls/IconButton'
import { selectOnFocus } from '@/ui/controls/selectOnFocus'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { AnimatePresence } from '@/ui/motion/m'
import { usePrintedPages } from '../state/printedPages'
import { PageBarMenu, type ViewCommands } from './PageBarMenu'

/**
 * The field displays Persian digits, so edited text contains them. Folding has to come first: in
 * JavaScript `\D` matches everything but 0 to 9, and would strip Persian digits as well.
 */
const normalizePageDigits = (text: string) => foldDigits(text).replace(/\D/g, '')

/**
 * `pointer-events-auto` makes the bar clickable inside a wrapper that lets taps through to the
 * page on either side of it.
 */
export const floatingBar =
  'pointer-events-auto flex items-center rounded-vm-lg bg-surf p-1 shadow-vm-float inset-ring inset-ring-line-strong'

interface ReaderPageBarProps extends ViewCommands {
  page: number
  totalPages: number
  /** No document is open. */
  disabled: boolean
  sidebarOpen: boolean
  searchOpen: boolean
  /** Without it, the bar has no zoom buttons. */
  onZoom?: (direction: 1 | -1) => void
  onTurn: (direction: 1 | -1) => void
  /**
   * Receives the result of `numbering.pdf` for the typed number. The bar checks no range, so the
   * receiver has to cope with a number beyond the last page.
   */
  onGoToPage: (page: number) => void
  onToggleSidebar: () => void
  onToggleSearch: () => void
}

export function ReaderPageBar(props: ReaderPageBarProps) {
  const { page, totalPages, disabled, onTurn, onZoom } = props
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const menuButton = useRef<HTMLButtonElement>(null)
  // Back closes the menu, and not the book.
  useEffect(() => {
    // The value returned by `registerDrawerHistory` becomes the effect's cleanup, so the entry is
    // released however the menu closes, and also when the bar unmounts.
    if (isMenuOpen) return registerDrawerHistory(() => setIsMenuOpen(false))
  }, [isMenuOpen])

  // Shared by the menu and by the invisible full-screen button behind it, which catches taps
  // outside. The focus has to move because the focused menu item is about to be removed.
  function closeMenu() {
    setIsMenuOpen(false)
    menuButton.current?.focus({ preventScroll: true })
  }
  return (
    <div className="pointer-events-none absolute inset-x-0 bottom-2.5 z-30 flex justify-center">
      <div {...coachAttr('reader.pages')} className={`relative ${floatingBar}`}>
        <PageBarButton icon="back" label="صفحهٔ قبل" off={disabled || page <= 1} onPress={() => onTurn(-1)} />
        <PageField key={page} {...props} />
        <PageBarButton icon="fwd" label="صفحهٔ بعد" off={disabled || page >= totalPages} onPress={() => onTurn(1)} />
        <BarDivider />
        {onZoom && (
          <>
            <PageBarButton icon="minus" label="کوچک‌نمایی" off={disabled} onPress={() => onZoom(-1)} />
            <PageBarButton icon="plus" label="بزرگ‌نمایی" off={disabled} onPress={() => onZoom(1)} />
            <BarDivider />
          </>
        )}
        <PageBarButton icon="list" label="فهرست و صفحه‌ها" on={props.sidebarOpen} onPress={props.onToggleSidebar} />
        <PageBarButton
          icon="search"
          label="جست‌وجو در کتاب"
          on={props.searchOpen}
          off={disabled}
          onPress={props.onToggleSearch}
        />
        <PageBarButton
          ref={menuButton}
          icon="more"
          label="بیشتر"
          on={isMenuOpen}
          onPress={() => setIsMenuOpen(!isMenuOpen)}
        />
        {isMenuOpen && (
          <button
            type="button"
            aria-label="بستن"
            tabIndex={-1}
            onClick={closeMenu}
            className="fixed inset-0 cursor-default!"
          />
        )}
        <AnimatePresence>{isMenuOpen && <PageBarMenu {...props} onClose={closeMenu} />}</AnimatePresence>
      </div>
    </div>
  )
}

/**
 * Shows the current page until the student types, then the draft. The bar gives it the page as its
 * key, so turning the page remounts it and drops a half-typed number.
 */
function PageField({ page, totalPages, onGoToPage }: ReaderPageBarProps) {
  const numbering = usePrintedPages()
  // Null means that nothing is being edited, while an empty string is a cleared field. `??` keeps
  // the two apart, so clearing the field shows the placeholder and doesn't bring the old number
  // back.
  const [typed, setTyped] = useState<string | null>(null)
  // Runs on blur. Enter just blurs the field, so both ways of finishing submit once and by the
  // same path.
  function submit() {
    // An emptied or untouched field goes nowhere, as '' and null are both falsy. A draft of '12'
    // becomes 12, which `numbering` then converts from the number the student sees.
    if (typed) onGoToPage(numbering.pdf(Number(typed)))
    // Needed when the page stays the same and the field isn't remounted: it then shows the current
    // page again.
    setTyped(null)
  }
  return (
    <input
      ref={selectOnFocus}
      inputMode="numeric"
      enterKeyHint="go"
      placeholder="—"
      aria-label={totalPages ? `شمارهٔ صفحه، از ${toPersianDigits(totalPages)}` : 'شمارهٔ صفحه'}
      value={toPersianDigits(typed ?? numbering.input(page))}
      onChange={event => setTyped(normalizePageDigits(event.target.value))}
      onKeyDown={event => event.key === 'Enter' && event.currentTarget.blur()}
      onBlur={submit}
      className="h-8 w-11 rounded-vm-sm max-[340px]:w-9 bg-raised text-center font-extrabold text-[13.5px] text-ink inset-ring inset-ring-line placeholder:text-faint"
    />
  )
}

interface PageBarButtonProps {
  icon: IconName
  label: string
  /** The button is pressed. */
  on?: boolean
  /** The button is disabled. */
  off?: boolean
  onPress: () => void
  ref?: Ref<HTMLButtonElement>
}

/**
 * `on` has three states. Left out, as for turning and zooming, it gives no `aria-pressed` value,
 * so the button isn't presented as a toggle. True or false marks a toggle that is pressed or not.
 */
export function PageBarButton({ icon, label, on, off, onPress, ref }: PageBarButtonProps) {
  return (
    <IconButton
      ref={ref}
      size={38}
      label={label}
      tone={on ? 'brand' : 'plain'}
      aria-pressed={on}
      disabled={off}
      onClick={onPress}
    >
      <Icon name={icon} size={18} />
    </IconButton>
  )
}

/** The smallest phones have no room for it. */
export const BarDivider = () => <span className="mx-0.5 h-5 w-px shrink-0 bg-line-strong max-[340px]:hidden" />
