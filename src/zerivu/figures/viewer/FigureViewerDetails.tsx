import { useLayoutEffect, useRef, useState } from 'react'
import { useElementWidth } from '@/ui/activity/useElementWidth'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FigureMetaLine } from '../FigureMetaLine'
import type { FigureRef } from '../figureRecords'
import { figureCaptionText, figureNumberLabel } from '../figureTexts'

const longestWhole = 160

interface FigureViewerDetailsProps {
  figure: FigureRef
  onOpenInBook?: () => void
}

/** What the book says about a figure. A long text is cut until the student wants all of it. */
export function FigureViewerDetails({ figure, onOpenInBook }: FigureViewerDetailsProps) {
  const { caption, description } = figure
  const text = useRef<HTMLParagraphElement>(null)
  const [widthRef, width] = useElementWidth()
  const [isWhole, setWhole] = useState(false)
  const [isCut, setCut] = useState(false)
  const number = figureNumberLabel(caption)
  const isLong = description.length > longestWhole

  // On a wide screen even a long text may fit.
  useLayoutEffect(() => {
    const { scrollHeight = 0, clientHeight = 0 } = text.current ?? {}
    if (width && !isWhole) setCut(scrollHeight > clientHeight)
  }, [width, isWhole])

  return (
    <div ref={widthRef} className="grid gap-2">
      <h2 className="font-semibold text-[14.5px] text-ink leading-7">
        {number && <span className="text-faint">{number} </span>}
        {figureCaptionText(caption)}
      </h2>
      <FigureMetaLine figure={figure} onOpenInBook={onOpenInBook} />
      {description && (
        <p
          ref={text}
          className={mergeClassNames(
            'whitespace-pre-line text-[13.5px] text-mut leading-7',
            isLong && !isWhole && 'line-clamp-3',
          )}
        >
          {description}
        </p>
      )}
      {isLong && (isCut || isWhole) && (
        <button
          type="button"
          aria-expanded={isWhole}
          className="press-96 -my-1 justify-self-start py-1 font-bold text-[12.5px] text-brand-text"
          onClick={() => setWhole(!isWhole)}
        >
          {isWhole ? 'کمتر' : 'ادامهٔ توضیح'}
        </button>
      )}
    </div>
  )
}
