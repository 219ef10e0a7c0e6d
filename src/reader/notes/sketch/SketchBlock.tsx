/*
 * Shows a sketch inside the note, with its pens, eraser and undo above the board. The strokes and
 * the ratio live in the node's attributes, and each change to them goes through updateAttributes
 * and comes back as props. The chosen tool is local state, which reaches the board as a pen, or as
 * null for the eraser.
 */
import { type ComponentProps, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { type NoteColor, noteColors } from '../../state/noteColors'
import type { BlockAttributes, BlockViewProps } from '../blocks/blockAttributes'
import css from '../blocks/blocks.module.css'
import { NoteBlockFrame } from '../blocks/NoteBlockFrame'
import { ColorSwatches } from '../ColorSwatches'
import { LineIcon } from '../LineIcon'
import { NoteKindIcon } from '../NoteKindIcon'
import { noteKindLabels } from '../store/studyNote'
import { SketchBoard } from './SketchBoard'

/**
 * Sizes are fractions of the board's width, so a stroke scales with the board: 0.012 is 12 units
 * in a view box 1000 wide. The button's dot is 2 + size * 450 pixels, which gives 4.7, 7.4 and
 * 11.9.
 */
const penWidths = [
  { size: 0.006, label: 'نازک' },
  { size: 0.012, label: 'متوسط' },
  { size: 0.022, label: 'پهن' },
]

const eraserOutline =
  'M9 20l-5-5a2 2 0 0 1 0-2.8L12.2 4a2 2 0 0 1 2.8 0l5 5a2 2 0 0 1 0 2.8L11.8 20M9 20h11M8 8.2l7.8 7.8'

/**
 * Undo here drops the last stroke of the list. It doesn't bring back strokes that the eraser took.
 */
export function SketchBlock({ node, selected, updateAttributes, deleteNode }: BlockViewProps) {
  const { strokes, ratio } = node.attrs as BlockAttributes<'sketch'>
  // The starting size must equal one of penWidths exactly, because the pressed button is found by
  // comparing with ===. The state isn't saved with the note.
  const [tools, setTools] = useState({ color: 'ink' as NoteColor, size: 0.012, isErasing: false })
  const { color, size, isErasing } = tools
  // Picking a colour or a width also leaves the eraser, while the other half of the pen stays as
  // it was.
  const pickPen = (pen: Partial<typeof tools>) => setTools({ ...tools, ...pen, isErasing: false })

  return (
    <NoteBlockFrame
      kind="sketch"
      selected={selected}
      onDelete={deleteNode}
      resize={{ axis: 'height', value: ratio, min: 0.3, max: 1.6, onChange: ratio => updateAttributes({ ratio }) }}
    >
      <div className="relative">
        <span className={`${css.whileResting} absolute inset-0 flex items-center gap-2 px-3 text-[12.5px] text-faint`}>
          <NoteKindIcon kind="sketch" size={15} />
          {noteKindLabels.sketch}
        </span>
        <div className={`${css.whileActive} flex h-10 items-center px-1`}>
          <ColorSwatches
            label="رنگ قلم"
            chosen={isErasing ? null : color}
            onPick={color => pickPen({ color })}
            className="flex-6"
          />
          <div role="group" aria-label="ضخامت قلم" className="flex flex-3">
            {penWidths.map(width => (
              <Tool
                key={width.size}
                label={`قلم ${width.label}`}
                aria-pressed={!isErasing && width.size === size}
                onClick={() => pickPen({ size: width.size })}
              >
                <span className="aspect-square rounded-full bg-current" style={{ width: 2 + width.size * 450 }} />
              </Tool>
            ))}
          </div>
          <Tool label="پاک‌کن" aria-pressed={isErasing} onClick={() => setTools({ ...tools, isErasing: !isErasing })}>
            <LineIcon outline={eraserOutline} size={17} />
          </Tool>
          <Tool
            label="واگرد آخرین خط"
            disabled={strokes.length === 0}
            onClick={() => updateAttributes({ strokes: strokes.slice(0, -1) })}
          >
            <Icon name="undo" size={17} />
          </Tool>
        </div>
      </div>
      <SketchBoard
        strokes={strokes}
        ratio={ratio}
        pen={isErasing ? null : { color: noteColors[color].value, size }}
        onChange={updateAttributes}
      />
    </NoteBlockFrame>
  )
}

/**
 * The caller's props are spread after the defaults and can replace them, but className comes last
 * and stays fixed.
 */
function Tool({ label, ...button }: ComponentProps<'button'> & { label: string }) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      {...button}
      className="grid h-8 min-w-0 flex-1 place-items-center rounded-vm-xs text-mut disabled:opacity-35 aria-pressed:bg-brand-quiet aria-pressed:text-brand-text"
    />
  )
}
