import { useKeptRows } from '@/ui/activity/useKeptRows'
import { ChoiceChip } from '../choices/ChoiceChip'
import { useConfirmMemoryTrait } from '../data/memoryQueries'
import type { MemoryTrait } from '../data/memoryRecords'
import { MemorySection } from './MemorySection'

/** What the tutor has guessed and the student hasn't confirmed. */
export function GuessRows({ guesses }: { guesses: readonly MemoryTrait[] }) {
  const rows = useKeptRows(guesses, ({ dimension }) => dimension)
  if (!guesses.length) return null
  return (
    <MemorySection title="حدس‌هام؛ درسته؟" note="تا تأیید نکنی، ازشون استفاده نمی‌کنم">
      {rows.map(trait => (
        <GuessRow key={trait.dimension} trait={trait} gone={!guesses.includes(trait)} />
      ))}
    </MemorySection>
  )
}

function GuessRow({ trait: { dimension, title, labels, quote }, gone }: { trait: MemoryTrait; gone: boolean }) {
  const { mutate, isPending, isSuccess } = useConfirmMemoryTrait()
  return (
    <div
      inert={gone || isSuccess}
      className="flex items-center gap-3 py-3 transition-opacity duration-300 inert:opacity-55"
    >
      <div className="min-w-0 flex-1">
        <p className="text-[11.5px] text-faint">{title}</p>
        <p className="font-extrabold text-[14px] text-ink leading-6">{labels.join('، ')}</p>
        {quote && <p className="text-[12px] text-mut leading-5">چون گفتی «{quote}»</p>}
      </div>
      <div data-final className="flex shrink-0 gap-1.5">
        <ChoiceChip disabled={isPending} onClick={() => mutate({ dimension, correct: false })}>
          نه
        </ChoiceChip>
        <ChoiceChip solid disabled={isPending} onClick={() => mutate({ dimension, correct: true })}>
          آره
        </ChoiceChip>
      </div>
    </div>
  )
}
