import { toPersianDigits } from '@/core/format/persian'
import { showToast } from '@/ui/toast/toast'
import { unhideRoomPeople, useRoomMutation } from '../data/roomQueries'

/** Says how many people the student has hidden, and brings them all back. */
export function HiddenPeopleNote({ count }: { count: number }) {
  const unhide = useRoomMutation(unhideRoomPeople)
  if (count <= 0) return null
  return (
    <p className="flex items-center justify-center gap-1.5 text-[12px] text-faint">
      {toPersianDigits(count)} نفر رو از اتاقت پنهان کردی •
      <button
        type="button"
        data-final
        disabled={unhide.isPending}
        onClick={() => unhide.mutate(undefined, { onError: () => showToast.error('ذخیره نشد؛ دوباره امتحان کن.') })}
        className="-my-2 py-2 font-extrabold text-brand-text disabled:opacity-50"
      >
        برگردون
      </button>
    </p>
  )
}
