/*
 * Shows a pop-up menu of view commands and runs the chosen one. The items are rebuilt on every
 * render from the callbacks and the undo state in the props, so the menu keeps no state of its
 * own. Focus lives in the DOM: the first enabled item gets it on opening, and `moveFocus` finds
 * its neighbours by querying the menu again. The parent owns whether the menu is open, and
 * `onClose` is the one way to ask for closing.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import type { EditHistory } from './ToolOptions'

/**
 * An item with `off` stays visible but is disabled, so the arrow keys pass over it.
 */
interface MenuItem {
  icon: IconName
  label: string
  run: () => void
  off?: boolean
}

/**
 * Serves as both the start and the end of the animation. The end plays because the parent renders
 * the menu inside `AnimatePresence`, which keeps it mounted until then.
 */
const folded = { opacity: 0, y: 8, scale: 0.96 }

/**
 * The page bar's props extend this too, so the bar can hand all of its props on to the menu.
 */
export interface ViewCommands {
  history: EditHistory
  /** It is absent where pages can't be paired. */
  spread?: { on: boolean; onToggle: () => void }
  onFitWidth: () => void
  onFitPage: () => void
  onToggleNotes: () => void
  onToggleImmersive: () => void
}

interface PageBarMenuProps extends ViewCommands {
  onClose: () => void
}

/** The view commands above the page bar. The arrow keys move through it, and Escape and Tab close it. */
export function PageBarMenu({ history, spread, onClose, ...actions }: PageBarMenuProps) {
  const menu = useRef<HTMLDivElement>(null)
  // Runs once, after mounting. The arrow keys need it, since the key handler sits on the menu and
  // hears keys just while focus is inside. `preventScroll` stops the browser from scrolling to the
  // item.
  useEffect(() => itemsOf(menu.current!)[0]?.focus({ preventScroll: true }), [])

  // `spread &&` leaves an undefined entry where pages can't be paired, and the filter below drops
  // it. The icon is also the React key, so two items must not share one.
  const items: (MenuItem | undefined)[] = [
    { icon: 'note', label: 'یادداشت‌ها و هایلایت‌ها', run: actions.onToggleNotes },
    { icon: 'sliders', label: 'اندازهٔ عرض صفحه', run: actions.onFitWidth },
    { icon: 'doc', label: 'کل صفحه در نما', run: actions.onFitPage },
    spread && { icon: 'book', label: spread.on ? 'یک صفحه در نما' : 'دو صفحه کنار هم، مثل کتاب', run: spread.onToggle },
    { icon: 'eye', label: 'مطالعهٔ بدون حواس‌پرتی', run: actions.onToggleImmersive },
    { icon: 'undo', label: 'واگرد', run: history.undo, off: !history.canUndo },
    { icon: 'redo', label: 'ازنو', run: history.redo, off: !history.canRedo },
  ]
  return (
    <m.div
      ref={menu}
      role="menu"
      aria-label="بیشتر"
      initial={folded}
      animate={{ opacity: 1, y: 0, scale: 1 }}
      exit={folded}
      transition={springs.snappy}
      onKeyDown={event => {
        // Closing gives the focus to the menu's button, from where Tab goes on.
        if (event.key === 'Escape' || event.key === 'Tab') onClose()
        else if (!moveFocus(event)) return
        // The reader's own shortcuts must not act on the same key.
        event.stopPropagation()
      }}
      className="absolute end-0 bottom-full mb-2 max-h-[60dvh] w-62 origin-bottom-left overflow-y-auto rounded-vm-lg bg-surf p-1.5 shadow-vm-float inset-ring inset-ring-line-strong"
    >
      {items
        .filter(item => item !== undefined)
        .map(({ icon, label, run, off }) => (
          <button
            key={icon}
            type="button"
            role="menuitem"
            disabled={off}
            onClick={() => {
              // The command runs before the menu closes, so the focus that closing moves to the
              // menu's button comes last.
              run()
              onClose()
            }}
            className="flex h-11 w-full items-center gap-3 rounded-vm-sm px-2.5 font-bold text-[13px] text-ink enabled:hover:bg-hover disabled:opacity-40"
          >
            <Icon name={icon} size={18} className="text-mut" />
            {label}
          </button>
        ))}
    </m.div>
  )
}

/**
 * Queries afresh on each call, because undo and redo can become enabled or disabled while the menu
 * is open. The result is in document order, which is the order on screen.
 */
const itemsOf = (menu: HTMLElement) => [...menu.querySelectorAll<HTMLElement>('[role=menuitem]:enabled')]

/** Returns false for a key that moves nothing. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  // Any other key finds no entry and gives undefined, so its event goes on to the handlers outside
  // the menu.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  if (!step) return false
  const items = itemsOf(event.currentTarget)
  const next = items.indexOf(document.activeElement as HTMLElement) + step
  // Without this, the arrow key would also scroll the menu or the page.
  event.preventDefault()
  // Wraps at both ends. With seven items, ArrowDown on the last gives 7 % 7 = 0, the first.
  // ArrowUp on the first gives -1 % 7 = -1, which `at` reads as the last.
  items.at(next % items.length)?.focus()
  return true
}
