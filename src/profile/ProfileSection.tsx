import type { ReactNode } from 'react'
import { Card } from '@/ui/surfaces/Card'

interface ProfileSectionTitleProps {
  id?: string
  title: string
  /** A quiet word at the other end of the line. */
  aside?: string
}

export const ProfileSectionTitle = ({ id, title, aside }: ProfileSectionTitleProps) => (
  <div className="flex items-baseline justify-between gap-3 px-1">
    <h2 id={id} className="shrink-0 font-black text-[15px] text-ink">
      {title}
    </h2>
    {aside && <span className="truncate text-[11.5px] text-faint">{aside}</span>}
  </div>
)

export function ProfileSection({
  children,
  ...heading
}: ProfileSectionTitleProps & { id: string; children: ReactNode }) {
  return (
    <section aria-labelledby={heading.id} className="flex flex-col gap-2.5">
      <ProfileSectionTitle {...heading} />
      {children}
    </section>
  )
}

interface ProfileListCardProps {
  /** A sheet has the colour of the page's cards, so its own cards are raised. */
  inSheet?: boolean
  children: ReactNode
}

/** Holds a list of rows. */
export const ProfileListCard = ({ inSheet = false, children }: ProfileListCardProps) => (
  <Card tone={inSheet ? 'raised' : 'surface'} pad="none" className="px-3.5">
    {children}
  </Card>
)
