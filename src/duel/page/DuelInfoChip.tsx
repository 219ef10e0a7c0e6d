/*
 * Renders one small fact about a duel, an icon beside a short text, as a muted badge.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { Badge } from '@/ui/surfaces/Badge'

export const DuelInfoChip = ({ icon, text }: { icon: IconName; text: string }) => (
  <Badge className="bg-ink/6 px-2.5 py-1 text-[11.5px]" icon={<Icon name={icon} size={13} strokeWidth={2.2} />}>
    {text}
  </Badge>
)
