/*
 * Lays out a group of settings under a heading with an icon; it holds no state and renders its
 * children as they are.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

interface SettingsSectionProps {
  icon: IconName
  title: string
  /**
   * Left out, the title stands alone and no empty paragraph takes up space.
   */
  hint?: string
  children: ReactNode
}

export function SettingsSection({ icon, title, hint, children }: SettingsSectionProps) {
  return (
    <section className="flex flex-col gap-3">
      <header className="flex items-center gap-2.5">
        <span className="grid size-8 shrink-0 place-items-center rounded-vm-sm bg-brand-quiet text-brand-text">
          <Icon name={icon} size={17} strokeWidth={2.1} />
        </span>
        <div className="min-w-0">
          <h3 className="font-extrabold text-[14px] text-ink leading-snug">{title}</h3>
          {hint && <p className="text-[11.5px] text-faint leading-snug">{hint}</p>}
        </div>
      </header>
      {children}
    </section>
  )
}
