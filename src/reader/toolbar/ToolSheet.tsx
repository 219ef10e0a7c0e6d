/*
 * Offers the reader's tools in a drawer, sorted under group headings, with the current tool and
 * its hint in the footer. The parent owns both the open state and the active tool; a tap on a tile
 * reports the choice and then asks to be closed. The tiles come from `readerTools` and the
 * headings from `toolGroupLabels`.
 */
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import {
  getReaderTool,
  type ReaderToolId,
  type ReaderToolInfo,
  readerTools,
  toolGroupLabels,
} from '../state/readerTools'
import { ToolIcon } from './ToolIcon'

interface ToolSheetProps {
  open: boolean
  tool: ReaderToolId
  onSelect: (tool: ReaderToolId) => void
  onClose: () => void
}

export function ToolSheet({ open, tool, onSelect, onClose }: ToolSheetProps) {
  const active = getReaderTool(tool)
  // The drawer also closes after a tap on the tool that is already active. What a choice means is
  // up to `onSelect`, which may do something other than switch tools.
  function pick(id: ReaderToolId) {
    onSelect(id)
    onClose()
  }
  // `onOpenChange` is passed on only for closing, as opening is the parent's decision. Headings
  // follow the key order of `toolGroupLabels`, and a tool whose group has no key there gets no
  // tile.
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="ابزارها" layer={200} maxHeight="86%">
      <SheetHeader title="ابزارها" subtitle="هر ابزار فقط کنترل‌های خودش را باز می‌کند" onClose={onClose} />
      <ScrollColumn className="gap-2.5 px-4.5 pb-3">
        {Object.entries(toolGroupLabels).map(([group, label]) => (
          <section key={group} aria-label={label}>
            <h3 className="mb-1 font-extrabold text-[12px] text-mut">{label}</h3>
            <div className="grid grid-cols-4 gap-1.5">
              {readerTools
                .filter(info => info.group === group)
                .map(info => (
                  <ToolTile key={info.id} info={info} pressed={info.id === tool} onPress={() => pick(info.id)} />
                ))}
            </div>
          </section>
        ))}
      </ScrollColumn>
      <footer className="flex items-center gap-2.5 border-line border-t px-4.5 pt-3 pb-[max(14px,var(--study-safe-area-bottom))] text-[12px] text-mut">
        <ToolIcon tool={tool} size={18} />
        <p className="min-w-0 flex-1">
          <b className="text-ink">{active.label}</b>، {active.hint}
        </p>
      </footer>
    </StudyDrawer>
  )
}

function ToolTile({ info, pressed, onPress }: { info: ReaderToolInfo; pressed: boolean; onPress: () => void }) {
  return (
    <button
      type="button"
      title={info.hint}
      aria-pressed={pressed}
      onClick={onPress}
      className="press-94 flex min-h-15 flex-col items-center justify-center gap-1 rounded-vm-md bg-raised px-0.5 py-1.5 font-bold text-[11px] text-ink leading-tight inset-ring inset-ring-line aria-pressed:bg-brand-quiet aria-pressed:text-brand-text aria-pressed:inset-ring-brand-mark"
    >
      <ToolIcon tool={info.id} size={22} />
      {info.label}
    </button>
  )
}
