/*
 * Lists a plan's phases as numbered stops along a line, with a button that unfolds those past the
 * first few. One piece of local state decides whether the whole list or its start is mapped to
 * stops, while the header counts all phases in both cases. `alone` changes just the wording: the
 * heading and the closing hint differ when the plan has no days before these phases.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { CounselPlan } from '../counselPlan'
import { phaseRange } from './planTexts'

/**
 * `phases` can be absent from a plan, so the empty case is removed before the type of one element
 * is taken.
 */
type Phase = NonNullable<CounselPlan['phases']>[number]

interface PlanRoadmapProps {
  phases: readonly Phase[]
  /** The plan has no days. */
  alone: boolean
}

/**
 * Used both for the cut and for the count on the button, so the two agree: six phases show four
 * and offer two more.
 */
const shownAtFirst = 4

/** The plan's later stretches. They don't go into the planner. */
export function PlanRoadmap({ phases, alone }: PlanRoadmapProps) {
  // Starts folded again on each mount, as the state lives in this component.
  const [isOpen, setOpen] = useState(false)
  // Zero or negative when there is nothing to unfold, and then no button is drawn: three phases
  // give -1. It doesn't depend on `isOpen`, so the button stays after unfolding and can fold the
  // list again.
  const hidden = phases.length - shownAtFirst
  // The cut is taken from the front, so a stop's place, and with it its key and number, stays the
  // same when the list unfolds.
  return (
    <section aria-label="نقشهٔ راه" className="flex flex-col gap-3">
      <header className="flex items-center gap-2">
        <Icon name="target" size={16} className="text-ember-text" />
        <h4 className="min-w-0 flex-1 truncate font-black text-[14px] text-ink">
          {alone ? 'نقشهٔ راه' : 'بعد از این دو هفته'}
        </h4>
        <span className="text-[12px] text-faint">{toPersianDigits(phases.length)} مرحله</span>
      </header>
      <ol className="flex flex-col">
        {(isOpen ? phases : phases.slice(0, shownAtFirst)).map((phase, place) => (
          <RoadmapStop key={place} phase={phase} number={place + 1} />
        ))}
      </ol>
      {hidden > 0 && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="-my-1 flex min-h-10 items-center gap-1 self-start font-extrabold text-[12.5px] text-ember-text"
        >
          {isOpen ? 'کمتر' : `${toPersianDigits(hidden)} مرحلهٔ دیگه`}
          <Icon name="chev" size={13} strokeWidth={2.6} className={mergeClassNames(isOpen && 'rotate-180')} />
        </button>
      )}
      <p className="text-[11.5px] text-faint leading-5">
        {alone
          ? 'این نقشه‌ست، نه کار روزانه؛ بگو «ادامه‌ش رو دقیق بچین» تا دو هفتهٔ بعدش روز به روز بیاد تو برنامه‌ت.'
          : 'فقط کارهای روز به روز می‌ره تو برنامه‌ت؛ این دو هفته که تموم شد بگو «ادامه‌ش رو دقیق بچین».'}
      </p>
    </section>
  )
}

/**
 * The connecting line is hidden on the last stop that is drawn, so a folded list ends cleanly too.
 * Dates that the calendar lacks make `phaseRange` return an empty text, and the stop then shows
 * its title without a range. The focus lines serve as their own keys, so they have to differ
 * within one phase.
 */
const RoadmapStop = ({ phase: { title, from, to, focus, goal }, number }: { phase: Phase; number: number }) => (
  <li className="group relative flex gap-3 pb-4 last:pb-0">
    <span className="absolute start-3 top-6 bottom-0 w-0.5 bg-line group-last:hidden" />
    <span className="relative grid size-6.5 shrink-0 place-items-center rounded-full bg-ember-quiet font-black text-[12px] text-ember-text">
      {toPersianDigits(number)}
    </span>
    <div className="min-w-0 flex-1">
      <p className="flex flex-wrap items-baseline justify-between gap-x-2">
        <b className="font-extrabold text-[13.5px] text-ink">{title}</b>
        <span className="text-[11.5px] text-faint">{phaseRange(from, to)}</span>
      </p>
      <ul className="mt-1 list-disc ps-4 text-[12.5px] text-mut leading-6 marker:text-faint">
        {focus.map(line => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      {goal && (
        <p className="mt-1 flex items-start gap-1.5 text-[12px] text-ink leading-5">
          <Icon name="check" size={13} strokeWidth={3} className="mt-1 shrink-0 text-brand-text" />
          {goal}
        </p>
      )}
    </div>
  </li>
)
