import type { RefObject } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { RoomActivity } from './ownPresence'
import { PresenceStatusLine } from './PresenceStatusLine'

interface FocusModeButtonProps {
  ref?: RefObject<HTMLButtonElement | null>
  /** True when nobody has studied today. */
  first: boolean
  doing: RoomActivity | null
  onOpen: () => void
}

/** The room's large button, which opens the focus screen. */
export function FocusModeButton({ ref, first, doing, onOpen }: FocusModeButtonProps) {
  return (
    <button
      ref={ref}
      type="button"
      onClick={onOpen}
      className="press-96 flex h-15 w-full items-center gap-3 rounded-2xl bg-brand px-3 text-start text-on-brand"
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-xl bg-black/10">
        <Icon name="leaf" size={19} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[14.5px]">
          {!doing && first ? 'اولین نفر امروز باش' : 'حالت تمرکز'}
        </span>
        <span className="block truncate font-bold text-[11.5px] opacity-75">
          {doing ? <PresenceStatusLine doing={doing} /> : 'یه دور تمرکز رو از همینجا شروع کن'}
        </span>
      </span>
      <Icon name="chev" size={15} className="rotate-90" />
    </button>
  )
}
