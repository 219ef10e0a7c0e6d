import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

export interface InstallStep {
  icon: IconName
  text: ReactNode
}

/** Numbered steps. What has to be pressed is bold. */
export const InstallSteps = ({ steps }: { steps: readonly InstallStep[] }) => (
  <ol className="flex flex-col rounded-vm-xl bg-surf px-3.5 text-right inset-ring inset-ring-line">
    {steps.map(({ icon, text }, index) => (
      <li key={icon} className="flex min-h-13 items-center gap-3 border-line border-b py-2.5 last:border-b-0">
        <InstallTile icon={icon} />
        <span className="min-w-0 flex-1 text-[13px] text-mut leading-relaxed [&_b]:font-extrabold [&_b]:text-ink">
          <span className="me-1.5 font-extrabold text-faint">{toPersianDigits(index + 1)}.</span>
          {text}
        </span>
      </li>
    ))}
  </ol>
)

export const InstallTile = ({ icon }: { icon: IconName }) => (
  <span className="grid size-9 shrink-0 place-items-center rounded-vm-md bg-brand-quiet text-brand-text">
    <Icon name={icon} size={18} />
  </span>
)
