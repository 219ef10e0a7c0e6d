/*
 * Draws the memory page from one profile query: its data, its failure or a placeholder fills the
 * space under the header. The page itself holds the state of the question deck and of the trait
 * editor, which are mounted beside the body whatever the query's state is. The body passes taps
 * upwards through onKnowMe and onEdit, and it splits the profile among the guess, study type,
 * trait, fact and settings sections. The editor opens when a trait is put into state and closes
 * when that goes back to null.
 */
import { useState } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { ListRow } from '@/ui/surfaces/ListRow'
import { useMemoryProfile } from '../data/memoryQueries'
import type { MemoryProfile, MemoryTrait } from '../data/memoryRecords'
import { KnowMeDeck } from '../deck/KnowMeDeck'
import { StudyTypeCard } from '../studyType/StudyTypeCard'
import { StudyTypePicker } from '../studyType/StudyTypePicker'
import { FactRows } from './FactRows'
import { GuessRows } from './GuessRows'
import { MemoryFailure } from './MemoryFailure'
import { MemoryPlaceholder } from './MemoryPlaceholder'
import { MemoryCard, RowChevron } from './MemorySection'
import { MemorySettings } from './MemorySettings'
import { TraitEditorSheet } from './TraitEditorSheet'
import { TraitSections } from './TraitSections'

/** Shows all that the tutor remembers of the student, who can correct it or have it forgotten. */
export function MemoryPage({ onBack }: { onBack: () => void }) {
  // Data is tested before isError below, so a failed refetch does not replace a profile that is
  // already held. The failure card needs both an error and no data, and isFetching then drives its
  // retry button.
  const { data, isError, isFetching, refetch } = useMemoryProfile()
  const [isDeckOpen, setDeckOpen] = useState(false)
  // The trait being edited also serves as the editor's open flag, so there is no second boolean to
  // keep in step. It is the object from the row that was tapped; a profile that arrives later does
  // not change it.
  const [edited, setEdited] = useState<MemoryTrait | null>(null)
  return (
    <div
      dir="rtl"
      className="mx-auto flex w-full max-w-[560px] flex-col gap-5 px-4.5 pt-[calc(var(--study-safe-area-top)+8px)] pb-[calc(32px+var(--study-safe-area-bottom))]"
    >
      <header className="flex items-center gap-2.5">
        <button
          type="button"
          aria-label="بازگشت"
          onClick={onBack}
          className="press-96 -ms-2 grid size-10 shrink-0 place-items-center rounded-full text-ink"
        >
          <Icon name="back" size={20} />
        </button>
        <div className="min-w-0">
          <h1 className="truncate font-black text-[20px] text-ink">حافظهٔ dazo</h1>
          <p className="text-[12px] text-faint leading-5">هر چی اینجاست رو خودت گفتی یا dazo حدس زده</p>
        </div>
      </header>
      {data ? (
        <MemoryBody profile={data} onKnowMe={() => setDeckOpen(true)} onEdit={setEdited} />
      ) : isError ? (
        <MemoryFailure isTrying={isFetching} onRetry={refetch} />
      ) : (
        <MemoryPlaceholder />
      )}
      <KnowMeDeck open={isDeckOpen} onClose={() => setDeckOpen(false)} />
      <TraitEditorSheet item={edited} onClose={() => setEdited(null)} />
    </div>
  )
}

/**
 * Both callbacks change state in the page, since the deck and the editor are mounted there and not
 * in the body.
 */
interface MemoryBodyProps {
  profile: MemoryProfile
  onKnowMe: () => void
  onEdit: (trait: MemoryTrait) => void
}

/**
 * Mounted only while there is a profile, so its sections need no checks for missing data. The list
 * of types is opened from here, unlike the deck and the editor, and its open state is lost if the
 * body unmounts.
 */
function MemoryBody({ profile, onKnowMe, onEdit }: MemoryBodyProps) {
  // The first row's subtitle compares total with known: with 12 and 5 it invites to more
  // questions, with 12 and 12 it says that all are answered. The row opens the deck in both cases.
  const { total, known, guesses, persona, groups, other_facts } = profile
  const [isPickerOpen, setPickerOpen] = useState(false)
  // Facts of the groups come first, in group order, then those that belong to no group. Groups
  // with 2, 0 and 1 facts and one other fact give four rows; with no facts at all the section is
  // left out.
  const facts = [...groups.flatMap(group => group.facts), ...other_facts]
  return (
    <>
      <MemoryCard>
        <ListRow
          leading={
            <span className="grid size-10 shrink-0 place-items-center rounded-2xl bg-ember-quiet text-ember-text">
              <SparkIcon size={18} />
            </span>
          }
          title="بیشتر بشناسمت"
          subtitle={
            total > known ? 'چند سؤال کوتاه، تا جواب‌هام بیشتر به کارت بیاد' : 'همه رو جواب دادی؛ هر وقت خواستی مرورش کن'
          }
          trailing={<RowChevron />}
          onClick={onKnowMe}
        />
      </MemoryCard>
      <GuessRows guesses={guesses} />
      <StudyTypeCard info={persona} onKnowMe={onKnowMe} onPick={() => setPickerOpen(true)} />
      <TraitSections groups={groups} onEdit={onEdit} />
      {facts.length > 0 && <FactRows facts={facts} />}
      <MemorySettings learning={profile.learning} cards={profile.cards} />
      <p className="flex items-start gap-1.5 px-1 text-[12px] text-faint leading-5">
        <Icon name="lock" size={13} className="mt-1 shrink-0" />
        فقط برای خودت و dazoست؛ مدرسه و خانواده‌ات نمی‌بیننش.
      </p>
      <StudyTypePicker open={isPickerOpen} info={persona} onClose={() => setPickerOpen(false)} />
    </>
  )
}
