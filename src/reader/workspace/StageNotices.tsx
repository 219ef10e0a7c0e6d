/*
 * Stacks the messages that lie over the pages in one column: a button that leaves immersive mode,
 * a hint for the active tool, and an offer to move on. The column lets pointer events through, so
 * the pages stay usable around it, and the parts that can be pressed turn them back on. The offer
 * to resume goes before that of the next volume, which waits until the last page is in view. The
 * parent owns the state of the first offer, while the dismissal of the second is held here.
 */
import { useState } from 'react'
import { findVolume, nextVolume } from '@/books/store/volumes'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { AnimatePresence, m } from '@/ui/motion/m'
import { usePrintedPages } from '../state/printedPages'
import type { ReaderToolId } from '../state/readerTools'
import { ToolIcon } from '../toolbar/ToolIcon'
import type { WorkspaceProps } from './workspaceProps'

/**
 * A tool without an entry here gives undefined, and then no hint is drawn.
 */
const toolNotices: Partial<Record<ReaderToolId, string>> = {
  snapshot: 'روی بخش دلخواه صفحه بکش؛ تصویر دقیق همان ناحیه ساخته می‌شود.',
  eraser: 'روی هر نشانه بزن تا پاک شود.',
}

interface StageNoticesProps extends WorkspaceProps {
  /**
   * This is a page of the file, as `goToPage` expects, and the title shows its printed label
   * instead. Null means that there is nothing to offer.
   */
  resumePage: number | null
  onDismissResume: () => void
}

/** What floats over the top of the pages: how to use the tool, and the offers to resume or to open the next volume. */
export function StageNotices(props: StageNoticesProps) {
  const { book, state, pages, openVolume, resumePage, onDismissResume, onOpenVolume } = props
  const numbering = usePrintedPages()
  // Closing the offer holds for as long as this stays mounted, so leaving the last page and coming
  // back doesn't raise it again.
  const [isNextDismissed, setIsNextDismissed] = useState(false)
  const notice = toolNotices[state.tool]
  // In a file of 120 pages, a pair of 119 and 120 already counts as the end. A file of one page
  // never does, or the offer would be up from the start.
  const isAtEnd = pages.totalPages > 1 && pages.shownPages.includes(pages.totalPages)
  const next = isAtEnd && !isNextDismissed ? nextVolume(book, openVolume?.resourceId) : null
  const current = findVolume(book, openVolume?.resourceId)

  return (
    <div className="pointer-events-none absolute inset-x-2.5 top-2.5 z-10 flex flex-col items-center gap-2">
      {state.immersive && (
        <Button
          pill
          size="sm"
          variant="secondary"
          className="pointer-events-auto self-end shadow-vm-float"
          icon={<Icon name="x" size={15} />}
          onClick={() => props.dispatch({ type: 'toggleImmersive' })}
        >
          خروج از حالت متمرکز
        </Button>
      )}
      {notice && (
        <p className="flex items-center gap-2 rounded-vm-md bg-surf px-3 py-2 font-bold text-[11.5px] text-ink shadow-vm-float inset-ring inset-ring-line-strong *:shrink-0">
          <ToolIcon tool={state.tool} size={16} />
          {notice}
        </p>
      )}
      <AnimatePresence>
        {resumePage !== null && (
          <OfferBar
            key="resume"
            icon="history"
            title={`ادامه از صفحهٔ ${numbering.label(resumePage, 'آغازین')}`}
            line="آخرین جایی که خوانده بودی"
            closeLabel="بستن پیشنهاد ادامهٔ مطالعه"
            onGo={() => {
              pages.goToPage(resumePage)
              onDismissResume()
            }}
            onClose={onDismissResume}
          />
        )}
        {resumePage === null && next && onOpenVolume && (
          <OfferBar
            key="next"
            icon="book"
            title={`ادامه در ${next.label}`}
            line={current ? `${current.label} تمام شد` : 'این جلد تمام شد'}
            closeLabel={`بستن پیشنهاد ادامه در ${next.label}`}
            onGo={() => onOpenVolume(next.resourceId, 1)}
            onClose={() => setIsNextDismissed(true)}
          />
        )}
      </AnimatePresence>
    </div>
  )
}

interface OfferBarProps {
  icon: IconName
  title: string
  line: string
  closeLabel: string
  /**
   * The bar doesn't close itself after this, so a caller that stays in place must clear its own
   * condition, as the resume offer does.
   */
  onGo: () => void
  onClose: () => void
}

/**
 * Entry and exit share these values, so the bar leaves upwards, the way it came.
 */
const away = { opacity: 0, y: -10 }

function OfferBar({ icon, title, line, closeLabel, onGo, onClose }: OfferBarProps) {
  return (
    <m.div
      initial={away}
      animate={{ opacity: 1, y: 0 }}
      exit={away}
      className="pointer-events-auto flex w-full max-w-100 items-center gap-2 rounded-vm-lg bg-surf py-2 ps-2.5 pe-1 shadow-vm-float inset-ring inset-ring-line-strong"
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-vm-md bg-brand-quiet text-brand-text">
        <Icon name={icon} size={18} />
      </span>
      <p className="min-w-0 flex-1 text-[11.5px] text-mut">
        <b className="block truncate font-extrabold text-[13px] text-ink">{title}</b>
        {line}
      </p>
      <Button size="sm" onClick={onGo}>
        برو
      </Button>
      <IconButton tone="plain" label={closeLabel} className="text-mut" onClick={onClose}>
        <Icon name="x" size={16} />
      </IconButton>
    </m.div>
  )
}
