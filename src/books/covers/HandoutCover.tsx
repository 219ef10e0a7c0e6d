import type { BookRecord } from '@/core/nav/bookRecord'
import { Logo } from '@/ui/brand/Logo'
import { Icon } from '@/ui/icons/Icon'
import { hexAlpha } from '@/ui/theme/colors'
import { bookShortTitle } from '../store/bookLookup'
import { BookBlock } from './BookBlock'
import css from './HandoutCover.module.css'
import { coverUrlForWidth } from './image/coverUrl'
import { useCoverImage } from './image/useCoverImage'

const plainPalette: BookRecord['palette'] = ['#3b4a5a', '#2c3846', '#18212b']
const lines = [100, 86, 94, 70, 90, 55]

interface HandoutCoverProps {
  /** The book that the handout belongs to. */
  book?: BookRecord | null
  w: number
  h: number
  title: string
  /** Digits only. */
  chapterNumber?: string | null
  /** A lesson within the chapter. */
  section?: string | null
  /** Names the book when its record isn't there. */
  bookLabel?: string
  state?: 'open' | 'locked'
  tiltY?: number
  tiltX?: number
}

/** A handout: a thin booklet with a band in the colours of its book. */
export function HandoutCover({
  book,
  w,
  h,
  title,
  chapterNumber,
  section,
  bookLabel = '',
  state = 'open',
  tiltY = 26,
  tiltX = 8,
}: HandoutCoverProps) {
  const palette = book?.palette ?? plainPalette
  const image = useCoverImage(book?.coverImage && coverUrlForWidth(book.coverImage, w))
  const isNarrow = w < 70
  const band = Math.round(0.34 * h)
  const size = (share: number, least: number) => Math.max(least, share * w)
  const padding = size(0.08, 6)
  const chapter = chapterNumber && ['فصل', chapterNumber].join(' ')

  return (
    <BookBlock
      w={w}
      h={h}
      pages={40}
      tiltY={tiltY}
      tiltX={tiltX}
      interactive={false}
      board={[palette[1], palette[2]]}
      faceBackground="var(--vm-paper)"
      backBackground={`linear-gradient(${palette[0]}, ${palette[2]} ${band}px, #f1ede4 ${band}px, #d9d2c1)`}
      spineBackground={`linear-gradient(${palette[2]} ${band}px, #d9d2c1 ${band}px)`}
    >
      <span className={css.page} dir="rtl">
        <span
          className={css.band}
          style={{ height: band, background: `linear-gradient(160deg, ${palette[0]}, ${palette[2]})` }}
        >
          {image && <img src={image} alt="" className={css.picture} draggable={false} />}
          <span
            className={css.wash}
            style={{
              background: `linear-gradient(to left, ${[0.94, 0.72, 0.2].map(alpha => hexAlpha(palette[2], alpha)).join()})`,
              padding: `0 ${padding}px`,
            }}
          >
            {!isNarrow && (
              <>
                <span className={css.book} style={{ fontSize: size(0.084, 7.5) }}>
                  {book ? bookShortTitle(book) : bookLabel}
                </span>
                {chapter && (
                  <span className={css.chapter} style={{ fontSize: size(0.068, 6.5) }}>
                    {section ? `${chapter}، ${section}` : chapter}
                  </span>
                )}
              </>
            )}
          </span>
        </span>

        <span className={css.body} style={{ padding }}>
          {!isNarrow && (
            <span className={css.title} style={{ fontSize: size(0.118, 10) }}>
              {title}
            </span>
          )}
          {lines.map((width, index) => (
            <span
              key={index}
              className={css.line}
              style={{ width: `${width}%`, height: isNarrow ? 2 : size(0.016, 1.5) }}
            />
          ))}
        </span>

        {!isNarrow && (
          <span className={css.footer} style={{ margin: `0 ${padding}px`, fontSize: size(0.062, 6) }}>
            <Logo size={size(0.085, 7)} mono="#141a22" />
            <span>جزوهٔ ولمور</span>
            {state === 'locked' && (
              <span className="ms-auto">
                <Icon name="lock" size={size(0.08, 7)} strokeWidth={2.4} label="قفل" />
              </span>
            )}
          </span>
        )}
      </span>
    </BookBlock>
  )
}
