import { useLayoutEffect, useRef } from 'react'
import { centreInFrame } from '@/ui/surfaces/centreInFrame'
import { ListNote } from '@/ui/surfaces/ListNote'
import type { OpenPdf } from '../kit/openPdf'
import { PageThumbnail } from '../kit/pages/PagePicture'
import { usePrintedPages } from '../state/printedPages'

/** Only pages this near to the current one get a picture. */
const pictureReach = 6

interface PagesTabProps {
  pdf: OpenPdf | null
  page: number
  totalPages: number
  onJump: (page: number) => void
}

export function PagesTab({ pdf, page: current, totalPages, onJump }: PagesTabProps) {
  const { label } = usePrintedPages()
  const grid = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => centreInFrame(grid.current?.querySelector('[aria-current]') ?? null), [])
  if (totalPages === 0) return <ListNote>هنوز صفحه‌ای برای نمایش نیست.</ListNote>
  return (
    <div ref={grid} className="grid grid-cols-3 gap-2.5 p-1">
      {Array.from({ length: totalPages }, (_, index) => index + 1).map(page => (
        <button
          key={page}
          type="button"
          aria-label={`صفحهٔ ${label(page)}`}
          aria-current={page === current ? 'page' : undefined}
          onClick={() => onJump(page)}
          className="group font-bold text-[11.5px] text-mut aria-[current]:text-brand-text"
        >
          <span className="mb-1 block aspect-[1/1.41] overflow-hidden rounded-vm-xs bg-raised outline outline-line-strong group-aria-[current]:outline-2 group-aria-[current]:outline-brand-mark">
            {pdf && Math.abs(page - current) <= pictureReach && <PageThumbnail pdf={pdf} page={page} />}
          </span>
          {label(page)}
        </button>
      ))}
    </div>
  )
}
