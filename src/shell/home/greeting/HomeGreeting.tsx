import type { ReactNode } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { Logo } from '@/ui/brand/Logo'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { GreetingLine, type GreetingLineProps } from './GreetingLine'
import css from './homeGreeting.module.css'

interface HomeGreetingProps extends GreetingLineProps {
  name?: string
  /** Null while the student's look is not known yet. */
  avatar: AvatarConfig | null
  /** The balances, which are shown below the greeting, or beside it if there is room. */
  children: ReactNode
}

export function HomeGreeting({ name, avatar, children, ...line }: HomeGreetingProps) {
  return (
    <header className={css.header}>
      {avatar ? (
        <AvatarPortrait config={avatar} size={46} className="rounded-full" />
      ) : (
        <Skeleton rounded="full" className="size-11.5" />
      )}
      <div className={css.texts}>
        <h1 className="max-w-full truncate font-black text-[17px] text-ink leading-snug">
          {name ? `سلام، ${name}` : 'سلام'}
        </h1>
        <GreetingLine {...line} />
      </div>
      <div className={css.balances}>{children}</div>
      <Logo size={44} alive className="shrink-0" />
    </header>
  )
}
