/*
 * Splits a list of chapters into sections by volume and leaves the look of each row to the caller.
 */
import type { ReactNode } from 'react'
import { countLabel } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookChapter } from '../../progress/bookChapters'
import { groupChaptersByVolume } from '../../store/bookLookup'

interface VolumeGroupsProps {
  book: BookRecord
  chapters: readonly BookChapter[]
  /**
   * Its result goes straight into a list, so the element it returns needs a `key` of its own.
   */
  renderRow: (chapter: BookChapter) => ReactNode
}

/** Lists chapters under the headings of their volumes. A book of one volume gets no heading. */
export function VolumeGroups({ book, chapters, renderRow }: VolumeGroupsProps) {
  // The heading counts only chapters with an index above 0, though every item is listed. A volume
  // with the indexes 0, 1 and 2 shows three rows and a count of 2.
  return groupChaptersByVolume(chapters, book.volumes).map(({ volume, items }) => (
    <section key={volume?.resourceId ?? ''} aria-label={volume?.label} className="flex flex-col gap-2.5">
      {volume && (
        <div className="mt-1.5 flex items-baseline justify-between gap-3 px-1">
          <h2 className="truncate font-black text-[14px] text-ink">{volume.label}</h2>
          <span className="shrink-0 text-[11.5px] text-faint">
            {countLabel(items.filter(({ idx }) => idx > 0).length, 'فصل')}
          </span>
        </div>
      )}
      {items.map(renderRow)}
    </section>
  ))
}
