/*
 * Lets the owner pick the group's weekly goal from presets and shows what reaching it brings each
 * member, with this week's progress against it. The goal on display is the pending pick if there
 * is one, otherwise the saved `hours` from the parent. The marked button, the reward, the bar and
 * the text all follow that one value, so they change together on a tap.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { studyDurationText } from '../../data/roomPeople'

interface GroupGoalPickerProps {
  hours: number
  presets: readonly number[]
  /**
   * Matched to `presets` by position: the reward at index 1 belongs to the preset at index 1.
   */
  rewards: readonly number[]
  weekSeconds: number
  /** Settles when the change is saved or refused. */
  onPick: (hours: number) => Promise<unknown>
}

/** A picked goal is shown at once. If it isn't saved, the old one comes back. */
export function GroupGoalPicker({ hours, presets, rewards, weekSeconds, onPick }: GroupGoalPickerProps) {
  // Null means that no pick is waiting and the saved goal is shown.
  const [pending, setPending] = useState<number | null>(null)
  const shown = pending ?? hours
  // A goal that is no preset has the index -1, which becomes 0 and so takes the first reward.
  // Without rewards the amount is 0.
  const reward = rewards[Math.max(0, presets.indexOf(shown))] ?? 0

  async function pick(preset: number) {
    // A tap on the goal already shown sends no request, even while that goal is still being saved.
    if (preset === shown) return
    setPending(preset)
    // `onPick` has to resolve for a refused change too, because a rejection would skip the reset
    // below. The parent should also have passed the new `hours` by then, or the old goal would
    // flash up.
    await onPick(preset)
    // Only the latest pick may clear itself. If 30 is picked and then 50 before 30 is answered,
    // the end of 30 finds 50 pending and leaves it on display.
    setPending(latest => (latest === preset ? null : latest))
  }

  return (
    <section className="flex flex-col gap-2.5">
      <header>
        <h3 className="font-extrabold text-[14px] text-ink">هدف هفتهٔ گروه</h3>
        <p className="text-[11.5px] text-mut leading-relaxed">
          ساعت تمرکز همه با هم؛ هدف بزرگ‌تر، آفرین بیشتر برای هر نفر
        </p>
      </header>
      <div data-final role="radiogroup" aria-label="هدف هفته" className="grid grid-cols-5 gap-1.5">
        {presets.map((preset, place) => {
          const isChosen = preset === shown
          return (
            <button
              key={preset}
              type="button"
              role="radio"
              aria-checked={isChosen}
              onClick={() => void pick(preset)}
              className={mergeClassNames(
                'press-95 flex min-w-0 flex-col items-center gap-0.5 rounded-vm-lg py-2.5',
                isChosen
                  ? 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark'
                  : 'bg-raised text-ink inset-ring inset-ring-line',
              )}
            >
              <span className="font-black text-[19px] leading-6 tabular-nums">{toPersianDigits(preset)}</span>
              <span className="text-[10.5px] opacity-80">ساعت</span>
              <GoalReward amount={rewards[place] ?? 0} size={13} />
            </button>
          )
        })}
      </div>
      <div className="flex flex-col gap-2 rounded-vm-lg bg-sunk p-3 inset-ring inset-ring-line">
        <p className="flex flex-wrap items-center gap-x-1 font-bold text-[12.5px] text-ink leading-6">
          {toPersianDigits(`به ${shown} ساعت با هم برسید، هر نفر`)}
          <GoalReward amount={reward} size={15} />
          آفرین می‌گیره
        </p>
        <ProgressBar
          value={weekSeconds / Math.max(1, 3600 * shown)}
          height={5}
          track="var(--vm-line-strong)"
          label="هدف هفته"
        />
        <p className="text-[11.5px] text-mut">
          این هفته {studyDurationText(weekSeconds)} از {toPersianDigits(shown)} ساعت
        </p>
      </div>
    </section>
  )
}

/**
 * The fixed direction keeps coin, plus sign and digits in this order inside the right-to-left
 * text.
 */
const GoalReward = ({ amount, size }: { amount: number; size: number }) => (
  <span dir="ltr" className="inline-flex items-center gap-0.5 font-extrabold text-[11.5px] text-gold-text tabular-nums">
    <AfarinCoin size={size} />+{toPersianDigits(amount)}
  </span>
)
