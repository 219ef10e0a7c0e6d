import type { CSSProperties } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FigureImage } from './FigureImage'
import type { FigureRef } from './figureRecords'
import { figureNumberLabel } from './figureTexts'

interface FigureButtonProps {
  figure: FigureRef
  label: string
  /** What it is called besides a button, such as a slide. */
  kind?: string
  eager: boolean
  className?: string
  imageClassName?: string
  imageStyle?: CSSProperties
  onOpen: (button: HTMLElement) => void
}

/** The picture of a figure with its number. A tap shows it on the whole screen. */
export const FigureButton = (props: FigureButtonProps) => {
  const { figure, label, kind, eager, className, imageClassName, imageStyle, onOpen } = props
  return (
    <button
      type="button"
      aria-haspopup="dialog"
      aria-label={label}
      aria-roledescription={kind}
      className={mergeClassNames('group/figure block', className)}
      onClick={event => onOpen(event.currentTarget)}
    >
      <FigureImage figure={figure} eager={eager} compact className={imageClassName} style={imageStyle}>
        <FigureNumberBadge caption={figure.caption} />
        <ExpandHint />
      </FigureImage>
    </button>
  )
}

function FigureNumberBadge({ caption }: { caption: string }) {
  const number = figureNumberLabel(caption)
  return (
    number && (
      <span className="pointer-events-none absolute start-2 top-2 rounded-full bg-(--vm-coach-scrim) px-2 py-0.5 text-[10.5px] text-paper">
        <span className="label-middle">{number}</span>
      </span>
    )
  )
}

/** Seen while a pointer or the focus is on the picture. */
const ExpandHint = () => (
  <span
    aria-hidden
    className="pointer-events-none absolute end-2 bottom-2 grid size-7 place-items-center rounded-full bg-(--vm-coach-scrim) text-paper opacity-0 transition-opacity duration-150 group-hover/figure:opacity-100 group-focus-visible/figure:opacity-100 motion-reduce:transition-none"
  >
    <Icon name="expand" size={13} />
  </span>
)
