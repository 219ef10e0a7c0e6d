/*
 * Renders the bottom toolbar: an optional button for asking the AI, a row of quick tools, and a
 * last slot that depends on the file. For the textbook that slot opens the sheet of all tools, or
 * stands for the active tool if it isn't a quick one. For an own file there are fewer quick tools,
 * and the zoom control takes its place. The active tool belongs to the parent, and putting a tool
 * away means selecting `read`.
 */
import type { ComponentProps, ReactNode } from 'react'
import { coachAttr } from '@/ui/activity/coachTarget'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { buttonClasses } from '@/ui/controls/Button'
import { SlidingIndicator } from '@/ui/controls/SlidingIndicator'
import { Icon } from '@/ui/icons/Icon'
import { getReaderTool, type ReaderToolId } from '../state/readerTools'
import flat from './flatBars.module.css'
import { ToolIcon } from './ToolIcon'
import { ZoomControl } from './ZoomControl'

/**
 * The order matters: an own file gets the first two entries, `read` and `snapshot`. The labels are
 * shorter than those in the catalogue, to fit the narrow buttons.
 */
const bookQuickTools: { id: ReaderToolId; label: string }[] = [
  { id: 'read', label: 'خواندن' },
  { id: 'snapshot', label: 'برش' },
  { id: 'select', label: 'انتخاب' },
  { id: 'note', label: 'یادداشت' },
]

interface ReaderToolbarProps {
  label?: string
  tool: ReaderToolId
  /** No document is open. */
  disabled: boolean
  /**
   * Swaps the button for more tools for the zoom control. `zoomPercent` and `onZoom` are used in
   * this case alone.
   */
  ownFile: boolean
  zoomPercent: number
  onZoom: (direction: 1 | -1) => void
  onSelectTool: (tool: ReaderToolId) => void
  /**
   * Called from the last slot while a quick tool is active. While another tool is active, the same
   * slot puts that tool away.
   */
  onOpenToolSheet?: () => void
  /**
   * Without it, the bar has no button for asking.
   */
  onOpenAI?: () => void
  /** These float above the bar: a hint, and the active tool's options. */
  children?: ReactNode
}

export function ReaderToolbar(props: ReaderToolbarProps) {
  const { label = 'ابزارهای ریدر', tool, disabled, ownFile, onSelectTool } = props
  const quickTools = ownFile ? bookQuickTools.slice(0, 2) : bookQuickTools
  // Is -1 if the active tool has no quick button. For a textbook the highlight then moves to the
  // last slot: `ink` gives index 4 of 5, while `select` gives 2 of 5. Tapping a quick tool that is
  // already active selects `read`.
  const quickIndex = quickTools.findIndex(({ id }) => id === tool)
  return (
    <div
      className={`relative z-20 border-line border-t bg-surf px-2.5 pt-2 pb-[max(8px,var(--study-safe-area-bottom))] ${flat.tools}`}
    >
      <div className="pointer-events-none absolute inset-x-2.5 bottom-full mb-2.5 flex flex-col items-center gap-2">
        {props.children}
      </div>
      <div role="toolbar" aria-label={label} className="mx-auto flex max-w-130 items-center gap-2">
        {props.onOpenAI && (
          <button
            type="button"
            aria-label="از dazo بپرس"
            {...coachAttr('reader.ask')}
            onClick={props.onOpenAI}
            className={buttonClasses({ className: `press-95 h-12 gap-1.5 px-3 text-[14px] ${flat.tool}` })}
          >
            <SparkIcon size={18} />
            <span className="label-middle">بپرس</span>
          </button>
        )}
        <div className="relative flex min-w-0 flex-1">
          <SlidingIndicator
            index={quickIndex < 0 ? quickTools.length : quickIndex}
            count={quickTools.length + (ownFile ? 0 : 1)}
            className="rounded-vm-md bg-brand-quiet"
          />
          {quickTools.map(({ id, label }) => (
            <ToolButton
              key={id}
              icon={<ToolIcon tool={id} />}
              label={label}
              aria-pressed={id === tool}
              disabled={disabled}
              {...coachAttr(`reader.tool.${id}`)}
              onClick={() => onSelectTool(id === tool ? 'read' : id)}
            />
          ))}
          {!ownFile && <MoreToolsButton {...props} holdsTool={quickIndex < 0} />}
        </div>
        {ownFile && <ZoomControl percent={props.zoomPercent} disabled={disabled} onZoom={props.onZoom} />}
      </div>
    </div>
  )
}

/** Opens the sheet of all tools. While one of those is active, it shows that tool and puts it away. */
function MoreToolsButton(props: ReaderToolbarProps & { holdsTool: boolean }) {
  // Both forms of the button share the coach mark and the disabled state, so a hint that points at
  // this slot finds it whichever form is showing.
  const common = { ...coachAttr('reader.more'), disabled: props.disabled }
  // Takes the label from the catalogue, since a tool held here has no entry among the quick tools.
  // An id without a catalogue entry throws during rendering.
  const { id, label } = getReaderTool(props.tool)
  // The held form is a pressed toggle that goes back to `read`. The other announces a dialog, so
  // just one of them carries `aria-pressed`.
  return props.holdsTool ? (
    <ToolButton
      {...common}
      icon={<ToolIcon tool={id} />}
      label={label}
      title={`${label} — برای برگشت بزن`}
      aria-pressed
      onClick={() => props.onSelectTool('read')}
    />
  ) : (
    <ToolButton
      {...common}
      icon={<Icon name="more" />}
      label="همه"
      title="همهٔ ابزارها"
      aria-haspopup="dialog"
      onClick={props.onOpenToolSheet}
    />
  )
}

/**
 * The order of the attributes decides what a caller can change: `rest` comes after `type` and may
 * replace it, but before `className`, so a class passed in has no effect.
 */
function ToolButton({ icon, label, ...rest }: ComponentProps<'button'> & { icon: ReactNode; label: string }) {
  return (
    <button
      type="button"
      {...rest}
      className={`press-94 relative flex h-12 min-w-0 flex-1 flex-col items-center justify-center gap-1 rounded-vm-md font-bold text-[10.5px] text-mut disabled:opacity-40 aria-pressed:text-brand-text ${flat.tool}`}
    >
      {icon}
      <span className="max-w-full px-0.5 leading-[1.15]">{label}</span>
    </button>
  )
}
