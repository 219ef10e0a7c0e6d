/*
 * A small coloured square with an icon, used as the lead of a picker tile.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

/**
 * The keys are also the allowed tones, so a new entry widens the prop's type.
 */
const tones = { info: 'bg-info-quiet text-info', violet: 'bg-violet-quiet text-violet' }

export function PickerIconTile({ icon, tone }: { icon: IconName; tone: keyof typeof tones }) {
  return (
    <span className={mergeClassNames('grid size-9 place-items-center rounded-vm-sm', tones[tone])}>
      <Icon name={icon} size={18} strokeWidth={2.1} />
    </span>
  )
}
