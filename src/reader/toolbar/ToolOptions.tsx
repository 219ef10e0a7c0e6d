/*
 * Draws the settings card of the active tool and turns taps into reducer actions. The card holds
 * no state of its own: the tool's `controls` list decides which rows appear, the pressed marks are
 * read from the reader state, and a tap dispatches a new value that comes back as props on the
 * next render. Undo and redo bypass the reducer and call the history that the parent hands in. The
 * rows share one layout, with round swatches for colours and boxed buttons for sizes.
 */
import type { ComponentProps, Dispatch, ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { type NoteColor, noteColorKeys, noteColors } from '../state/noteColors'
import type { ReaderAction, ReaderState } from '../state/readerState'
import { getReaderTool } from '../state/readerTools'
import { fontSizes, strokeWidths } from '../state/toolStyle'
import flat from './flatBars.module.css'
import { ToolIcon } from './ToolIcon'

export interface EditHistory {
  canUndo: boolean
  canRedo: boolean
  /**
   * The buttons get `undo` and `redo` as bare function references, detached from the history
   * object, so neither may rely on `this`.
   */
  undo: () => void
  redo: () => void
}

interface ToolOptionsProps {
  state: ReaderState
  dispatch: Dispatch<ReaderAction>
  history: EditHistory
  /** Places a note on the current page without a tap. */
  onPlaceHere?: () => void
}

/** The card with the settings of the active tool. */
export function ToolOptions({ state, dispatch, history, onPlaceHere }: ToolOptionsProps) {
  const { id, label, controls } = getReaderTool(state.tool)
  // A tool without controls gets no card at all, not even its undo and close buttons. The
  // workspace decides with `hasControls` whether to show its page bar instead, so both tests have
  // to agree for a tool; otherwise the two would overlap or both be missing.
  if (controls.length === 0) return null
  return (
    <m.div
      role="group"
      aria-label={`تنظیمات ${label}`}
      initial={{ opacity: 0, y: 10 }}
      animate={{ opacity: 1, y: 0 }}
      transition={{ duration: 0.18 }}
      className={`pointer-events-auto w-full max-w-100 rounded-vm-xl bg-surf pt-1 pb-1.5 shadow-vm-float inset-ring inset-ring-line-strong ${flat.options}`}
    >
      <div className={`flex items-center pe-1.5 ${flat.optionsHead}`}>
        <span className="flex min-w-0 flex-1 items-center gap-2 ps-3.5 font-extrabold text-[13.5px] text-ink">
          <ToolIcon tool={id} size={18} />
          {label}
        </span>
        <div className="flex">
          <IconButton tone="plain" label="واگرد" disabled={!history.canUndo} onClick={history.undo}>
            <Icon name="undo" size={18} />
          </IconButton>
          <IconButton tone="plain" label="ازنو" disabled={!history.canRedo} onClick={history.redo}>
            <Icon name="redo" size={18} />
          </IconButton>
          <IconButton tone="plain" label="بستن ابزار" onClick={() => dispatch({ type: 'resetTool' })}>
            <Icon name="x" size={18} />
          </IconButton>
        </div>
      </div>
      {id === 'note' && <PlacingHint onPlaceHere={onPlaceHere} />}
      <StyleRows state={state} dispatch={dispatch} />
    </m.div>
  )
}

/**
 * This is reached only when the note tool has at least one control, because the card returns early
 * otherwise. Without `onPlaceHere` the hint stays and just its button is dropped.
 */
function PlacingHint({ onPlaceHere }: Pick<ToolOptionsProps, 'onPlaceHere'>) {
  return (
    <div className="mx-2.5 mb-1 flex items-center gap-2 rounded-vm-md bg-raised p-2 text-[12px] text-mut">
      <Icon name="hand" size={18} className="vm-blink shrink-0 text-brand-text" />
      <p className="min-w-0 flex-1">
        هر جای صفحه <b className="text-ink">بزنی</b>، یادداشتت همونجا می‌چسبه.
      </p>
      {onPlaceHere && (
        <Button size="sm" variant="tonal" onClick={onPlaceHere}>
          همین صفحه
        </Button>
      )}
    </div>
  )
}

/**
 * The colour row has no condition of its own, so a tool that has any control also offers colours.
 * With a fill, the first row is labelled as the line's colour to tell the two apart, and the fill
 * row starts with null for no fill. The bar in a width button is at most 8 pixels high: a width of
 * 3 is drawn as 3, a width of 12 as 8, while the dispatched value stays 12.
 */
function StyleRows({ state, dispatch }: Pick<ToolOptionsProps, 'state' | 'dispatch'>) {
  const { controls } = getReaderTool(state.tool)
  return (
    <>
      <OptionRow label={controls.includes('fill') ? 'رنگ خط' : 'رنگ'}>
        {noteColorKeys.map(color => (
          <ColorSwatch
            key={color}
            color={color}
            name={`رنگ ${noteColors[color].label}`}
            pressed={color === state.color}
            onPress={() => dispatch({ type: 'setColor', color })}
          />
        ))}
      </OptionRow>
      {controls.includes('fill') && (
        <OptionRow label="داخل">
          {[null, ...noteColorKeys].map(fill => (
            <ColorSwatch
              key={fill}
              color={fill}
              name={fill ? `پُرشدگی ${noteColors[fill].label}` : 'بدون پُرشدگی'}
              pressed={fill === state.fill}
              onPress={() => dispatch({ type: 'setFill', fill })}
            />
          ))}
        </OptionRow>
      )}
      {controls.includes('width') && (
        <OptionRow label="ضخامت">
          {strokeWidths.map(width => (
            <SizeButton
              key={width}
              aria-label={`ضخامت ${toPersianDigits(width)}`}
              aria-pressed={width === state.strokeWidth}
              onClick={() => dispatch({ type: 'setStrokeWidth', width })}
            >
              <span className="w-6 rounded-full bg-current" style={{ height: Math.min(width, 8) }} />
            </SizeButton>
          ))}
        </OptionRow>
      )}
      {controls.includes('fontSize') && (
        <OptionRow label="اندازه">
          {fontSizes.map(size => (
            <SizeButton
              key={size}
              aria-label={`اندازهٔ ${toPersianDigits(size)}`}
              aria-pressed={size === state.fontSize}
              onClick={() => dispatch({ type: 'setFontSize', size })}
            >
              <span className="label-middle">{toPersianDigits(size)}</span>
            </SizeButton>
          ))}
        </OptionRow>
      )}
    </>
  )
}

/**
 * The label has a fixed width and doesn't shrink, so the controls of all rows start at the same
 * place. The controls scroll sideways when they don't fit; `min-w-0` allows that, as a flex item
 * would otherwise refuse to get narrower than its content.
 */
function OptionRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex h-10 items-center ps-3.5">
      <span className="w-13 shrink-0 font-bold text-[11.5px] text-mut">{label}</span>
      <div className="no-scrollbar flex min-w-0 items-center overflow-x-auto pe-2">{children}</div>
    </div>
  )
}

/**
 * The order of attributes matters: a caller can replace `type`, which stands before the spread,
 * but not `className`, which stands after it. The selected look hangs on `aria-pressed`, so
 * callers have to pass it.
 */
function SizeButton(props: ComponentProps<'button'>) {
  return (
    <button
      type="button"
      {...props}
      className="press-94 me-1.5 grid h-8.5 w-13 shrink-0 place-items-center rounded-vm-sm bg-raised font-extrabold text-[13px] text-mut inset-ring inset-ring-line aria-pressed:bg-brand-quiet aria-pressed:text-brand-text aria-pressed:inset-ring-brand-mark"
    />
  )
}

const hatching = 'repeating-linear-gradient(135deg, var(--vm-faint) 0 1.5px, transparent 1.5px 5px)'

interface ColorSwatchProps {
  /** Null stands for no fill. */
  color: NoteColor | null
  /**
   * Read out by screen readers, and also the tooltip when there is no colour to take a label from.
   */
  name: string
  pressed: boolean
  onPress: () => void
}

/**
 * The button is larger than the dot inside it, which gives the finger more room. The ring is drawn
 * on the dot but follows the button's `aria-pressed` through `group`.
 */
function ColorSwatch({ color, name, pressed, onPress }: ColorSwatchProps) {
  // Null takes the hatching and the given name, since `noteColors` has no entry for it. Its ring
  // can't reuse `value` as the other colours do, because a gradient is no valid outline colour, so
  // it shares the muted ring with `ink`.
  const { value, label } = color ? noteColors[color] : { value: hatching, label: name }
  // A black ring wouldn't show on the dark card.
  const outlineColor = color && color !== 'ink' ? value : 'var(--vm-mut)'
  return (
    <button
      type="button"
      aria-label={name}
      aria-pressed={pressed}
      title={label}
      onClick={onPress}
      className="group grid size-10 shrink-0 place-items-center"
    >
      <span
        className="size-6 rounded-full border border-ink/20 outline-offset-2 group-aria-pressed:outline-2"
        style={{ background: value, outlineColor }}
      />
    </button>
  )
}
