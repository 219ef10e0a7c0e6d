import type { AvatarConfig } from '@/avatar/data/avatar'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { springs, tapScaleSoft } from '@/ui/motion/presets'
import { PickMark } from '../path/PickMark'

interface AvatarChoiceCardProps {
  label: string
  config: AvatarConfig
  active: boolean
  /** The other one is chosen. */
  dimmed: boolean
  onSelect: () => void
}

/** Head, shoulders and the desk in front. */
const crop = [46, 22, 100, 100] as const

export const AvatarChoiceCard = ({ label, config, active, dimmed, onSelect }: AvatarChoiceCardProps) => (
  <m.button
    type="button"
    aria-pressed={active}
    onClick={onSelect}
    initial={false}
    animate={dimmed ? { scale: 0.96, opacity: 0.55 } : { scale: 1, opacity: 1 }}
    transition={springs.soft}
    whileTap={tapScaleSoft}
    className={mergeClassNames(
      'relative flex flex-col overflow-clip rounded-[24px] bg-surf transition-shadow duration-200',
      active ? 'ring-3 ring-brand-mark' : 'ring-1 ring-line-strong',
    )}
  >
    <FramedAvatarScene config={config} crop={crop} animated={active} />
    <PickMark
      on={active}
      className={mergeClassNames('absolute start-3 top-3 size-7', !active && 'bg-black/10 inset-ring-white')}
    />
    <span
      className={mergeClassNames('w-full py-2.5 text-[16px] leading-7 font-extrabold', active && 'text-brand-text')}
    >
      {label}
    </span>
  </m.button>
)
