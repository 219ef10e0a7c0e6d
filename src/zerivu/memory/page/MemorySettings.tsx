/*
 * Shows two switches of the memory and a row that forgets everything. The switches get their
 * position from the profile passed in, and a change goes out as a patch with just the field that
 * was switched. Forgetting has its own mutation and asks for confirmation first.
 */
import { Switch } from '@/ui/controls/Switch'
import type { MemorySettingsPatch } from '../data/memoryApi'
import { useForgetAllMemory, useMemorySettings } from '../data/memoryQueries'
import type { MemoryProfile } from '../data/memoryRecords'
import { InlineConfirm } from './InlineConfirm'
import { MemorySection } from './MemorySection'

/**
 * Nothing here keeps a local copy of learning or cards, so a switch shows what the parent's
 * profile says, not what was last tapped.
 */
export function MemorySettings({ learning, cards }: Pick<MemoryProfile, 'learning' | 'cards'>) {
  // Both switches share this one mutation, so while either change is being saved both are disabled
  // and two patches from here cannot overlap.
  const settings = useMemorySettings()
  const save = (patch: MemorySettingsPatch) => settings.mutate(patch)
  return (
    <MemorySection title="تنظیمات">
      <SettingRow
        id="memory-learning"
        title="یاد گرفتن از گفتگوها"
        hint="از حرف‌های خودت تو چت یاد می‌گیرم"
        checked={learning}
        disabled={settings.isPending}
        onChange={on => save({ learning: on })}
      />
      <SettingRow
        id="memory-cards"
        title="سؤال کوتاه تو چت و خانه"
        hint="روزی حداکثر یکی"
        checked={cards}
        disabled={settings.isPending}
        onChange={on => save({ cards: on })}
      />
      <ForgetAllRow />
    </MemorySection>
  )
}

interface SettingRowProps {
  id: string
  title: string
  hint: string
  checked: boolean
  disabled: boolean
  onChange: (on: boolean) => void
}

/**
 * The id goes on the title and is passed to the switch as its label, so it must be unique in the
 * document. What is left in control (checked, disabled and onChange) is passed to the switch
 * unchanged.
 */
const SettingRow = ({ id, title, hint, ...control }: SettingRowProps) => (
  <div className="flex min-h-15 items-center gap-3 py-2.5">
    <div className="min-w-0 flex-1">
      <p id={id} className="font-bold text-[14px] text-ink">
        {title}
      </p>
      <p className="text-[11.5px] text-faint leading-5">{hint}</p>
    </div>
    <Switch labelledBy={id} {...control} />
  </div>
)

/**
 * The button only calls ask; the mutation starts from onConfirm, which also returns its promise to
 * InlineConfirm. After a success the status line changes from the warning to the confirmation, and
 * it stays so until the mutation runs again or the row unmounts.
 */
function ForgetAllRow() {
  const forgetAll = useForgetAllMemory()
  return (
    <div className="flex min-h-15 items-center gap-3 py-2.5">
      <div className="min-w-0 flex-1">
        <p className="font-bold text-[14px] text-danger">همه رو پاک کن</p>
        <p role="status" className="text-[11.5px] text-faint leading-5">
          {forgetAll.isSuccess ? 'پاک شد؛ از اول آشنا می‌شیم' : 'جواب‌ها، حدس‌ها و هر چی گفتی؛ برنمی‌گرده'}
        </p>
      </div>
      <InlineConfirm
        yes="پاک کن"
        no="نه"
        solid
        busy={forgetAll.isPending}
        onConfirm={() => forgetAll.mutateAsync()}
        trigger={ask => (
          <button
            type="button"
            onClick={ask}
            className="h-9 shrink-0 rounded-vm-sm px-3 font-extrabold text-[12.5px] text-danger inset-ring inset-ring-danger/40"
          >
            پاک کردن
          </button>
        )}
      />
    </div>
  )
}
