import type { CSSProperties, ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './BookBlock.module.css'
import { type BookSide, bookShape } from './bookShape'

interface BookBlockProps {
  w: number
  h: number
  /** Makes the book thick or thin. */
  pages: number
  /** Degrees by which the spine is turned away. */
  tiltY: number
  /** Degrees by which the top is tipped away. */
  tiltX: number
  /** A change of the tilts is a movement. */
  interactive: boolean
  /** The colours of the boards, light then dark. */
  board: readonly [light: string, dark: string]
  faceBackground?: string
  backBackground?: string
  spineBackground?: string
  children?: ReactNode
}

/** The body of every drawn book; its children lie on the face. */
export function BookBlock({
  w,
  h,
  pages,
  tiltY,
  tiltX,
  interactive,
  board,
  faceBackground,
  backBackground,
  spineBackground,
  children,
}: BookBlockProps) {
  const shape = bookShape(w, h, pages, tiltY, tiltX)
  const style = {
    width: w,
    height: h,
    '--board-light': board[0],
    '--board-dark': board[1],
    '--corner': `${shape.radius}px`,
    '--sheet': `${shape.sheet}px`,
  } as CSSProperties
  const shadow = `0 ${0.08 * h}px ${0.16 * h}px ${-0.05 * h}px rgb(0 0 0 / 60%)`
  return (
    <span className={mergeClassNames(css.frame, interactive && css.interactive)} style={style}>
      <Side of={shape.shade} style={{ boxShadow: shadow }} />
      <Side of={shape.back} className={css.back} style={{ background: backBackground }} />
      <Side of={shape.pagesTop} className={css.pagesAcross} />
      <Side of={shape.pagesBottom} className={css.pagesAcross} />
      <Side of={shape.pages} className={css.pages} />
      <Side of={shape.spine} className={css.spine} style={{ background: spineBackground }} />
      <Side of={shape.face} className={css.face} style={{ background: faceBackground }}>
        {children}
      </Side>
    </span>
  )
}

interface SideProps {
  of: BookSide | null
  className?: string
  style?: CSSProperties
  children?: ReactNode
}

const Side = ({ of: side, className, style, children }: SideProps) =>
  side && (
    <span className={mergeClassNames(css.side, className)} style={{ ...side, ...style }}>
      {children}
    </span>
  )
