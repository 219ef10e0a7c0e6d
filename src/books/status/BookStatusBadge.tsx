import type { ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { BookStatusIcon } from './BookStatusIcon'
import { type BookLock, bookStatusTexts, useBookLock } from './bookStatus'

interface BookStatusBadgeProps {
  book: BookRecord
  /** Lifts the mark above a button or a label in the cover's lower corner. */
  raised?: boolean
  children: ReactNode
}

/** Marks a cover while its book can't be opened. */
export function BookStatusBadge({ book, raised, children }: BookStatusBadgeProps) {
  const lock = useBookLock(book)
  if (!lock) return children
  return (
    <span className="relative inline-block">
      {children}
      <BookStatusPill lock={lock} raised={raised} />
    </span>
  )
}

function BookStatusPill({ lock, raised }: { lock: BookLock; raised?: boolean }) {
  return (
    <span
      dir="rtl"
      className="pointer-events-none absolute inset-x-0 bottom-[7%] flex justify-center px-0.5 font-bold text-[9.5px] text-white"
      style={raised ? { bottom: 42 } : undefined}
    >
      {/* On a narrow cover the text wraps out of sight, and the icon stays. */}
      <span className="flex h-4.5 flex-wrap justify-center gap-x-1 overflow-clip rounded-full bg-black/72 px-1.5 leading-4.5 inset-ring inset-ring-white/16">
        <span className="flex h-4.5 items-center">
          <BookStatusIcon lock={lock} size={10} />
        </span>
        <span className="whitespace-nowrap">{bookStatusTexts[lock.status].badge}</span>
      </span>
    </span>
  )
}
