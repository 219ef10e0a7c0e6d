import { clsx } from 'clsx'
import { Fragment } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { UpdatePhase } from '@/core/updates/controller/updateStore'
import type { UpdateTarget } from '@/core/updates/controller/updateTarget'
import { Icon } from '@/ui/icons/Icon'
import { updateStepsOf } from './updateSteps'

export function UpdateSteps({ kind, phase }: { kind: UpdateTarget['kind']; phase: UpdatePhase }) {
  const { steps, current } = updateStepsOf(kind, phase)
  return (
    <ol aria-label="مراحل" className="flex items-start justify-center gap-2">
      {steps.map(({ icon, label }, index) => (
        <Fragment key={label}>
          {index > 0 && (
            <li aria-hidden className="mt-4.5 h-0.5 w-10 overflow-clip rounded-full bg-ink/10">
              <span
                className="block h-full origin-right bg-(--update-accent) transition-transform duration-300"
                style={{ transform: `scaleX(${index <= current ? 1 : 0})` }}
              />
            </li>
          )}
          <li
            aria-current={index === current ? 'step' : undefined}
            className={clsx('flex w-16 flex-col items-center gap-1.5', index > current && 'text-faint')}
          >
            <span
              className={clsx(
                'grid size-9.5 place-items-center rounded-full',
                index <= current ? 'bg-(--update-accent-soft) text-(--update-accent)' : 'bg-ink/5',
              )}
            >
              <Icon name={index < current ? 'check' : icon} size={18} />
            </span>
            <span className="font-bold text-[12px]">{label}</span>
          </li>
        </Fragment>
      ))}
    </ol>
  )
}

/** What happens in the store, for a student who has to find the way there and back. */
export function StoreHandoffSteps({ store }: { store: 'bazaar' | 'myket' }) {
  const steps = [
    `صفحهٔ ولمور در ${store === 'bazaar' ? 'بازار' : 'مایکت'} باز می‌شود`,
    'نسخهٔ جدید را از همانجا بگیر',
    'به ولمور برگرد؛ همه‌چیز سر جایش است',
  ]
  return (
    <ol className="relative flex flex-col gap-3.5 text-[14px]">
      <span aria-hidden className="absolute start-3.5 top-4 bottom-4 w-px bg-ink/15" />
      {steps.map((step, index) => (
        <li key={step} className="relative flex items-center gap-3">
          <span className="grid size-7 shrink-0 place-items-center rounded-full bg-surf font-black text-(--update-accent) text-[13px] inset-ring inset-ring-(--update-accent)">
            {toPersianDigits(index + 1)}
          </span>
          {step}
        </li>
      ))}
    </ol>
  )
}
