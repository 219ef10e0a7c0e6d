import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'

interface BoardLoadMoreRowProps {
  count: number
  busy: boolean
  onMore: () => void
}

/** Stands for the people between the top of the race and those around the student. */
export const BoardLoadMoreRow = ({ count, busy, onMore }: BoardLoadMoreRowProps) => (
  <button
    type="button"
    disabled={busy}
    onClick={onMore}
    className="press-98 col-span-full flex h-11 items-center justify-center gap-1.5 rounded-vm-lg bg-ink/4 font-bold text-[12.5px] text-mut hover:bg-ink/7 disabled:opacity-50"
  >
    {toPersianDigits(count)} نفر دیگه
    <Icon name="chev" size={13} strokeWidth={2.4} />
  </button>
)
