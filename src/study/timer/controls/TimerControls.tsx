import type { MouseEvent } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { TimerStatus } from '../../data/records/timer'
import css from '../TimerView.module.css'

interface TimerControlsProps {
  status: TimerStatus
  onReset: () => void
  onToggle: (event: MouseEvent) => void
  onFinish: () => void
}

const toggleCaptions: Record<TimerStatus, string> = { running: 'توقف', paused: 'ادامه', idle: 'شروع' }

export function TimerControls({ status, onReset, onToggle, onFinish }: TimerControlsProps) {
  const isIdle = status === 'idle'
  const isRunning = status === 'running'
  const caption = toggleCaptions[status]
  return (
    <div className={mergeClassNames('flex items-start justify-center gap-7', css.buttons)}>
      <ControlButton icon="refresh" caption="از نو" disabled={isIdle} onPress={onReset} />
      <div className="flex w-22 flex-col items-center gap-1.5">
        <button
          type="button"
          aria-label={caption}
          onClick={onToggle}
          className={mergeClassNames(
            'press-92 grid size-[72px] place-items-center rounded-full',
            isRunning
              ? 'bg-raised text-ink shadow-vm-card inset-ring inset-ring-line-strong'
              : 'bg-grad-brand text-on-brand shadow-vm-brand',
          )}
        >
          <Icon name={isRunning ? 'pause' : 'play'} size={30} />
        </button>
        <Caption className="text-ink">{caption}</Caption>
      </div>
      <ControlButton icon="skipend" caption="پایان دور" disabled={isIdle} onPress={onFinish} />
    </div>
  )
}

interface ControlButtonProps {
  icon: IconName
  caption: string
  onPress: () => void
  disabled: boolean
}

function ControlButton({ icon, caption, onPress, disabled }: ControlButtonProps) {
  return (
    <div
      className={mergeClassNames(
        'flex w-16 flex-col items-center gap-1.5 pt-3 transition-opacity duration-200',
        disabled && 'opacity-35',
      )}
    >
      <button
        type="button"
        aria-label={caption}
        disabled={disabled}
        data-final
        onClick={onPress}
        className="press-92 grid size-12 place-items-center rounded-full bg-surf text-mut shadow-vm-card inset-ring inset-ring-line"
      >
        <Icon name={icon} size={20} />
      </button>
      <Caption className="text-mut">{caption}</Caption>
    </div>
  )
}

const Caption = ({ className, children }: { className: string; children: string }) => (
  <span aria-hidden className={mergeClassNames('whitespace-nowrap font-extrabold text-[12px]', className)}>
    {children}
  </span>
)
