/*
 * Draws a making podcast as a bar, a list of steps and the seconds that are left. The server's
 * record is combined with a local clock, so the bar and the time can move while the record stays
 * the same. The step comes from the record alone, and decides both the marks in the list and the
 * sentence below it.
 */
import { toPersianDigits } from '@/core/format/persian'
import { useClockTick } from '@/ui/activity/useClockTick'
import { Icon } from '@/ui/icons/Icon'
import { makingSecondsLeft, makingStage, PodcastMakingSteps, shownMakingProgress } from '../data/makingProgress'
import type { Podcast } from '../data/podcastRecords'

/** Shows how far the making of a podcast is. It goes on between the server's answers. */
export function MakingProgress({ podcast }: { podcast: Podcast }) {
  // Both estimates take this one value, so the bar and the seconds are reckoned for the same
  // moment.
  const now = useClockTick(1000)
  // A share of 0.25 is announced as 25 and shifts the fill 75% to the right. Its visible quarter
  // then lies at the right edge, so the bar grows in the direction of Persian text.
  const share = shownMakingProgress(podcast, now)
  // Null means that no number can be given, and the text then says that it is about to finish.
  const left = makingSecondsLeft(podcast, now)
  const { step } = makingStage(podcast)
  return (
    <div className="flex flex-col gap-3">
      <div
        role="progressbar"
        aria-label="ساخت پادکست"
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={Math.round(100 * share)}
        className="h-1.5 overflow-hidden rounded-full bg-hover"
      >
        <div
          className="size-full rounded-full bg-violet transition-[translate] duration-1000 ease-linear"
          style={{ translate: `${(1 - share) * 100}%` }}
        />
      </div>
      <ol aria-label="مرحله‌های ساخت" className="flex justify-between gap-2">
        {PodcastMakingSteps.map(({ id, label }, index) => (
          <li
            key={id}
            aria-current={index === step ? 'step' : undefined}
            className={`flex items-center gap-1.5 font-extrabold text-[11.5px] ${index > step ? 'text-faint' : 'text-violet'}`}
          >
            <StepMark state={index < step ? 'done' : index === step ? 'active' : 'waiting'} />
            {label}
          </li>
        ))}
      </ol>
      <p aria-live="polite" className="text-[12.5px] text-mut leading-relaxed">
        {step === 0 ? 'داره از روی کتابت متن می‌نویسه…' : 'داره صدای مجری‌ها رو ضبط می‌کنه…'}{' '}
        {/* Read out every second, the time would drown everything else. */}
        <b aria-live="off" className="whitespace-nowrap text-ink">
          {left === null ? 'داره تموم می‌شه' : `حدود ${toPersianDigits(left)} ثانیهٔ دیگه`}
        </b>
      </p>
      <p className="flex items-start gap-1.5 text-[11.5px] text-faint leading-relaxed">
        <Icon name="bell" size={14} className="mt-0.5 shrink-0" />
        لازم نیست صبر کنی؛ آماده که شد خبرت می‌کنم و تو «مال من» هم می‌مونه.
      </p>
    </div>
  )
}

/**
 * The dot and the spinner are hidden from screen readers, which learn the current step from
 * aria-current on the list item.
 */
function StepMark({ state }: { state: 'done' | 'active' | 'waiting' }) {
  if (state === 'done') return <Icon name="check" size={14} strokeWidth={3} />
  if (state === 'waiting') return <span aria-hidden className="mx-1 size-1.5 rounded-full bg-line-strong" />
  return (
    <span
      aria-hidden
      className="size-3.5 animate-spin rounded-full border-2 border-violet/25 border-t-violet motion-reduce:animate-none"
    />
  )
}
