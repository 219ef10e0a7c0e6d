/*
 * Lists the candidate exams with a chip for each of their sections, so that links can be switched
 * on and off before they are confirmed. A tap puts the outcome of toggleExamLink into local state,
 * from which the chips and the count in the footer are drawn. The button in the footer then passes
 * that list to onConfirm.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { ExamSection } from '@/exams/data/examRecords'
import { ExamLogo } from '@/exams/ExamLogo'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetFooter } from '../../sheets/sheetParts'
import { type ExamLinkCandidate, isOfBook, toggleExamLink } from './examLinkCandidates'

interface ExamLinksPickerProps {
  candidates: ExamLinkCandidate[]
  /**
   * This only makes the chips of the book's sections stand out. The other sections can be linked
   * too.
   */
  bookId: number | null
  /**
   * Its chip is on even if the links don't hold it, and the footer counts only the links: with a
   * main section and two other links it says two.
   */
  mainSection: string | null
  linked: string[]
  /**
   * Gets the whole list and not just what changed. The list may be empty, which takes all the
   * links away.
   */
  onConfirm: (linked: string[]) => void
}

/** The picker works on a copy of the links, which is dropped unless the student confirms it. */
export function ExamLinksPicker({ candidates, bookId, mainSection, linked, onConfirm }: ExamLinksPickerProps) {
  // The prop is read only on mount. A later change to it wouldn't show, so the caller has to
  // remount the picker for each opening.
  const [links, setLinks] = useState(linked)
  return (
    <>
      <ScrollColumn>
        <p className="text-[12px] text-mut leading-relaxed">
          هر چندتا که هست بزن؛ تیکِ کار که بزنی، این صفحه‌ها تو پیشرفت همه‌شون حساب می‌شه.
        </p>
        {candidates.map(({ programId, provider, logo, color, kind, sitting, sections }) => (
          <section key={programId} aria-label={provider} className="flex flex-col gap-2.5">
            <h3 className="flex items-center gap-2 font-extrabold text-[13px] text-ink">
              <ExamLogo name={provider} logo={logo} color={color} kind={kind} size={22} round />
              <span>
                {provider}
                <span className="font-normal text-mut">{`، ${sitting}`}</span>
              </span>
            </h3>
            <div className="flex flex-wrap gap-1.5">
              {sections.map(section => (
                <SectionChip
                  key={section.id}
                  section={section}
                  color={color}
                  on={section.id === mainSection || links.includes(section.id)}
                  fixed={section.id === mainSection}
                  suggested={isOfBook(section, bookId)}
                  onClick={() => setLinks(toggleExamLink(links, section.id))}
                />
              ))}
            </div>
          </section>
        ))}
      </ScrollColumn>
      <SheetFooter>
        <output className="flex-1 text-[12.5px] text-mut">
          {links.length ? `${toPersianDigits(links.length)} بخش انتخاب شده` : 'هیچ‌کدوم'}
        </output>
        <Button pill icon={<Icon name="check" size={17} strokeWidth={2.6} />} onClick={() => onConfirm(links)}>
          تأیید
        </Button>
      </SheetFooter>
    </>
  )
}

interface SectionChipProps {
  section: ExamSection
  color: string
  on: boolean
  /**
   * The chip can't be switched off, so its button is disabled.
   */
  fixed: boolean
  /** The section is of the task's book. */
  suggested: boolean
  onClick: () => void
}

/**
 * A suggested chip that is off only has darker text, while the tint, the outline and the tick mean
 * that it is on. The tint adds two hex digits of opacity to the colour, 26 being about 15%, so the
 * colour has to be in the six-digit hex form. A question count of zero or none is left out.
 */
const SectionChip = ({ section, color, on, fixed, suggested, onClick }: SectionChipProps) => (
  <button
    type="button"
    aria-pressed={on}
    disabled={fixed}
    onClick={onClick}
    className={mergeClassNames(
      'press-95 flex h-9 items-center gap-1.5 rounded-full px-3 font-extrabold text-[12.5px] inset-ring inset-ring-line-strong',
      on || suggested ? 'text-ink' : 'text-mut',
    )}
    style={on ? { background: `${color}26`, boxShadow: `inset 0 0 0 1.5px ${color}` } : undefined}
  >
    {on && <Icon name="check" size={13} strokeWidth={3} color={color} />}
    {section.subject}
    {Boolean(section.questions) && (
      <span className="font-normal text-[11px] text-mut">{`${toPersianDigits(section.questions)} سؤال`}</span>
    )}
  </button>
)
