import { useState } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { BookStatusPanel } from './BookStatusPanel'
import { type BookLock, bookStatusTexts, useBookLock, useBookStatusStore } from './bookStatus'

/** Opens when the student tries a book that can't be opened. Mounted once, by the root screen. */
export function BookStatusSheet({ layer }: { layer: number }) {
  const { notice, closeNotice } = useBookStatusStore()
  const lock = useBookLock(notice)
  // While it closes, the sheet shows what it said last.
  const [shown, setShown] = useState<{ book: BookRecord; lock: BookLock } | null>(null)
  if (notice && lock && (notice !== shown?.book || lock.status !== shown.lock.status)) setShown({ book: notice, lock })
  const texts = shown && bookStatusTexts[shown.lock.status]
  return (
    <StudyDrawer
      open={lock !== null}
      onOpenChange={open => {
        if (!open) closeNotice()
      }}
      title={texts?.title ?? 'کتاب'}
      maxHeight="88%"
      layer={layer}
    >
      {shown && texts && (
        <>
          <SheetHeader title={texts.label} onClose={closeNotice} />
          <div className="overflow-y-auto">
            <BookStatusPanel {...shown} onDone={closeNotice} />
          </div>
        </>
      )}
    </StudyDrawer>
  )
}
