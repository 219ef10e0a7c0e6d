/*
 * Shows one handout: its cover, counts and sections in the body, and the next possible step in the
 * footer. The footer offers reading when the handout is readable or was unlocked in this view, and
 * the ways to unlock it otherwise. A successful unlock comes back through `onUnlocked` and
 * switches the footer at once. Reading itself is left to the parent, whose opener state returns as
 * `opening` and becomes the progress label or the error of the read button.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import type { OpenerState } from '../../data/downloads/resourceOpener'
import type { HandoutEntry, HandoutInfo } from '../../data/libraryRecords'
import { ContentsList, ContentsRow, DetailBody, DetailFooter, FeatureLines, LibraryStatTile } from '../../detailParts'
import { HandoutBookCover } from '../HandoutBookCover'
import { handoutChapterLine, handoutStats, isHandoutReadable } from '../handoutRules'
import { HandoutUnlock } from './HandoutUnlock'

interface HandoutDetailProps {
  entry: HandoutEntry
  /**
   * Null when no known book matches the handout; the cover is still drawn and receives the null.
   */
  book: BookRecord | null
  code: string | null
  /** The opener's state while it works on this handout, or after it failed to open it. */
  opening: OpenerState | null
  onRead: () => void
  onGetVelmor: () => void
}

const handoutFeatureLines = [
  { icon: 'book', text: 'متن و شکل‌های خود کتاب، با شمارهٔ صفحه' },
  { icon: 'quiz', text: 'تست و سؤال با جواب و توضیح فوری' },
  { icon: 'cloudoff', text: 'پیشرفتت می‌مونه؛ بی‌اینترنت هم باز می‌شه' },
] as const

export function HandoutDetail({ entry, book, code, opening, onRead, onGetVelmor }: HandoutDetailProps) {
  // Makes the read button appear even while `entry` still describes a locked handout. HandoutSheet
  // keys this component by the resource's id, so the flag does not carry over to another handout.
  const [unlockedHere, setUnlockedHere] = useState(false)
  const { title, description, handout } = entry.resource
  const chapterLine = handoutChapterLine(entry)
  return (
    <>
      <DetailBody>
        <div className="flex items-center gap-4 pt-1">
          <HandoutBookCover book={book} w={76} h={106} tiltY={14} tiltX={4} />
          <div className="min-w-0">
            <p className="text-[12px] text-faint">{entry.book_label}</p>
            <h3 className="font-black text-[17px] text-ink leading-[1.6]">{title}</h3>
            {chapterLine && <p className="text-[12.5px] text-mut">{chapterLine}</p>}
          </div>
        </div>
        {description && <p className="text-[13px] text-mut leading-[1.9]">{description}</p>}
        <div className="grid grid-cols-3 gap-2">
          {handoutStats(entry).map(({ count, noun }) => (
            <LibraryStatTile key={noun} value={count || '—'} label={noun} />
          ))}
        </div>
        {handout && handout.sections.length > 0 && <Sections sections={handout.sections} />}
        <FeatureLines lines={handoutFeatureLines} />
      </DetailBody>
      <DetailFooter>
        {unlockedHere && (
          <p
            role="status"
            className="flex items-center justify-center gap-1.5 font-extrabold text-[13px] text-brand-text"
          >
            <Icon name="check" size={15} strokeWidth={3} />
            مال تو شد، برای همیشه.
          </p>
        )}
        {unlockedHere || isHandoutReadable(entry) ? (
          <ReadButton opening={opening} onRead={onRead} />
        ) : (
          <HandoutUnlock entry={entry} code={code} onUnlocked={() => setUnlockedHere(true)} onGetVelmor={onGetVelmor} />
        )}
      </DetailFooter>
    </>
  )
}

const firstSections = 6

/**
 * Long lists start cut to the first sections. With 9 sections, 6 are shown and the button
 * announces the other 3; pressing it makes both lengths equal, which removes the button. A list of
 * 6 or fewer never has one. The index can serve as key because expanding adds rows at the end and
 * leaves the earlier ones in place.
 */
function Sections({ sections }: Pick<HandoutInfo, 'sections'>) {
  const [allSections, setAllSections] = useState(false)
  const shown = allSections ? sections : sections.slice(0, firstSections)
  return (
    <ContentsList label="توی این جزوه">
      {shown.map(({ title, eyebrow, review }, index) => (
        <ContentsRow key={index} position={index + 1} review={review} title={title} note={eyebrow} />
      ))}
      {shown.length < sections.length && (
        <li>
          <Button variant="ghost" size="sm" block onClick={() => setAllSections(true)}>
            {`و ${toPersianDigits(sections.length - shown.length)} بخش دیگر`}
          </Button>
        </li>
      )}
    </ContentsList>
  )
}

/**
 * Without a known total there is nothing to divide by, so the label goes without a percentage.
 * Otherwise 512 of 2048 bytes gives 25, and the cap keeps the label at 100 if more arrives than
 * the total promised.
 */
function progressLabel({ received, total }: OpenerState) {
  if (!total) return 'در حال دریافت…'
  return `در حال دریافت، ٪${toPersianDigits(Math.min(100, Math.round((received / total) * 100)))}`
}

function ReadButton({ opening, onRead }: Pick<HandoutDetailProps, 'opening' | 'onRead'>) {
  // Null means that the opener is not dealing with this handout, and both comparisons are then
  // false. In a phase other than these two the button can be pressed, with the error, if there is
  // one, above it; a new press is how a failed opening is tried again.
  const isBusy = opening?.phase === 'downloading' || opening?.phase === 'opening'
  return (
    <>
      <FieldError>{opening?.error}</FieldError>
      <Button size="lg" block loading={isBusy} icon={<Icon name="book" />} onClick={onRead}>
        {isBusy ? progressLabel(opening) : 'باز کن و بخون'}
      </Button>
    </>
  )
}
