/*
 * Lists the traits of the profile group by group, each as a row with its present value, and passes
 * the tapped trait to onEdit. Facts that a group also carries are not drawn here.
 */
import { ListRow } from '@/ui/surfaces/ListRow'
import type { MemoryProfile, MemoryTrait } from '../data/memoryRecords'
import { MemorySection, RowChevron } from './MemorySection'

interface TraitSectionsProps {
  groups: MemoryProfile['groups']
  onEdit: (trait: MemoryTrait) => void
}

/**
 * A group without items yields false, which React skips, so no empty card with a lone heading
 * appears. The dimension is the row's key and must be unique within its group.
 */
export const TraitSections = ({ groups, onEdit }: TraitSectionsProps) =>
  groups.map(
    ({ id, title, items }) =>
      items.length > 0 && (
        <MemorySection key={id} title={title}>
          {items.map(trait => (
            <ListRow
              key={trait.dimension}
              title={<span className="text-mut">{trait.title}</span>}
              trailing={
                <span className="flex min-w-0 max-w-[60%] items-center gap-1.5">
                  <TraitValue {...trait} />
                  <RowChevron />
                </span>
              }
              onClick={() => onEdit(trait)}
            />
          ))}
        </MemorySection>
      ),
  )

/**
 * The values decide whether anything is known, but the labels are what is shown. With no values
 * the row invites an answer, even if guess is set; otherwise a guess gets a mark before the joined
 * labels. The mark keeps its width and the labels are cut off instead.
 */
function TraitValue({ values, labels, guess }: MemoryTrait) {
  if (values.length === 0) return <span className="text-[13px] text-faint">بگو</span>
  return (
    <>
      {guess && (
        <span className="shrink-0 rounded-full bg-ember-quiet px-2 py-0.5 font-bold text-[10.5px] text-ember-text">
          حدس
        </span>
      )}
      <span className="min-w-0 truncate font-bold text-[13px] text-ink">{labels.join('، ')}</span>
    </>
  )
}
