import { useEffect, useState } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { markLearned } from '@/guides/guideStore'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import { Badge } from '@/ui/surfaces/Badge'
import { StickyPageBar } from '../controls/StickyPageBar'
import { useScrolledPast } from '../controls/useScrolledPast'
import { bookShortTitle } from '../store/bookLookup'
import { useOnShelf, useShelfStore } from '../store/shelf'

const chipMs = 1600

interface BookPageBarProps {
  book: BookRecord
  widthClass: string
  onBack: () => void
  onOpenFiles: () => void
}

export function BookPageBar({ book, widthClass, onBack, onOpenFiles }: BookPageBarProps) {
  const [bar, isScrolled] = useScrolledPast(48)
  const isOnShelf = useOnShelf(book.id)
  const changes = useChangeCount(isOnShelf)
  const [hasChip, setHasChip] = useState(false)
  useEffect(() => {
    if (!hasChip) return
    const timer = setTimeout(() => setHasChip(false), chipMs)
    return () => clearTimeout(timer)
  }, [hasChip])

  return (
    <StickyPageBar ref={bar} isStuck={isScrolled} widthClass={widthClass} onBack={onBack}>
      <div className="relative flex min-w-0 flex-1 items-center">
        <p
          aria-hidden={!isScrolled}
          className={mergeClassNames(
            'truncate font-black text-[15px] text-ink transition-opacity duration-200',
            (!isScrolled || hasChip) && 'opacity-0',
          )}
        >
          {bookShortTitle(book)}
        </p>
        <Badge
          tone="brand"
          className={mergeClassNames(
            'absolute end-0 px-2.5 py-1 text-[11.5px] transition-[opacity,translate,visibility] duration-200',
            !hasChip && 'invisible -translate-x-2 opacity-0',
          )}
        >
          به کتابخانه اضافه شد
        </Badge>
      </div>
      <IconButton
        label={isOnShelf ? 'برداشتن از کتابخانه' : 'افزودن به کتابخانه'}
        aria-pressed={isOnShelf}
        data-final
        onClick={() => setHasChip(toggleShelf(book.id))}
      >
        <Icon
          key={changes}
          name={isOnShelf ? 'bookmarkfill' : 'bookmarkadd'}
          className={mergeClassNames(isOnShelf && 'text-brand-text', changes > 0 && effects.pop)}
        />
      </IconButton>
      <IconButton label="فایل کتاب" onClick={onOpenFiles}>
        <Icon name="more" />
      </IconButton>
    </StickyPageBar>
  )
}

/** Returns true if the book was added. */
function toggleShelf(bookId: string) {
  const { ids, toggle } = useShelfStore.getState()
  const isAdded = !ids.includes(bookId)
  toggle(bookId)
  if (isAdded) markLearned('book')
  return isAdded
}
