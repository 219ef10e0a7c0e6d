import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { UpdatePhase } from '@/core/updates/controller/updateStore'
import { Logo } from '@/ui/brand/Logo'
import { Icon } from '@/ui/icons/Icon'
import css from './update.module.css'
import { stepIcons } from './updateSteps'

const radius = 100
const circumference = 2 * Math.PI * radius
/** The share of the circle that turns while nobody knows how far the work is. */
const unknownPercent = 26

interface UpdateHeroProps {
  version: string
  phase: UpdatePhase
  progress: number | null
}

/** The ring that shows how far the update is, with what is being done in its middle. */
export function UpdateHero({ version, phase, progress }: UpdateHeroProps) {
  const isKnown = phase === 'downloading' && progress !== null
  const isFull = phase === 'applying' || phase === 'awaiting-install'
  const isSpinning =
    ['verifying', 'installing', 'store-handoff'].includes(phase) || (phase === 'downloading' && !isKnown)
  const percent = isFull ? 100 : isKnown ? progress : unknownPercent
  return (
    <div aria-hidden className={clsx(css.hero, 'flex flex-col items-center gap-3')}>
      <div className="relative grid size-54 place-items-center">
        <div className={clsx(css.glow, 'absolute -inset-6 rounded-full')} />
        {phase === 'idle' ? (
          <div
            className={clsx(css.orbit, 'absolute inset-1 rounded-full border border-(--update-accent) border-dashed')}
          >
            <span className="absolute start-1/2 -top-1 size-2 rounded-full bg-(--update-accent) shadow-[0_0_10px_var(--update-accent)]" />
          </div>
        ) : (
          <svg
            viewBox="0 0 216 216"
            className={clsx('absolute inset-0', isSpinning && css.spinning)}
            data-loop-keep={isSpinning ? '' : undefined}
          >
            <circle cx="108" cy="108" r={radius} fill="none" strokeWidth="7" stroke="var(--update-accent-soft)" />
            {/* It begins at the top and grows to the left, as everything here is read. */}
            <circle
              cx="108"
              cy="108"
              r={radius}
              fill="none"
              strokeWidth="7"
              strokeLinecap="round"
              stroke={phase === 'error' ? 'var(--vm-faint)' : 'var(--update-accent)'}
              strokeDasharray={circumference}
              strokeDashoffset={circumference * (1 - percent / 100)}
              transform="translate(216 0) scale(-1 1) rotate(-90 108 108)"
              className={isSpinning ? undefined : css.arc}
            />
          </svg>
        )}
        <div className="relative grid size-36 place-items-center rounded-full bg-surf text-(--update-accent) shadow-vm-card">
          {isKnown ? (
            <span className="font-black text-[38px] text-ink tabular-nums">{toPersianDigits(progress)}٪</span>
          ) : (
            centreOf(phase)
          )}
        </div>
      </div>
      <span dir="ltr" className="rounded-full bg-(--update-accent-soft) px-3 py-1 font-bold text-[13px] text-ink">
        v{toPersianDigits(version)}
      </span>
    </div>
  )
}

function centreOf(phase: UpdatePhase): ReactNode {
  switch (phase) {
    case 'error':
      return <Icon name="alert" size={52} className="text-faint" />
    case 'verifying':
      return <Icon name={stepIcons.verify} size={52} />
    case 'installing':
    case 'awaiting-install':
      return <Icon name={stepIcons.install} size={52} />
    case 'applying':
      return <Icon name={stepIcons.prepare} size={52} />
    case 'store-handoff':
      return <Icon name="upload" size={52} />
    default:
      return <Logo size={68} />
  }
}
