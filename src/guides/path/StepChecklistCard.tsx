import { useId } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { RewardChip } from '@/economy/widgets/RewardChip'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'

interface ChecklistStep {
  id: string
  icon: IconName
  title?: string
  body: string
  cta?: string
  /** Afarin for doing it. */
  reward?: number
  done: boolean
  onGo: () => void
}

interface StepChecklistCardProps {
  steps: ChecklistStep[]
  title?: string
  subtitle?: string
}

/** A checklist of steps in which the first unfinished one is expanded. */
export function StepChecklistCard({
  steps,
  title = 'سه قدم تا شروع',
  subtitle = 'هرکدوم رو انجام بدی، خودش تیک می‌خوره.',
}: StepChecklistCardProps) {
  const done = steps.filter(step => step.done).length
  const current = steps.find(step => !step.done)
  return (
    <div className="animate-[fadeUp_0.4s_var(--ease-out)] motion-reduce:animate-none">
      <Card pad="lg">
        <header className="mb-3.5 flex items-center gap-3">
          <ProgressRing value={done / steps.length} size={46} stroke={4}>
            <span dir="ltr" className="font-extrabold text-[12px] text-ink">
              {toPersianDigits(done)}/{toPersianDigits(steps.length)}
            </span>
          </ProgressRing>
          <div className="min-w-0">
            <h2 className="font-black text-[16px] text-ink">{title}</h2>
            <p className="text-[12px] text-faint">{subtitle}</p>
          </div>
        </header>
        <ol aria-label={title}>
          {steps.map((step, index) => (
            <li key={step.id} className="flex gap-3">
              <ChecklistStepMarker
                step={step}
                number={index + 1}
                isCurrent={step === current}
                isLast={index === steps.length - 1}
              />
              <StepEntry step={step} isCurrent={step === current} />
            </li>
          ))}
        </ol>
      </Card>
    </div>
  )
}

interface ChecklistStepMarkerProps {
  step: ChecklistStep
  number: number
  isCurrent: boolean
  isLast: boolean
}

function ChecklistStepMarker({ step, number, isCurrent, isLast }: ChecklistStepMarkerProps) {
  const look = step.done
    ? 'bg-brand text-on-brand'
    : isCurrent
      ? 'vm-beacon bg-brand text-on-brand'
      : 'bg-hover text-mut'
  return (
    <span aria-hidden className="flex w-[30px] shrink-0 flex-col items-center">
      <span className={mergeClassNames('grid size-[30px] shrink-0 place-items-center rounded-full', look)}>
        {step.done ? (
          <Icon name="check" size={15} strokeWidth={3} />
        ) : isCurrent ? (
          <Icon name={step.icon} size={16} strokeWidth={2.2} />
        ) : (
          <span className="font-extrabold text-[13px]">{toPersianDigits(number)}</span>
        )}
      </span>
      {!isLast && <span className={mergeClassNames('w-0.5 flex-1', step.done ? 'bg-brand' : 'bg-hover')} />}
    </span>
  )
}

function StepEntry({ step, isCurrent }: { step: ChecklistStep; isCurrent: boolean }) {
  const { title, body, cta, reward, done, onGo } = step
  const bodyId = useId()
  if (done) {
    return (
      <p className="flex min-w-0 flex-1 items-center gap-2 self-start pt-1 pb-5 text-[14px] text-faint">
        <span className="min-w-0 flex-1 truncate font-bold">{title}</span>
        <span className="font-bold text-[11.5px] text-brand-text">انجام شد</span>
      </p>
    )
  }
  const label = joinParts([title, reward && `${toPersianDigits(reward)} آفرین`, isCurrent && cta])
  return (
    <button
      type="button"
      aria-label={label}
      aria-current={isCurrent ? 'step' : undefined}
      aria-describedby={isCurrent ? bodyId : undefined}
      onClick={onGo}
      className={mergeClassNames(
        'press-98 mb-2 min-w-0 flex-1 rounded-vm-lg text-start',
        isCurrent ? '-mt-1.5 mb-4 bg-brand-quiet p-3 inset-ring inset-ring-brand/25' : 'pt-1 pb-3',
      )}
    >
      <span className="flex items-center gap-2">
        <span
          className={mergeClassNames(
            'min-w-0 flex-1 truncate font-bold text-[14px]',
            isCurrent ? 'text-ink' : 'text-mut',
          )}
        >
          {title}
        </span>
        {reward && <RewardChip amount={reward} faded={!isCurrent} />}
        {!isCurrent && <Icon name="fwd" size={14} className="text-faint" />}
      </span>
      {isCurrent && (
        <>
          <span id={bodyId} className="mt-1 block text-[12.5px] text-mut leading-[1.8]">
            {body}
          </span>
          {cta && (
            <span className="vm-step-cta mt-2.5">
              <span className="vm-cta-sheen" />
              <span className="label-middle">{cta}</span>
              <Icon name="fwd" size={14} strokeWidth={2.6} className="vm-nudge" />
            </span>
          )}
        </>
      )}
    </button>
  )
}
