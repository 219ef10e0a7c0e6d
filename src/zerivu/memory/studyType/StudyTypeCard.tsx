/*
 * Shows the student's study type, or how many answers are still needed before there is one.
 * Without a persona the whole card is a single row that leads to the questions through onKnowMe.
 * With one, it shows the name, two traits and what the tutor does for that type, and onPick leads
 * to the other types. It keeps no state; the profile's persona info decides everything.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { ListRow } from '@/ui/surfaces/ListRow'
import type { StudyType, StudyTypeInfo } from '../data/memoryRecords'
import { MemorySection, RowChevron } from '../page/MemorySection'
import { StudyTypeIcon } from './StudyTypeIcon'

/**
 * Shared by both forms of the card, so the heading stays the same when a type appears.
 */
const sectionTitle = 'تیپ درسی'

interface StudyTypeCardProps {
  info: StudyTypeInfo
  /** Opens the questions that lead to a type. */
  onKnowMe: () => void
  /** Opens the list of types. */
  onPick: () => void
}

/**
 * The early return for a missing persona lets the rest read its fields without checks.
 */
export function StudyTypeCard({ info, onKnowMe, onPick }: StudyTypeCardProps) {
  // Apart from persona, badge and second may be missing as well, and each then leaves out just its
  // own piece of the card.
  const { persona, need, have, picked, badge, second } = info
  // The count shown is need minus have, but at least 1: with need 6 and have 4 it says 2, and with
  // 6 and 6 it says 1. Without that floor the sentence could ask for zero or a negative number of
  // answers while there is still no type.
  if (!persona) {
    return (
      <MemorySection title={sectionTitle}>
        <ListRow
          title="هنوز معلوم نیست"
          subtitle={
            // The row would cut the sentence off on a narrow phone.
            <span className="whitespace-normal">
              {toPersianDigits(Math.max(1, need - have))} جواب دیگه تا بفهمم چه‌جور درس‌خونی هستی
            </span>
          }
          trailing={
            <span className="flex shrink-0 items-center gap-1 font-extrabold text-[12.5px] text-brand-text">
              جواب بدم
              <RowChevron />
            </span>
          }
          onClick={onKnowMe}
        />
      </MemorySection>
    )
  }

  // The note appears only if the student picked the type; for a type that was worked out,
  // undefined leaves it away. The badge's icon name comes with the data, and the cast means that
  // TypeScript does not check it against the known icons.
  return (
    <MemorySection title={sectionTitle} note={picked ? 'خودت انتخاب کردی' : undefined}>
      <div className="flex items-center gap-3 py-3.5">
        <StudyTypeIcon type={persona} />
        <div className="min-w-0 flex-1">
          <h3 className="font-black text-[16px] text-ink">{persona.name}</h3>
          <p className="text-[12.5px] text-mut leading-5">{persona.tagline}</p>
        </div>
        {badge && (
          <span className="flex shrink-0 items-center gap-1 rounded-full bg-hover px-2.5 py-1 font-bold text-[11px] text-mut">
            <Icon name={badge.icon as IconName} size={12} />
            {badge.label}
          </span>
        )}
      </div>
      <dl className="flex flex-col gap-2.5 py-3.5">
        <Trait icon="bolt" term="نقطهٔ قوتت" text={persona.superpower} />
        <Trait icon="eye" term="حواست باشه" text={persona.watch} />
      </dl>
      <Help persona={persona} />
      <div className="flex items-end justify-between gap-3 py-3">
        <p className="text-[11.5px] text-faint leading-5">
          {second && `یه کم هم «${second.name}» هستی. `}
          یه آینهٔ بامزه‌ست، نه تشخیص.
        </p>
        <button
          type="button"
          onClick={onPick}
          className="-my-2 shrink-0 py-2 font-extrabold text-[12.5px] text-brand-text"
        >
          یه تیپ دیگه
        </button>
      </div>
    </MemorySection>
  )
}

/**
 * Must stand inside a dl, since it renders a dt and dd pair; HTML allows a div around such a pair.
 */
const Trait = ({ icon, term, text }: { icon: IconName; term: string; text: string }) => (
  <div className="flex items-start gap-2.5">
    <Icon name={icon} size={16} className="mt-1 shrink-0 text-faint" />
    <div className="min-w-0">
      <dt className="text-[11.5px] text-faint">{term}</dt>
      <dd className="font-semibold text-[13px] text-ink leading-6">{text}</dd>
    </div>
  </div>
)

/**
 * Each line of text is its own key, so the lines of one persona have to differ from one another.
 */
const Help = ({ persona }: { persona: StudyType }) => (
  <div className="py-3.5">
    <p className="font-extrabold text-[12.5px] text-ink">dazo برات این کارها رو می‌کنه</p>
    <ul className="mt-2 flex flex-col gap-1.5">
      {persona.zerivu.map(line => (
        <li key={line} className="flex items-start gap-2 text-[12.5px] text-mut leading-5">
          <Icon name="check" size={13} strokeWidth={3} className="mt-1 shrink-0 text-brand-text" />
          {line}
        </li>
      ))}
    </ul>
  </div>
)
