/*
 * Lays out an answer's only figure: the picture, its caption, its origin and the two questions.
 * Taps go up to the parent, which holds the viewer's state and sends the questions.
 */
import type { FigureMode } from '../chat/questionContext'
import { FigureAskActions } from './FigureAskActions'
import { FigureButton } from './FigureButton'
import { FigureMetaLine } from './FigureMetaLine'
import type { FigureRef } from './figureRecords'
import { figureAspect, figureCaptionText } from './figureTexts'

interface SingleFigureCardProps {
  figure: FigureRef
  askDisabled: boolean
  /**
   * Has the same shape as in the gallery, so the parent can hand one function to both. The card
   * passes index 0, and the button so that focus can return to it.
   */
  onOpen: (index: number, opener: HTMLElement) => void
  onAsk: (figure: FigureRef, mode: FigureMode) => void
}

export function SingleFigureCard(props: SingleFigureCardProps) {
  const { figure, askDisabled, onOpen, onAsk } = props
  // Never empty, since an unnamed figure gets a general name. A leading number is cut off here and
  // appears as a badge on the picture.
  const caption = figureCaptionText(figure.caption)
  return (
    <div className="grid grid-cols-1 gap-2.5">
      <FigureButton
        figure={figure}
        label={`${caption}، دیدن شکل در اندازهٔ بزرگ`}
        eager
        className="w-full rounded-vm-lg transition-opacity duration-150 active:opacity-85 motion-reduce:transition-none"
        imageClassName="max-h-85 min-h-35 w-full rounded-vm-lg"
        imageStyle={{ aspectRatio: figureAspect(figure.aspect) }}
        onOpen={button => onOpen(0, button)}
      />
      <p className="line-clamp-2 font-semibold text-[13.5px] text-ink leading-6">{caption}</p>
      <FigureMetaLine figure={figure} />
      <FigureAskActions disabled={askDisabled} onAsk={mode => onAsk(figure, mode)} />
    </div>
  )
}
