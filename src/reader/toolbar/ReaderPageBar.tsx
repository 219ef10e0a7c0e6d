import { useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { coachAttr } from '@/ui/activity/coachTarget'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { usePrintedPages } from '../state/printedPages'
import type { EditHistory } from './ToolOptions'

export const normalizePageDigits = (text: string) => foldDigits(text).replace(/\D/g, '')

export const floatingBar =
  'pointer-events-auto flex items-center rounded-vm-lg bg-surf p-1 shadow-vm-float inset-ring inset-ring-line-strong'

interface ReaderPageBarProps {
  page: number
  totalPages: number
  /** No document is open. */
  disabled: boolean
  sidebarOpen: boolean
  searchOpen: boolean
  history: EditHistory
  /** It is absent where pages can't be paired. */
  spread?: { on: boolean; onToggle: () => void }
  /** Without it, the bar has no zoom buttons. */
  onZoom?: (direction: 1 | -1) => void
  onTurn: (direction: 1 | -1) => void
  onGoToPage: (page: number) => void
  onFitWidth: () => void
  onFitPage: () => void
  onToggleSidebar: () => void
  onToggleSearch: () => void
  onToggleNotes: () => void
  onToggleImmersive: () => void
}

export function ReaderPageBar(props: ReaderPageBarProps) {
  const { page, totalPages, disabled, onTurn, onZoom } = props
  const [isMenuOpen, setIsMenuOpen] = useState(false)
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
        <PageBarButton icon="more" label="بیشتر" on={isMenuOpen} onPress={() => setIsMenuOpen(!isMenuOpen)} />
        {isMenuOpen && (
          <button
            type="button"
            aria-label="بستن"
            onClick={() => setIsMenuOpen(false)}
            className="fixed inset-0 cursor-default!"
          />
        )}
        <AnimatePresence>{isMenuOpen && <MoreMenu {...props} onClose={() => setIsMenuOpen(false)} />}</AnimatePresence>
      </div>
    </div>
  )
}

function PageField({ page, totalPages, onGoToPage }: ReaderPageBarProps) {
  const numbering = usePrintedPages()
  const [typed, setTyped] = useState<string | null>(null)
  function submit() {
    if (typed) onGoToPage(numbering.pdf(Number(typed)))
    setTyped(null)
  }
  return (
    <input
      inputMode="numeric"
      enterKeyHint="go"
      placeholder="—"
      aria-label={totalPages ? `شمارهٔ صفحه، از ${toPersianDigits(totalPages)}` : 'شمارهٔ صفحه'}
      value={typed ?? numbering.input(page)}
      onChange={event => setTyped(normalizePageDigits(event.target.value))}
      onFocus={event => event.target.select()}
      onKeyDown={event => event.key === 'Enter' && event.currentTarget.blur()}
      onBlur={submit}
      className="h-8 w-11 rounded-vm-sm bg-raised text-center font-extrabold text-[13.5px] text-ink inset-ring inset-ring-line placeholder:text-faint"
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
}

export function PageBarButton({ icon, label, on, off, onPress }: PageBarButtonProps) {
  return (
    <IconButton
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

export const BarDivider = () => <span className="mx-0.5 h-5 w-px shrink-0 bg-line-strong" />

interface MenuItem {
  icon: IconName
  label: string
  run: () => void
  off?: boolean
}

const folded = { opacity: 0, y: 8, scale: 0.96 }

function MoreMenu({ history, spread, onClose, ...actions }: ReaderPageBarProps & { onClose: () => void }) {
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
      role="menu"
      aria-label="بیشتر"
      initial={folded}
      animate={{ opacity: 1, y: 0, scale: 1 }}
      exit={folded}
      transition={springs.snappy}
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
