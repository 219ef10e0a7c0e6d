import type { BookRecord } from '@/core/nav/bookRecord'
import { BookBlock } from './BookBlock'
import { coverGround } from './coverGradient'
import { DrawnCover } from './DrawnCover'
import { CoverImage } from './image/CoverImage'

interface BookCoverProps {
  book: BookRecord
  w?: number
  h?: number
  tiltY?: number
  tiltX?: number
  interactive?: boolean
}

/** A book as it stands in every list and on its own page. */
export function BookCover({ book, w = 120, h = 168, tiltY = 26, tiltX = 8, interactive = true }: BookCoverProps) {
  const { coverImage, palette, pages } = book
  return (
    <BookBlock
      w={w}
      h={h}
      // The catalogue doesn't know every book's length.
      pages={pages || 300}
      tiltY={tiltY}
      tiltX={tiltX}
      interactive={interactive}
      board={[palette[1], palette[2]]}
      faceBackground={coverImage && coverGround(palette)}
    >
      {coverImage ? (
        <CoverImage address={coverImage} title={book.title} w={w} h={h} />
      ) : (
        <DrawnCover book={book} w={w} h={h} />
      )}
    </BookBlock>
  )
}
