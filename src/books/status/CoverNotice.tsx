import type { ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { BookCover } from '../covers/BookCover'
import { bookShortTitle } from '../store/bookLookup'

const tones = {
  info: { tile: 'bg-info-quiet text-info inset-ring-info/40', colour: 'var(--vm-info)' },
  violet: { tile: 'bg-violet-quiet text-violet inset-ring-violet/40', colour: 'var(--vm-violet)' },
  ember: { tile: 'bg-ember-quiet text-ember-text inset-ring-ember/40', colour: 'var(--vm-ember)' },
}

interface CoverNoticeProps {
  book: BookRecord
  w: number
  h: number
  tone: keyof typeof tones
  /** Says on the cover what is the matter. */
  icon: ReactNode
  /** Light that breathes behind the book. */
  halo?: boolean
}

/** A book's cover and name above what there is to say about it. */
export function CoverNotice({ book, w, h, tone, icon, halo }: CoverNoticeProps) {
  const { tile, colour } = tones[tone]
  return (
    <>
      <div className="relative isolate mb-6">
        {halo && (
          <span
            aria-hidden
            className="vm-breathe absolute -inset-x-14 -inset-y-8 -z-10 rounded-full opacity-60"
            style={{
              background: `radial-gradient(closest-side, color-mix(in srgb, ${colour} 30%, transparent), transparent)`,
            }}
          />
        )}
        <BookCover book={book} w={w} h={h} tiltY={12} tiltX={3} interactive={false} />
        <span
          className={mergeClassNames(
            'absolute -bottom-4 left-1/2 grid size-10 -translate-x-1/2 place-items-center rounded-full shadow-vm-float inset-ring',
            tile,
          )}
        >
          {icon}
        </span>
      </div>
      <p className="mb-1 font-bold text-[12.5px] text-faint">{bookShortTitle(book)}</p>
    </>
  )
}

/** A hint in a box of its own. */
export function NoticeBox({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <p className="flex w-full items-start gap-2.5 rounded-vm-md bg-field px-3.5 py-3 text-start text-[13px] text-mut leading-6 inset-ring inset-ring-line">
      <span className="mt-1 shrink-0 text-faint">{icon}</span>
      {children}
    </p>
  )
}
