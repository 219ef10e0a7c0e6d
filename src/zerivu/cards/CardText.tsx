import { memo } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { isDisplaySized, repairSlashDecimals, wrapBareLatex } from '../math/latexRepairs'
import { MathBlock, MathText } from '../math/MathText'
import { splitMathSegments } from '../math/mathText'

interface CardTextProps {
  text: string
  className?: string
  /** Runs on within a sentence, in place of taking lines of its own. */
  inline?: boolean
}

/** Draws the tutor's plain text with its formulas. A formula that is too wide scrolls by itself. */
export const CardText = memo(function CardText({ text, className, inline }: CardTextProps) {
  const lines = text
    .replace(/\*\*|__/g, '')
    .split('\n')
    .filter(line => line.trim())
  const display = inline ? 'inline' : 'block'
  return (
    <span className={mergeClassNames(display, 'min-w-0 wrap-anywhere', className)}>
      {lines.map((line, i) => (
        <span key={i} className={display}>
          {splitLine(line).map((segment, k) =>
            segment.math ? <Formula key={k} tex={repairSlashDecimals(segment.tex)} /> : segment.text,
          )}
        </span>
      ))}
    </span>
  )
})

/** A line may hold formulas with dollars beside others without any. */
const splitLine = (line: string) =>
  splitMathSegments(line).flatMap(segment =>
    segment.math ? [segment] : splitMathSegments(wrapBareLatex(segment.text)),
  )

function Formula({ tex }: { tex: string }) {
  if (isDisplaySized(tex))
    return (
      <span className="no-scrollbar block max-w-full overflow-x-auto overflow-y-hidden py-1.5 [&_.katex-display]:m-0">
        <MathBlock tex={tex} />
      </span>
    )
  // A flex box keeps the formula on the line's baseline although it scrolls. Its padding holds roots and indices, which
  // reach out of their line.
  return (
    <span className="no-scrollbar -my-1 inline-flex max-w-full overflow-x-auto overflow-y-hidden whitespace-nowrap py-1">
      <MathText text={`$${tex}$`} />
    </span>
  )
}
