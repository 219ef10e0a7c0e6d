import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { ListRow } from '@/ui/surfaces/ListRow'
import { useMemoryProfile } from '@/zerivu/memory/data/memoryQueries'
import type { MemoryProfile } from '@/zerivu/memory/data/memoryRecords'
import { RowChevron } from './RowEnd'
import { ToneTile } from './ToneTile'

interface MemoryRowProps {
  /** Opens the page of the tutor's memory, which only some students have. */
  onOpenPage: () => void
  onOpenSheet: () => void
}

export function MemoryRow({ onOpenPage, onOpenSheet }: MemoryRowProps) {
  const hasPage = useFeatureFlag('zerivu_memory')
  return (
    <ListRow
      leading={
        <ToneTile tone="ember">
          <SparkIcon size={17} />
        </ToneTile>
      }
      title="حافظهٔ dazo"
      subtitle={hasPage ? <MemorySummaryLine /> : describeMemory(undefined)}
      trailing={<RowChevron />}
      onClick={hasPage ? onOpenPage : onOpenSheet}
    />
  )
}

const MemorySummaryLine = () => describeMemory(useMemoryProfile().data)

export function describeMemory(profile: Pick<MemoryProfile, 'guesses' | 'persona'> | undefined) {
  if (profile?.guesses.length) return `${toPersianDigits(profile.guesses.length)} حدس دارم؛ درسته؟`
  const studyType = profile?.persona.persona?.name
  return studyType ? `تیپ درسی: ${studyType}` : 'چیزهایی که dazo دربارهٔ تو یادشه'
}
