import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'

const tones = {
  ice: 'bg-info-quiet text-info',
  ember: 'bg-ember-quiet text-ember-text',
  brand: 'bg-brand-quiet text-brand-text',
}

interface DailyGoalButtonProps {
  /** The length of the round that lights the flame. */
  minutes?: number
  /** Today is done. */
  lit: boolean
  tone: keyof typeof tones
  onOpen: () => void
}

/** Says what lights the flame each day, and opens the timer. */
export function DailyGoalButton({ minutes, lit, tone, onOpen }: DailyGoalButtonProps) {
  return (
    <button
      type="button"
      onClick={onOpen}
      className={mergeClassNames(
        'press-98 flex w-full items-center gap-2.5 rounded-vm-lg px-3 py-2.5 text-start',
        lit ? 'bg-sunk text-ink' : tones[tone],
      )}
    >
      <EmberFlame size={20} tone={lit || tone === 'ember' ? 'ember' : 'cold'} className="shrink-0" />
      <span className="min-w-0 flex-1">
        <span className="block text-[12.5px]">
          هر روز{' '}
          <b className="font-extrabold">{minutes ? `یه دور ${toPersianDigits(minutes)} دقیقه‌ای` : 'یه دور تمرکز'}</b> تا
          آخر برو
        </span>
        <span className="mt-0.5 block text-pretty text-[11px] text-faint leading-relaxed">
          یا یه گفتار بخون، یا از dazo سؤال درسی، آزمونک یا پادکست بگیر
        </span>
      </span>
      {lit ? (
        <span className="flex h-6 shrink-0 items-center gap-1 rounded-full bg-ember-quiet px-2 font-extrabold text-[11px] text-ember-text">
          <Icon name="check" size={11} strokeWidth={3} />
          <span className="label-middle">امروز</span>
        </span>
      ) : (
        <Icon name="chev" size={13} strokeWidth={2.6} className="shrink-0 rotate-90" />
      )}
    </button>
  )
}
