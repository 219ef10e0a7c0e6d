/*
 * Shows the contents of the book in three tabs: its outline, its page thumbnails and its
 * bookmarks. The caller holds the chosen tab and hears of changes through onTab. Whatever the
 * student picks in a tab passes through jumpTo or openPage, which tell the caller first and then
 * close the panel if it is a sheet.
 */
import { toPersianDigits } from '@/core/format/persian'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { OpenPdf } from '../kit/openPdf'
import type { BookmarkEntry } from '../marks/usePageBookmarks'
import type { SidebarTab } from '../state/readerState'
import { BookmarksTab } from './BookmarksTab'
import { OutlineTab, type OutlineTabProps } from './OutlineTab'
import { PagesTab } from './PagesTab'
import { closeAfterJump, PanelContainer, type PanelProps } from './PanelContainer'

/**
 * Takes in the props of the outline tab as well, because the whole object is spread into that tab.
 */
interface OutlinePanelProps extends PanelProps, OutlineTabProps {
  tab: SidebarTab
  bookTitle: string
  totalPages: number
  syncedBook: string | null
  bookmarks: BookmarkEntry[]
  /**
   * While this is null, the thumbnails tab shows its page frames without pictures.
   */
  pdf: OpenPdf | null
  onTab: (tab: SidebarTab) => void
  onJumpTo: (page: number) => void
  /**
   * This goes to the bookmarks tab unwrapped, so the panel stays open and several bookmarks can be
   * removed in a row.
   */
  onRemoveBookmark: (page: number) => void
}

export function OutlinePanel(props: OutlinePanelProps) {
  const { open, docked, tab, totalPages, bookmarks, onClose } = props
  function jumpTo(page: number) {
    props.onJumpTo(page)
    closeAfterJump(props)
  }
  // Replaces the onOpenPage that OutlineTab would get from the spread props. It has to be passed
  // after the spread, or a pick would open the page and leave the sheet lying over it.
  function openPage(page: number, volumeId: string | null) {
    props.onOpenPage(page, volumeId)
    closeAfterJump(props)
  }
  // The scroll column is keyed by the tab, so a switch mounts a new one and the scroll position of
  // one tab isn't carried into the next.
  return (
    <PanelContainer open={open} docked={docked} onClose={onClose} side="start" title="فهرست کتاب" maxHeight="88%">
      {/* The sheet has one height for all tabs, so that they don't move from under the finger. */}
      <div className={`flex min-h-0 flex-col ${docked ? 'flex-1' : 'h-[80dvh]'}`}>
        <SheetHeader
          title="فهرست کتاب"
          subtitle={`${props.bookTitle} • ${toPersianDigits(totalPages)} صفحه`}
          onClose={onClose}
        />
        <SegmentedControl<SidebarTab>
          tone="brand"
          aria-label="نمای فهرست"
          className="mx-3 mb-2 shrink-0 bg-raised shadow-none inset-ring inset-ring-line"
          value={tab}
          onChange={props.onTab}
          segments={[
            { value: 'outline', label: 'فهرست' },
            { value: 'thumbnails', label: 'صفحه‌ها' },
            {
              value: 'bookmarks',
              label: bookmarks.length ? `نشانک‌ها ${toPersianDigits(bookmarks.length)}` : 'نشانک‌ها',
            },
          ]}
        />
        <ScrollColumn key={tab} className="gap-1.5 px-3">
          {tab === 'outline' && <OutlineTab {...props} onOpenPage={openPage} />}
          {tab === 'thumbnails' && (
            <PagesTab pdf={props.pdf} page={props.page} totalPages={totalPages} onJump={jumpTo} />
          )}
          {tab === 'bookmarks' && (
            <BookmarksTab
              syncedBook={props.syncedBook}
              bookmarks={bookmarks}
              onJump={jumpTo}
              onRemove={props.onRemoveBookmark}
            />
          )}
        </ScrollColumn>
      </div>
    </PanelContainer>
  )
}
