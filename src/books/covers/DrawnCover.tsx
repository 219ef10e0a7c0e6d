import type { BookRecord } from '@/core/nav/bookRecord'
import { drawnCoverGround } from './coverGradient'
import css from './DrawnCover.module.css'

/** The cover of a book for which the catalogue has no picture. */
export function DrawnCover({ book, w, h }: { book: BookRecord; w: number; h: number }) {
  const background = drawnCoverGround(book.palette)
  if (w < 78) {
    const title = narrowTitle(book)
    return (
      <span
        className={css.narrow}
        style={{ background, padding: 0.06 * w, fontSize: narrowTitleSize(title, w) }}
        dir="rtl"
      >
        <span className="line-clamp-3">{title}</span>
      </span>
    )
  }
  return (
    <span className={css.cover} style={{ background }} dir="rtl">
      <span aria-hidden className={css.sigil} style={{ fontSize: 0.36 * h }}>
        {book.sigil}
      </span>
      <span className={css.titles} style={{ padding: `${0.08 * h}px ${0.1 * w}px 0 ${0.08 * w}px` }}>
        <span className={css.category} style={{ fontSize: Math.max(8, 0.08 * w) }}>
          {book.category}
        </span>
        <span className={css.title} style={{ fontSize: Math.max(11, 0.12 * w) }}>
          {book.title}
        </span>
      </span>
    </span>
  )
}

/** Without what stands in brackets, for which a narrow cover has no room. */
const narrowTitle = ({ title, shortTitle }: BookRecord) => shortTitle || title.replace(/\s*[(（].*$/s, '') || title

/** Smaller where the longest word would be torn. */
function narrowTitleSize(title: string, w: number) {
  const longest = Math.max(...title.split(/\s+/).map(word => word.replaceAll('\u200c', '').length))
  return Math.min(0.19 * w, (0.88 * w) / (0.6 * longest))
}
