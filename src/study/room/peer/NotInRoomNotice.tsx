import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/** Stands in place of the card of somebody who has left the room. */
export const NotInRoomNotice = ({ name, onClose }: { name: string; onClose: () => void }) => (
  <div className="flex flex-col items-center gap-3 px-4 py-8 text-center">
    <span aria-hidden className="grid size-12 place-items-center rounded-full bg-hover text-mut">
      <Icon name="eye" size={22} />
    </span>
    <p className="font-bold text-[14px] text-ink">{name} الان تو اتاق نیست.</p>
    <Button variant="secondary" onClick={onClose}>
      باشه
    </Button>
  </div>
)
