/*
 * Lays out a heading, a column of texts given as children, and the book's cover inside its status
 * badge. The same content is wrapped in a section or in a button, depending on whether onClick is
 * given.
 */
import type { ReactNode } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import type { BookRecord } from '@/core/nav/bookRecord'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import css from './hero.module.css'

/**
 * With onClick, the children must not hold a button of their own, because HTML doesn't allow
 * nested buttons. A card with its own button leaves onClick out.
 */
interface HomeHeroCardProps {
  label: string
  book: BookRecord
  children: ReactNode
  /** Makes the whole card one button. */
  onClick?: () => void
}

/** A large card for one book, whose cover sticks out of the panel. */
export function HomeHeroCard({ label, book, children, onClick }: HomeHeroCardProps) {
  // The panel is built from spans because it may end up inside a button, where HTML doesn't allow
  // block elements such as div.
  const content = (
    <>
      <SectionHeading>{label}</SectionHeading>
      <span className={css.panel}>
        <span className={css.texts}>{children}</span>
        <span className={css.cover}>
          <span className={css.book}>
            <BookStatusBadge book={book}>
              <BookCover book={book} w={115} h={160} interactive={false} />
            </BookStatusBadge>
          </span>
        </span>
      </span>
    </>
  )
  // The section needs the aria-label for its name, while the button is named by its content, which
  // includes the heading.
  if (!onClick) return <section aria-label={label}>{content}</section>
  return (
    <button type="button" onClick={onClick} className="press-98 block w-full text-start">
      {content}
    </button>
  )
}
