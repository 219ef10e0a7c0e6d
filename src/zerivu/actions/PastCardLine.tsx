import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

/** What is left of a card once the conversation has gone on. */
export const PastCardLine = ({ icon, children }: { icon: IconName; children: ReactNode }) => (
  <p className="flex items-start gap-2 text-[12.5px] text-faint leading-6">
    <Icon name={icon} size={15} className="mt-1 shrink-0" />
    {children}
  </p>
)
