import { memo } from 'react'
import { splitMathSegments } from './mathText'
import { typeset } from './typeset'

/** A short text with formulas in its lines. */
export const MathText = memo(function MathText({ text }: { text: string }) {
  const segments = splitMathSegments(text)
  if (segments.length === 1 && !segments[0]!.math) return text
  return segments.map((segment, index) =>
    segment.math ? (
      <span
        key={index}
        dir="ltr"
        className="mx-[0.12em] text-[0.9em]"
        // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given.
        dangerouslySetInnerHTML={{ __html: typeset(segment.tex) }}
      />
    ) : (
      segment.text
    ),
  )
})

/** One formula on lines of its own. */
export const MathBlock = memo(function MathBlock({ tex, className }: { tex: string; className?: string }) {
  return (
    <div
      dir="ltr"
      className={className}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given.
      dangerouslySetInnerHTML={{ __html: typeset(tex, { display: true }) }}
    />
  )
})
