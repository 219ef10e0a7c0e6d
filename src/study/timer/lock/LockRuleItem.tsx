import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

export function LockRuleItem({ icon, children }: { icon: IconName; children: ReactNode }) {
  return (
    <li className="flex items-start gap-3">
      <span className="grid size-8 shrink-0 place-items-center rounded-vm-sm bg-gold-quiet text-gold-text">
        <Icon name={icon} size={17} />
      </span>
      <span className="min-w-0 flex-1 pt-1 text-[13px] text-mut leading-relaxed">{children}</span>
    </li>
  )
}
