import type { ComponentProps, ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'

interface TeachCardProps extends ComponentProps<typeof Card> {
  /** Also marks the card for the math field, which scrolls the frame around it. */
  kind: 'problem' | 'steps' | 'walk' | 'lesson'
}

/** The frame of the cards that teach. Its parts stand in a column. */
export const TeachCard = ({ kind, className, ...rest }: TeachCardProps) => (
  <Card
    tone={kind === 'problem' ? 'brand' : 'raised'}
    pad="lg"
    data-kind={kind}
    {...rest}
    className={mergeClassNames('flex flex-col gap-3.5 text-[14.5px] text-ink leading-7', className)}
  />
)

interface TeachCardHeadProps extends ComponentProps<'header'> {
  icon: IconName
  title: string
  /** A small line under the title. */
  sub?: string
  /** Stands at the end. */
  pill?: ReactNode
}

export const TeachCardHead = ({ icon, title, sub, pill, ...rest }: TeachCardHeadProps) => (
  <header {...rest} className="flex items-center gap-2.5">
    <span className="grid size-9 shrink-0 place-items-center rounded-vm-md bg-grad-brand text-on-brand">
      <Icon name={icon} size={18} strokeWidth={2.3} />
    </span>
    <div className="min-w-0 flex-1">
      <h4 className="font-black text-[15.5px] leading-6">{title}</h4>
      {sub && <p className="text-[12px] text-mut leading-5">{sub}</p>}
    </div>
    {pill && (
      <span className="shrink-0 rounded-full bg-hover px-2.5 py-1 font-bold text-[11.5px] text-mut leading-none">
        <span className="label-middle">{pill}</span>
      </span>
    )}
  </header>
)

/** A line of the card that begins with a small icon, such as a hint. */
export function TeachNote({ icon, label, children }: { icon: IconName; label: string; children: ReactNode }) {
  return (
    <div className="flex gap-2.5 rounded-vm-lg bg-ink/4 px-3 py-2.5">
      <Icon name={icon} size={17} className="mt-1 shrink-0 text-gold-text" />
      <div className="min-w-0 text-[14px] leading-7">
        <p className="font-bold text-[12px] text-mut leading-5">{label}</p>
        {children}
      </div>
    </div>
  )
}
