/*
 * Shows all pages of the book as a grid of thumbnails and jumps to the one that is tapped. The
 * frames are all rendered at once, but a picture is mounted only while its frame is in or near the
 * view. An intersection observer writes this into a store, and each NearPicture listens there for
 * its own page.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createStore, type StoreApi, useStore } from 'zustand'
import { centreInFrame } from '@/ui/surfaces/centreInFrame'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'
import { ListNote } from '@/ui/surfaces/ListNote'
import type { OpenPdf } from '../kit/openPdf'
import { PageThumbnail } from '../kit/pages/PagePicture'
import { usePrintedPages } from '../state/printedPages'

/** A page gets its picture when it is this near to the view. */
const nearbyMargin = '200px 0px'

/** Tells of each page whether it is in or near the view. A store spares the list a render whenever it scrolls. */
type NearPages = StoreApi<Record<string, boolean>>

interface PagesTabProps {
  pdf: OpenPdf | null
  page: number
  totalPages: number
  onJump: (page: number) => void
}

export function PagesTab({ pdf, page: current, totalPages, onJump }: PagesTabProps) {
  const { label } = usePrintedPages()
  const grid = useRef<HTMLDivElement>(null)
  // Runs before the first paint and only on mounting, so the grid opens at the current page but
  // doesn't move under the student afterwards.
  useLayoutEffect(() => centreInFrame(grid.current?.querySelector('[aria-current]') ?? null), [])
  const near = useNearPages(grid)
  if (totalPages === 0) return <ListNote>هنوز صفحه‌ای برای نمایش نیست.</ListNote>
  return (
    <div ref={grid} className="grid grid-cols-3 gap-2.5 p-1">
      {Array.from({ length: totalPages }, (_, index) => index + 1).map(page => (
        <button
          key={page}
          type="button"
          data-thumbnail={page}
          aria-label={`صفحهٔ ${label(page)}`}
          aria-current={page === current ? 'page' : undefined}
          onClick={() => onJump(page)}
          className="group font-bold text-[11.5px] text-mut aria-[current]:text-brand-text"
        >
          <span className="mb-1 block aspect-[1/1.41] overflow-hidden rounded-vm-xs bg-raised outline outline-line-strong group-aria-[current]:outline-2 group-aria-[current]:outline-brand-mark">
            {pdf && <NearPicture near={near} pdf={pdf} page={page} />}
          </span>
          {label(page)}
        </button>
      ))}
    </div>
  )
}

function NearPicture({ near, pdf, page }: { near: NearPages; pdf: OpenPdf; page: number }) {
  // The selector picks one page's flag, so scrolling renders only the pictures whose flag flips. A
  // page not yet reported is undefined and gets no picture.
  const isNear = useStore(near, pages => pages[page])
  return isNear && <PageThumbnail pdf={pdf} page={page} />
}

function useNearPages(grid: RefObject<HTMLElement | null>): NearPages {
  // The initialiser makes the store once, so it stays the same across renders and the effect
  // doesn't run again for it.
  const [near] = useState<NearPages>(() => createStore(() => ({})))
  useEffect(() => {
    // The root has to be the scrolling frame, because the margin widens the root's box. Measured
    // against the window, frames would still be clipped by the scroller and get their pictures
    // only once visible.
    const observer = new IntersectionObserver(
      entries => {
        const pages = entries.map(({ target, isIntersecting }) => [
          target.getAttribute('data-thumbnail'),
          isIntersecting,
        ])
        // The observer reports only boxes whose state has changed, and setState merges them in, so
        // the other pages keep their flags.
        near.setState(Object.fromEntries(pages))
      },
      { root: findScrollFrame(grid.current), rootMargin: nearbyMargin },
    )
    for (const box of grid.current?.children ?? []) observer.observe(box)
    return () => observer.disconnect()
  }, [grid, near])
  return near
}
