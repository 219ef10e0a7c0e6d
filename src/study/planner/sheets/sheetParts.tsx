import type { ReactNode } from 'react'
import { Switch, type SwitchProps } from '@/ui/controls/Switch'

/** The row of buttons that stays at the bottom while the sheet's body scrolls. */
export const SheetFooter = ({ children }: { children: ReactNode }) => (
  <footer className="flex shrink-0 items-center gap-2 border-line border-t px-4.5 py-3">{children}</footer>
)

export const SwitchRow = ({ title, hint, ...control }: SwitchProps & { title: string; hint: string }) => (
  <div className="flex items-center gap-3 rounded-vm-lg bg-ink/4 p-3.5">
    <p className="min-w-0 flex-1 text-[11.5px] text-mut">
      <strong className="block font-extrabold text-[13.5px] text-ink">{title}</strong>
      {hint}
    </p>
    <Switch label={title} {...control} />
  </div>
)
