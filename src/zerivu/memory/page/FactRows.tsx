import { Icon } from '@/ui/icons/Icon'
import { useForgetMemoryFact } from '../data/memoryQueries'
import type { MemoryFact } from '../data/memoryRecords'
import { InlineConfirm } from './InlineConfirm'
import { MemorySection } from './MemorySection'

/** What the student has told the tutor in passing. */
export const FactRows = ({ facts }: { facts: readonly MemoryFact[] }) => (
  <MemorySection title="چیزهایی که بهم گفتی">
    {facts.map(fact => (
      <FactRow key={fact.id} fact={fact} />
    ))}
  </MemorySection>
)

function FactRow({ fact: { id, text } }: { fact: MemoryFact }) {
  const forget = useForgetMemoryFact()
  return (
    <div className="flex min-h-14 items-center gap-3 py-2.5">
      <p className="wrap-anywhere min-w-0 flex-1 text-[13.5px] text-ink leading-6">{text}</p>
      <InlineConfirm
        yes="پاکش کن"
        no="نه"
        busy={forget.isPending}
        onConfirm={() => forget.mutate(id)}
        trigger={ask => (
          <button
            type="button"
            aria-label={`پاک کردن: ${text}`}
            onClick={ask}
            className="-me-2 grid size-10 shrink-0 place-items-center rounded-full text-faint"
          >
            <Icon name="x" size={15} strokeWidth={2.4} />
          </button>
        )}
      />
    </div>
  )
}
